/*
 * Runs the gifts of a scene: opens the calendar and claims its days, draws gifts for adverts, and
 * presents loot. Init has to come before AddListeners and whatever else uses the services, whose
 * pointers are null until then. Each of the three ways ends in ApplyGifts and a save, but only
 * OnClaimGift moves the calendar on. While the calendar is open _screen is set, and
 * _onAutoShowComplete keeps the caller's continuation until it has gone.
 */
#include "progression/gifts/gifts_controller.h"

#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/saving/save_machine.h"
#include "core/services/review_provider.h"
#include "core/start/crash_logger.h"
#include "core/start/registration_provider.h"
#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "flow/player_attention.h"
#include "platform/game.h"
#include "progression/gifts/gifts_screen.h"
#include "progression/rewards/gifts_provider.h"

namespace game
{

GiftsController::GiftsController(Component& host, GiftsProvider& giftsProvider, ReviewProvider& reviewProvider)
    : _host(host), _giftsProvider(giftsProvider), _reviewProvider(reviewProvider)
{
}

void GiftsController::Init(SaveMachine& saveMachine, EventMachine& eventMachine, AdvertsProvider& advertsProvider,
                           RegistrationProvider& registrationProvider, PlayerAttention& playerAttention)
{
    _saveMachine = &saveMachine;
    _eventMachine = &eventMachine;
    _advertsProvider = &advertsProvider;
    _registrationProvider = &registrationProvider;
    _playerAttention = &playerAttention;
}

void GiftsController::AddListeners()
{
    _listeners.Add(_eventMachine->OnGiftsShow, this, &GiftsController::OnShowScreen);
}

// ---- Calendar

bool GiftsController::HasActiveGifts() const
{
    // Before the configured session even a ready gift does not count. This holds back AutoShow
    // only; OnShowScreen opens the calendar without asking.
    return _registrationProvider->GetSessions() >= ConfigProvider::config()->ShowDailyRewardSession &&
           _giftsProvider.calendar().HasReadyGift();
}

int GiftsController::GetRemainingSeconds() const { return _giftsProvider.calendar().GetRemainingSeconds(); }

void GiftsController::AutoShow(std::function<void()> onComplete)
{
    if (!HasActiveGifts())
    {
        onComplete();
        return ShowReview();
    }
    if (!_playerAttention->HadPeace())
    {
        onComplete();
        // The gift may have been claimed during the wait, so it is checked again. The result tells
        // whether a calendar is open now.
        return _playerAttention->WhenFree(_host.life(), [this] {
            if (HasActiveGifts())
                OnShowScreen();
            return bool(_screen);
        });
    }
    _playerAttention->Take();
    // Stored before the screen is opened, because a failed opening already runs it through
    // OnDisableScreen. If a calendar is open by now, it runs when that one closes.
    _onAutoShowComplete = std::move(onComplete);
    OnShowScreen();
    // Whatever keeps the screen away must not keep the game from beginning.
    if (!_screen)
        OnDisableScreen();
}

void GiftsController::OnShowScreen()
{
    if (_screen)
        return;
    GiftsCalendar& calendar = _giftsProvider.calendar();
    try
    {
        GiftsScreen& screen = _host.game().world().Instantiate(_giftsProvider.GetData().screenTemplate);
        // Set before Init, so that if Init throws, OnDisableScreen finds the half-built screen and
        // destroys it.
        _screen = screen;
        _screenListener = screen.OnDisabledEvent.Subscribe([this] { OnDisableScreen(); });
        screen.Init(*this, *_eventMachine, calendar.CreateOrderedGifts());
    }
    catch (...)
    {
        CrashLogger::LogException(_host.game(), std::current_exception());
        return OnDisableScreen();
    }
    // OnClaimGift marks this same record as claimed, and the close event reports it, so a close
    // tells whether the gift was taken.
    const int day = calendar.GetCurrentDay();
    _eventData = {.Id = calendar.GetId(), .Day = day, .Item = calendar.GetDailyItem(day)};
    OnScreenShowEvent.Raise(_eventData);
}

void GiftsController::OnDisableScreen()
{
    // The listener goes first, so that destroying the screen below does not lead back here. The
    // screen and the continuation are taken out of their members before use; a second call, as
    // from AutoShow after a failed opening, then finds nothing to do.
    _screenListener = {};
    const Handle<GiftsScreen> screen = std::exchange(_screen, {});
    if (const std::function<void()> onComplete = std::exchange(_onAutoShowComplete, {}))
        onComplete();
    // At the scene's end it goes by itself.
    if (!screen || screen->object().destroyed())
        return;
    OnScreenCloseEvent.Raise(_eventData);
    screen->object().Destroy();
}

bool GiftsController::OnClaimGift(const GiftData& gift, const char* placement)
{
    GiftsCalendar& calendar = _giftsProvider.calendar();
    const int day = calendar.GetCurrentDay();
    // SetReceived moves the current day on, so a second claim of the same day fails here.
    if (gift.Day != day || !calendar.HasReadyGift())
        return false;
    // Only the day is taken from the passed model; the gift comes from the calendar. It is not
    // null, as a ready gift means that the day lies within the list.
    const GiftDayItem& item = *calendar.GetDailyItem(day);
    _giftsProvider.ApplyGifts(item, 1, true);
    calendar.SetReceived();
    // Comes after both the reward and the new day, so that one save holds the two together.
    _saveMachine->AutoSave();
    if (_screen)
        _screen->UpdateData(calendar.CreateOrderedGifts());
    _eventData.Item = &item;
    _eventData.Claimed = true;
    _eventData.Day = day;
    OnItemClaimedEvent.Raise(_eventData, placement);
    if (day >= MinReviewDay)
        ShowReview();
    return true;
}

void GiftsController::ShowGiftCloseInterstitial(const Life& owner, std::function<void()> onComplete)
{
    _advertsProvider->ShowInterstitial(owner, "gift_close", std::move(onComplete), InterStyle::Gift);
}

void GiftsController::ShowReview() { _host.StartRoutine(_reviewProvider.Show()); }

// ---- Gifts with adverts

const GiftDayItem& GiftsController::GetAdvertsGift(int currentAdvertsCount)
{
    if (!_currentAdvertsGift)
    {
        const std::vector<AdvertsGiftsData*>& sets = _giftsProvider.GetData().advertsGifts;
        // With 3 sets the counts 1, 2, 3 and 4 give sets 0, 1, 2 and 0; a count below 1 is treated
        // as 1. There must be at least one set, and a gift in each.
        const std::size_t set = std::size_t(std::max(currentAdvertsCount - 1, 0)) % sets.size();
        const std::vector<GiftDayItem*>& gifts = sets[set]->data;
        _currentAdvertsGift = gifts[std::size_t(_host.game().random().Index(int(gifts.size())))];
    }
    return *_currentAdvertsGift;
}

void GiftsController::GiveAdvertsGift(const std::function<void()>& onComplete, int multiplier)
{
    // GetAdvertsGift has to come first. Without a drawn gift nothing is given and onComplete does
    // not run.
    if (!_currentAdvertsGift)
        return CrashLogger::Log(_host.game(), "Adverts gift not set");
    _giftsProvider.ApplyGifts(*_currentAdvertsGift, multiplier, false);
    _saveMachine->SilentSave();
    OnLootPickedEvent.Raise(*_currentAdvertsGift);
    if (onComplete)
        onComplete();
    // Cleared last, so that listeners and onComplete still get this gift from GetAdvertsGift; the
    // call after that draws a new one.
    _currentAdvertsGift = nullptr;
}

// ---- Loot

void GiftsController::Pickup(const GiftPickupItem& pickup)
{
    PresentGift(*pickup.gift, true, [this] { _advertsProvider->ShowInterstitial("chest_close", InterStyle::Instant); });
}

void GiftsController::PresentGift(const GiftDayItem& gift, bool hasBonus, std::function<void()> onComplete)
{
    Game& game = _host.game();
    LootData loot{.Title = gift.GetDescription(game), .Icon = gift.icon};
    // Nothing is granted until one of the callbacks runs. They hold the gift by reference, so it
    // must live as long as the presentation.
    loot.OnComplete = [this, &gift, onComplete = std::move(onComplete)] {
        Grant(gift, 1);
        if (onComplete)
            onComplete();
    };
    // This way grants the gift but does not run onComplete.
    loot.OnUnseen = [this, &gift] { Grant(gift, 1); };
    if (hasBonus && gift.GetMoneyValue() > 0)
    {
        loot.Title = Strings::FormatGreen(Strings::FormatAmountSigned(gift.GetMoneyValue()));
        loot.Placement = "chest_money_x2";
        // Settled when the loot is presented: without a rewarded advert at that moment the plain
        // amount is all there is.
        loot.HasBonus = _advertsProvider->IsRewardedAvailable();
        loot.Multiplier = BonusMultiplier;
        // Leaves onComplete out too, so with Pickup the interstitial follows only loot taken
        // without the bonus.
        loot.OnCompleteWithBonus = [this, &gift] { Grant(gift, BonusMultiplier); };
    }
    _eventMachine->FireLootPresent(loot);
}

void GiftsController::Grant(const GiftDayItem& gift, int multiplier)
{
    _giftsProvider.ApplyGifts(gift, multiplier, true);
    _saveMachine->AutoSave();
    OnLootPickedEvent.Raise(gift);
}

} // namespace game
