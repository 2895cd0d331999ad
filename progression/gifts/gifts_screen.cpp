/*
 * Shows the calendar as a row of cards and turns taps into claims. GiftsScreen keeps the day
 * models; the cards hold pointers to them and report taps and ended countdowns through a shared
 * context. A claim goes to GiftsController, which answers with new states through UpdateData
 * before it returns. After a claim the interstitial leads to autoHide, after a plain close to
 * hide, and the end of either animation tells the event machine that the window is closed.
 */
#include "progression/gifts/gifts_screen.h"

#include "core/helpers/scroll_view_extensions.h"
#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "platform/effects/feedback.h"
#include "progression/gifts/gifts_controller.h"
#include "ui/tween/players.h"

namespace game
{

// ---- A day

void GiftItemView::Init(GiftData& model, GiftListContext& context)
{
    // Points into the screen's own list, so a state changed by the card or by the screen is seen
    // by both.
    _model = &model;
    _context = &context;
    const GiftDayItem& gift = *model.Item;
    dayTitle->SetText(Strings::GetDayTitle(game(), model.Day));
    contentDescription->SetText(gift.IsResource() ? "" : gift.GetDescription(game()));
    moneyContainer->SetActive(gift.GetMoneyValue() > 0);
    goldContainer->SetActive(gift.GetGoldValue() > 0);
    money->SetText(Strings::FormatAmountSigned(gift.GetMoneyValue()));
    gold->SetText(Strings::FormatAmountSigned(gift.GetGoldValue()));
    UpdateState();
}

void GiftItemView::UpdateState()
{
    // A Future gift stays secret: its icon is set only once the day reaches another state.
    if (_model->State != GiftState::Future)
        icon->SetSprite(_model->Item->icon);
    // Ends the countdown of the former state; only an enabled card in Progress starts a new one.
    _locker.Stop();
    // Indexed by the number of the state, so the order must be that of GiftState: Ready, the
    // third, picks readyState at index 2.
    const Handle<AbstractRunnable>* const states[] = {&receivedState, &progressState, &readyState,
                                                      &nextState,     &futureState,   &futureVisibleState};
    AniShorts::RunOrForce(**states[std::size_t(_model->State)]);
    if (_model->State == GiftState::Progress && activeAndEnabled())
        _locker = StartRoutine(LockerTimer());
}

Routine GiftItemView::LockerTimer()
{
    // The time is read afresh from the calendar on each pass, so slow frames add up to no delay:
    // if it falls from 5 to 3 at once, 3 is shown next. At 0 the loop ends.
    for (int seconds; (seconds = _context->Controller.GetRemainingSeconds()) > 0;)
    {
        timer->SetText(Strings::GetRemainingTimeHms(TimeSpan{double(seconds)}));
        // Not a second of the game's time, which stands meanwhile.
        co_await Until([this, seconds] { return _context->Controller.GetRemainingSeconds() != seconds; });
    }
    // Must precede the event below, whose handler looks through the same models for a ready day to
    // choose the buttons.
    _model->State = GiftState::Ready;
    UpdateState();
    _context->OnReadyByTimerEvent();
}

void GiftItemView::WhenEnabled()
{
    // A tap is sent on whatever the state of the card; the controller turns down a day that is not
    // due.
    _click = claim->onClick.Subscribe([this] { _context->OnClaimEvent(*_model, ButtonClaimCard); });
}

// ---- All days

void GiftsScreen::Init(GiftsController& controller, EventMachine& eventMachine, std::vector<GiftData> items)
{
    _controller = &controller;
    _eventMachine = &eventMachine;
    _items = std::move(items);
    _context.emplace(GiftListContext{controller,
                                     [this](const GiftData& gift, const char* placement) { Claim(gift, placement); },
                                     [this] { UpdateButtons(); }});
    // The cards keep these pointers, so the list of items must not grow or be replaced from here
    // on. UpdateData therefore changes states in place.
    std::vector<GiftData*> models;
    for (GiftData& item : _items)
        models.push_back(&item);
    _cards = list->Init(std::span<GiftData* const>(models), *_context);
    _listeners.Add(closeButton->onClick, this, &GiftsScreen::Close);
    _listeners.Add(claimButton->onClick.Subscribe([this] {
        if (const GiftData* const ready = GetReadyGift())
            Claim(*ready, "claim_main");
    }));
    _listeners.Add(hide->events().onComplete.Subscribe([this] { _eventMachine->FireWindowClose("gift"); }));
    // Leaving after a claim reports both names, so whoever waits for "gift" hears of either way
    // out.
    _listeners.Add(autoHide->events().onComplete.Subscribe([this] {
        _eventMachine->FireWindowClose("gift_auto");
        _eventMachine->FireWindowClose("gift");
    }));
    _eventMachine->FireWindowShow("gift");
    UpdateButtons();
    ScrollToActiveItem();
    show->Run();
}

const GiftData* GiftsScreen::GetReadyGift() const
{
    for (const GiftData& item : _items)
    {
        if (item.State == GiftState::Ready)
            return &item;
    }
    return nullptr;
}

void GiftsScreen::UpdateButtons()
{
    // Just one of the two buttons shows: claim while a day is ready, otherwise close.
    const bool isReady = GetReadyGift();
    claimButton->object().SetActive(isReady);
    closeButton->object().SetActive(!isReady);
}

void GiftsScreen::UpdateData(const std::vector<GiftData>& items)
{
    for (std::size_t i = 0; i < std::min(items.size(), _items.size()); ++i)
    {
        // Untouched cards do not run their state animation again. After day 3 is claimed, only
        // days 3, 4 and 5 change.
        if (_items[i].State == items[i].State)
            continue;
        _items[i].State = items[i].State;
        _cards[i]->Find<GiftItemView>()->UpdateState();
    }
    UpdateButtons();
}

void GiftsScreen::ScrollToActiveItem()
{
    constexpr float AutoScrollDuration = 0.4f;
    for (std::size_t i = 0; i < _items.size(); ++i)
    {
        // Only the current day has one of these states, so once all days are claimed nothing
        // scrolls.
        if (_items[i].State != GiftState::Progress && _items[i].State != GiftState::Ready)
            continue;
        const Element& card = *_cards[i]->Find<Element>();
        // How far the content can move: 900 for content 1500 wide in a viewport of 600, and 0 when
        // it all fits.
        const float span = std::max(scrollRect->content().size().x - scrollRect->viewport().size().x, 0.0f);
        // The card's pivot is added to the snap position: 200 wide with pivot 0.5 gives 100 more.
        const float place =
            ScrollRectExtensions::GetSnapHorizontalPosition(*scrollRect, card).x + card.size().x * card.pivot().x;
        const Vector2 from = scrollRect->content().anchoredPosition();
        // Keeps the row from being pulled past its ends: with a span of 900, -1200 becomes -900
        // and 40 becomes 0.
        const Vector2 to(Clamp(place, -span, 0.0f), from.y);
        // Runs on unscaled time, so it moves even while the game's time stands. The owner ties it
        // to the screen, which the callback uses.
        game().tweens().Value(
            0.0f, 1.0f, {.duration = AutoScrollDuration, .ease = Ease::Out, .unscaled = true, .owner = life()},
            [this, from, to](float share) { scrollRect->content().SetAnchoredPosition(from + (to - from) * share); });
        return;
    }
}

void GiftsScreen::Claim(const GiftData& gift, const char* placement)
{
    // A second tap finds nothing to claim, and asks for no second advert.
    if (_isLeaving || !_controller->OnClaimGift(gift, placement))
        return;
    // Set only after a successful claim, so a refused tap leaves the screen usable.
    _isLeaving = true;
    claimFeedback->Play();
    claimButton->object().SetActive(false);
    // Lets the player leave at once instead of waiting for autoHide.
    closeButton->object().SetActive(true);
    _controller->ShowGiftCloseInterstitial(life(), [this] { autoHide->Run(); });
}

void GiftsScreen::Close()
{
    if (hide->InProgress())
        return;
    // The two animations must not run together, and autoHide may have begun after a claim.
    autoHide->Stop();
    _eventMachine->FireButtonClick("gift_close");
    // The first way out goes through an interstitial. After a claim or an earlier close one has
    // already been asked for, so the screen just hides.
    if (std::exchange(_isLeaving, true))
        hide->Run();
    else
        _controller->ShowGiftCloseInterstitial(life(), [this] { hide->Run(); });
}

REFLECT(GiftItemView, Component)
{
    FIELDS(GiftItemView, icon, claim, money, gold, timer, dayTitle, contentDescription, moneyContainer, goldContainer,
           receivedState, progressState, readyState, nextState, futureState, futureVisibleState)
}
REFLECT(GiftsScreen, Component)
{
    FIELDS(GiftsScreen, show, hide, autoHide, closeButton, claimButton, list, scrollRect, claimFeedback)
}

} // namespace game
