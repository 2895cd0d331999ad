/*
 * Captures the screen into a file, loads that file as a sprite, and shares it along with a text
 * and the link to the store. The context carries the file's path from the capture to the later
 * steps. Failures are logged as exceptions and reach the caller as the failure callback, a null
 * sprite or an empty path.
 */
#include "core/services/screen_share_provider.h"

#include "core/services/media_provider.h"
#include "core/start/crash_logger.h"
#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/services/device.h"

namespace game
{

void ScreenShareProvider::MakeScreenshot(std::function<void(const ShareTaskContext&)> onSuccess,
                                         std::function<void()> onFailure)
{
    _game.tasks().Watch(Capture(std::move(onSuccess), std::move(onFailure)));
}

Task<> ScreenShareProvider::Capture(std::function<void(const ShareTaskContext&)> onSuccess,
                                    std::function<void()> onFailure)
{
    // The device gets the bare name while the context holds the full path, so both have to come
    // from this one string.
    const std::string file = CreateFileName();
    const ShareTaskContext context{CreateFullPath(file)};
    try
    {
        const Task<> capture = _game.device().CaptureFrame(file);
        // Any gives the place of the task that ends first: 0 is the capture, 1 the delay of ten
        // seconds.
        if (co_await Tasks::Any({capture, _game.tasks().Delay(TaskTimeout)}) == 0)
        {
            // Throws what went wrong.
            capture.result();
            onSuccess(context);
            co_return;
        }
        // A timeout throws nothing, so the exception is made by hand. Report would not do here, as
        // it reads the one being handled.
        const std::runtime_error error("Unable to save screenshot because of timeout: " + context.Path.string());
        CrashLogger::LogException(_game, std::make_exception_ptr(error));
    }
    catch (const std::exception&)
    {
        Report("save screenshot");
    }
    // Reached after a timeout as well as after an exception; a success has returned above.
    if (onFailure)
        onFailure();
}

std::unique_ptr<Sprite> ScreenShareProvider::CreateSprite(const ShareTaskContext& context)
{
    try
    {
        auto sprite = std::make_unique<Sprite>();
        sprite->picture = std::make_shared<const Picture>(ReadPicture(ReadFile(context.Path)));
        return sprite;
    }
    catch (const std::exception&)
    {
        Report("load screenshot as Sprite");
        return nullptr;
    }
}

std::filesystem::path ScreenShareProvider::ShareScreenshot(const ShareTaskContext& context)
{
    try
    {
        return _game.device().Share({GetMessageText(), GetUrl(), context.Path});
    }
    catch (const std::exception&)
    {
        Report("share screenshot");
        return {};
    }
}

std::string ScreenShareProvider::GetMessageText() const { return Ln::Get(_game, _data.shareMessageText).text(); }
std::string ScreenShareProvider::GetUrl() const { return _data.linkGoogleStore; }

// The random piece keeps a new screenshot from taking the name of an earlier one that is still in
// the folder.
std::string ScreenShareProvider::CreateFileName() { return "Tolvanek_" + Strings::GetRandomString(_game, 5) + ".png"; }

std::filesystem::path ScreenShareProvider::CreateFullPath(const std::string& file) const
{
    return _game.process().dataFolder() / file;
}

void ScreenShareProvider::Report(const char* failed)
{
    // Outside a catch block this would be null, so Report may be called only from a handler.
    const std::exception_ptr error = std::current_exception();
    _game.log().Error("[ScreenShareService] Unable to " + std::string(failed) + ": " + Message(error));
    CrashLogger::LogException(_game, error);
}

} // namespace game
