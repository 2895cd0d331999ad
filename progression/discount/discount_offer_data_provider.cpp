#include "progression/discount/discount_offer_data_provider.h"

#include "core/configuration/config_provider.h"
#include "core/start/crash_logger.h"
#include "core/texts/strings.h"
#include "core/time/session_timer_provider.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/game.h"
#include "progression/records.h"

#include <algorithm>
#include <stdexcept>

namespace game
{

DiscountOfferDataProvider::DiscountOfferDataProvider(Game& game, const DiscountOfferServiceData& data,
                                                     Storage<DiscountOfferStorage>& storage,
                                                     const InventoryMachine& inventoryMachine,
                                                     SessionTimerProvider& sessionTimerProvider)
    : _game(game), _data(data), _storage(storage), _inventoryMachine(inventoryMachine),
      _minutes(
          sessionTimerProvider.OnSessionMinuteChangedEvent.Subscribe([this](int) { OnMinuteChangedEvent.Raise(); }))
{
}

void DiscountOfferDataProvider::Initialize()
{
    _config = ConfigProvider::config()->DiscountOfferConfig;
    _announced = FindOffer();
    Update();
}

const DiscountOfferGroupData* DiscountOfferDataProvider::FindOffer()
{
    if (!_config || _config->eventId.empty() || _config->groupId.empty() || _config->startDateTime.empty() ||
        _config->finishDateTime.empty() || _config->discountPercent <= 0)
        return nullptr;
    const std::optional<DateTime> start = ParseDate(_config->startDateTime, DateTimeFormat);
    const std::optional<DateTime> finish = ParseDate(_config->finishDateTime, DateTimeFormat);
    if (!start || !finish)
    {
        CrashLogger::LogException(_game,
                                  std::make_exception_ptr(std::invalid_argument(
                                      "no date: " + (start ? _config->finishDateTime : _config->startDateTime))));
        return nullptr;
    }
    _start = *start;
    _finish = *finish;
    const auto found = std::ranges::find(_data.offers, _config->groupId, &DiscountOfferGroupData::id);
    return found == _data.offers.end() ? nullptr : *found;
}

bool DiscountOfferDataProvider::Update()
{
    const DateTime now = _game.clock().localTime();
    const DiscountOfferGroupData* const running = _start <= now && now <= _finish ? _announced : nullptr;
    return std::exchange(_offer, running) != running;
}

bool DiscountOfferDataProvider::IsOver() const { return _announced && _game.clock().localTime() > _finish; }

bool DiscountOfferDataProvider::IsEventActivated() const
{
    return HasOffer() && _storage.GetData()->currentEventId == _config->eventId;
}

void DiscountOfferDataProvider::ActivateEvent()
{
    if (!HasOffer())
        return;
    _storage.GetData()->currentEventId = _config->eventId;
    _storage.Save();
    OnActivatedEvent.Raise();
}

bool DiscountOfferDataProvider::IsGiftReceived() const
{
    return HasOffer() && _inventoryMachine.HasPersistentItem(*_offer->giftsGroup->id);
}

Phrase DiscountOfferDataProvider::GetTimer() const
{
    const std::int64_t left = HasOffer() ? Clock::FromLocal(_finish) - _game.clock().unixTime() : 0;
    return Strings::GetShortTimer(_game, {double(std::max<std::int64_t>(left, 0))});
}

} // namespace game
