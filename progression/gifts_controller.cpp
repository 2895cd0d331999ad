/*
 * Draws a random gift for an advert and keeps it until it is given, so that repeated calls of
 * GetAdvertsGift return the same one. GiveAdvertsGift needs that draw first: without it, it logs
 * and returns without calling onComplete.
 */
#include "progression/gifts_controller.h"

#include "core/saving/save_machine.h"
#include "core/start/crash_logger.h"
#include "platform/game.h"
#include "progression/gifts_provider.h"

namespace game
{

const GiftDayItem& GiftsController::GetAdvertsGift(int currentAdvertsCount)
{
    if (!_currentAdvertsGift)
    {
        const std::vector<AdvertsGiftsData*>& sets = _giftsProvider.GetData().advertsGifts;
        // The index wraps: with 3 sets, counts 0 and 1 take set 0, count 3 takes set 2 and count 4
        // set 0 again.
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

} // namespace game
