#include "progression/gifts/gifts_controller.h"

#include "core/adverts/adverts_provider.h"
#include "core/saving/save_machine.h"
#include "core/start/crash_logger.h"
#include "flow/event_machine.h"
#include "platform/game.h"
#include "progression/rewards/gifts_provider.h"

namespace game
{

void GiftsController::Init(SaveMachine& saveMachine, EventMachine& eventMachine, AdvertsProvider& advertsProvider)
{
    _saveMachine = &saveMachine;
    _eventMachine = &eventMachine;
    _advertsProvider = &advertsProvider;
}

const GiftDayItem& GiftsController::GetAdvertsGift(int currentAdvertsCount)
{
    if (!_currentAdvertsGift)
    {
        const std::vector<AdvertsGiftsData*>& sets = _giftsProvider.GetData().advertsGifts;
        const std::size_t set = std::size_t(std::max(currentAdvertsCount - 1, 0)) % sets.size();
        const std::vector<GiftDayItem*>& gifts = sets[set]->data;
        _currentAdvertsGift = gifts[std::size_t(_game.random().Index(int(gifts.size())))];
    }
    return *_currentAdvertsGift;
}

void GiftsController::GiveAdvertsGift(const std::function<void()>& onComplete, int multiplier)
{
    if (!_currentAdvertsGift)
        return CrashLogger::Log(_game, "Adverts gift not set");
    _giftsProvider.ApplyGifts(*_currentAdvertsGift, multiplier, false);
    _saveMachine->SilentSave();
    OnLootPickedEvent.Raise(*_currentAdvertsGift);
    if (onComplete)
        onComplete();
    _currentAdvertsGift = nullptr;
}

void GiftsController::Pickup(const GiftPickupItem& pickup) { Present(*pickup.gift, {}); }

void GiftsController::Present(const GiftDayItem& gift, std::function<void()> onComplete)
{
    _eventMachine->FireLootPresent(
        {.Title = gift.GetCountOrDescription(_game), .Icon = gift.icon, .OnComplete = [=, this, &gift] {
             _giftsProvider.ApplyGifts(gift, 1, true);
             if (onComplete)
                 onComplete();
             _saveMachine->AutoSave();
             OnLootPickedEvent.Raise(gift);
             _advertsProvider->ShowInterstitial("chest_close", InterStyle::Instant);
         }});
}

} // namespace game
