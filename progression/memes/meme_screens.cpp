/*
 * Shows the photo cards, one at a time or as a list, and a clock for the hint. Card and list open
 * on the provider's events; on their way out they pass through an interstitial and the hide
 * runnable, and close when that completes. Each opening and closing makes the screen work out
 * again whether its canvas is needed. Init comes before AddListeners, which subscribes to the
 * objects that Init stores.
 */
#include "progression/memes/meme_screens.h"

#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "flow/scene_objects.h"
#include "progression/memes/memes_hint_controller.h"
#include "progression/memes/memes_provider.h"

namespace game
{

// ---- What both have in common

void MemeSubScreen::ListenToHide() { _listeners.Add(hide->events().onComplete, this, &MemeSubScreen::OnHideComplete); }

void MemeSubScreen::Open(AbstractRunnable& runnable)
{
    // Set before the event is raised, as UpdateCanvas reads isOpen() in answer to it.
    _isOpen = true;
    // If a hide is still running when the screen is opened again, its completion finds this false
    // and does not close the new opening.
    _isLeaving = false;
    object().SetActive(true);
    OnChangedEvent.Raise();
    runnable.Run();
}

// True only for the first call after an opening: the exchange sets the mark and returns its former
// value. On a closed screen the left side ends the test and the mark is not touched.
bool MemeSubScreen::StartHiding() { return _isOpen && !std::exchange(_isLeaving, true); }

void MemeSubScreen::OnHideComplete()
{
    if (_isLeaving)
        Close();
}

void MemeSubScreen::Close()
{
    // A second call, or one on a screen that was never opened, stops here, so the change is raised
    // once for each opening.
    if (!std::exchange(_isOpen, false))
        return;
    object().SetActive(false);
    OnClosed();
    OnChangedEvent.Raise();
}

// ---- One card

void MemeCard::AddListeners()
{
    ListenToHide();
    _listeners.Add(_provider->OnMemeShowPickedCardEvent, this, &MemeCard::Show);
    _listeners.Add(_provider->OnMemeShowCardEvent, this, &MemeCard::ShowFromExplorer);
    _listeners.Add(closeButton->onClick, this, &MemeCard::Hide);
}

void MemeCard::Show(const NonConsumableObject& card)
{
    Prepare(card);
    Open(*show);
}

void MemeCard::ShowFromExplorer(const NonConsumableObject& card)
{
    Prepare(card);
    Open(*showExplorer);
}

void MemeCard::Prepare(const NonConsumableObject& card)
{
    image->SetSprite(card.itemIcon);
    title->SetText(card.GetNameTranslation(game()));
    description->SetText(card.GetDescriptionTranslation(game()));
    counter->SetText(
        Strings::GetCollectedCardsCount(game(), _provider->CollectedCardsCount(), _provider->TotalCardsCount()));
}

void MemeCard::Hide()
{
    // The advert comes first, and its completion starts the hide; Close follows from
    // OnHideComplete.
    if (StartHiding())
        _provider->ShowMemeCardCloseInterstitial(life(), [this] { hide->Run(); });
}

// ---- The list

void MemeCardItem::Init(EventMachine& eventMachine, int order, NonConsumableObject& card, bool unlocked)
{
    orderText->SetText(std::to_string(order));
    image->SetSprite(card.itemIcon);
    titleText->SetText(card.GetNameTranslation(game()));
    // A found card shows its picture, title and button, a missing one its number and the locked
    // text.
    for (const Handle<Object>& found :
         {Handle<Object>(image->object()), Handle<Object>(titleText->object()), Handle<Object>(viewButton->object())})
        found->SetActive(unlocked);
    orderText->object().SetActive(!unlocked);
    lockedText->SetActive(!unlocked);
    // Both are captured by reference, so the card and the event machine must outlive this
    // subscription.
    _click = viewButton->onClick.Subscribe([&eventMachine, &card] { eventMachine.FireMemeShowCard(&card); });
}

void MemeCardsList::Init(MemesProvider& provider, EventMachine& eventMachine)
{
    _provider = &provider;
    _eventMachine = &eventMachine;
}

void MemeCardsList::AddListeners()
{
    ListenToHide();
    _listeners.Add(closeButton->onClick, this, &MemeCardsList::Hide);
    // The list leaves only once the advert is rewarded; the provider runs this callback before it
    // chooses the card to hint at.
    _listeners.Add(
        hintButton->onClick.Subscribe([this] { _provider->RequestLocationHint(life(), [this] { Hide(); }); }));
    _listeners.Add(_provider->OnShowCollectionEvent.Subscribe([this] {
        PrepareView();
        Open(*show);
    }));
    _listeners.Add(_provider->OnShowCollectionSilentEvent.Subscribe([this] {
        PrepareView();
        Open(*showSilent);
    }));
}

void MemeCardsList::PrepareView()
{
    // Built anew for each opening, since a find changes both the locks and the order.
    SceneObjects::DeleteChildren(*list);
    for (const MemeItemData& meme : _provider->GetMemes())
        game()
            .world()
            .Instantiate(_provider->GetData().listItem, list.get())
            .Init(*_eventMachine, meme.Order, *meme.Item, meme.Unlocked);
    // Only x goes back to 0; y keeps the value it has.
    scrollRect->content().SetAnchoredPosition({0, scrollRect->content().anchoredPosition().y});
    // Asked once for each opening, so the button does not follow later changes while the list is
    // open.
    hintButton->object().SetActive(_provider->IsHintAvailable());
}

void MemeCardsList::Hide()
{
    if (StartHiding())
        _provider->ShowMemeScreenCloseInterstitial(life(), [this] { hide->Run(); });
}

// Close calls this when the object is already inactive, so no items are kept between openings.
void MemeCardsList::OnClosed() { SceneObjects::DeleteChildren(*list); }

// ---- Both

void MemesScreen::Init(MemesProvider& provider, EventMachine& eventMachine)
{
    card->Init(provider);
    list->Init(provider, eventMachine);
}

void MemesScreen::AddListeners()
{
    card->AddListeners();
    list->AddListeners();
    _listeners.Add(card->OnChangedEvent, this, &MemesScreen::UpdateCanvas);
    _listeners.Add(list->OnChangedEvent, this, &MemesScreen::UpdateCanvas);
}

void MemesScreen::RemoveListeners()
{
    _listeners.Clear();
    card->RemoveListeners();
    list->RemoveListeners();
}

void MemesScreen::WhenDisabled()
{
    // Both parts are closed directly, with neither advert nor hide runnable. The handles are
    // tested because either part may be gone by now.
    if (card)
        card->Close();
    if (list)
        list->Close();
}

// ---- The clock

void MemeWidget::AddListeners()
{
    _listeners.Add(_hints->OnHintShowEvent.Subscribe([this] {
        memeTimer->SetActive(true);
        // Writes zero at once, so that the remainder of the last hint is not seen until the first
        // update arrives.
        OnHintTimeUpdated(0);
    }));
    _listeners.Add(_hints->OnHintHideEvent.Subscribe([this] { memeTimer->SetActive(false); }));
    _listeners.Add(_hints->OnHintTimeUpdatedEvent, this, &MemeWidget::OnHintTimeUpdated);
}

void MemeWidget::OnHintTimeUpdated(float remainingSeconds)
{
    timerText->SetText(Strings::GetRemainingTimeMS(remainingSeconds));
}

REFLECT(MemeSubScreen, Component) { FIELDS(MemeSubScreen, closeButton, hide) }
REFLECT(MemeCard, MemeSubScreen) { FIELDS(MemeCard, image, title, description, counter, show, showExplorer) }
REFLECT(MemeCardItem, Component) { FIELDS(MemeCardItem, orderText, image, titleText, lockedText, viewButton) }
REFLECT(MemeCardsList, MemeSubScreen) { FIELDS(MemeCardsList, scrollRect, list, hintButton, show, showSilent) }
REFLECT(MemesScreen, Component) { FIELDS(MemesScreen, canvas, card, list) }
REFLECT(MemeWidget, Component) { FIELDS(MemeWidget, memeTimer, timerText) }

} // namespace game
