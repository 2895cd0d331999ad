/*
 * Shows the picture that belongs to a ShareTaskContext and gives that context back to the screen
 * share provider when the player sends it. SetContext fills the page and Dispose empties it, which
 * OnBack does before it raises OnCloseEvent.
 */
#include "ui/phone/app_share.h"

#include "core/texts/ln.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "platform/interface/widgets.h"
#include "ui/phone/phone_screen.h"

namespace game
{

void AppShare::AddListeners()
{
    _clicks.Add(_phone.appShareSend->onClick, this, &AppShare::OnShare);
    _clicks.Add(_phone.appShareBack->onClick, this, &AppShare::OnBack);
}

void AppShare::SetContext(const ShareTaskContext& context)
{
    _context = context;
    Show(_screenShareProvider.CreateSprite(context));
}

void AppShare::Dispose()
{
    _context.reset();
    Show(nullptr);
}

void AppShare::Show(std::unique_ptr<Sprite> picture)
{
    if (const Handle<Image>& image = _phone.appShareImage)
    {
        image->SetSprite(picture.get());
        // An image without a sprite is a white panel.
        image->SetEnabled(bool(picture));
    }
    // Comes last: the image already has its new sprite when this assignment destroys the old one.
    _picture = std::move(picture);
}

void AppShare::OnShare()
{
    if (!_context)
        return;
    const std::filesystem::path file = _screenShareProvider.ShareScreenshot(*_context);
    // An empty path brings no notice, but the click is reported either way.
    if (!file.empty())
        _eventMachine.FireSuccessNotify(Ln::Get(_phone.game(), WordIDs::notice_picture_saved, file.string()));
    _eventMachine.FireButtonClick(BtnShare);
}

void AppShare::OnBack()
{
    Dispose();
    OnCloseEvent.Raise();
}

} // namespace game
