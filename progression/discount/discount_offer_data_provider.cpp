#include "progression/discount/discount_offer_data_provider.h"

#include "core/configuration/config_provider.h"
#include "core/start/crash_logger.h"
#include "core/texts/strings.h"
#include "core/time/session_timer_provider.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/game.h"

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
    _offer = FindOffer();
}

const DiscountOfferGroupData* DiscountOfferDataProvider::FindOffer() const
{
    if (!_config || _config->eventId.empty() || _config->groupId.empty() || _config->startDateTime.empty() ||
        _config->finishDateTime.empty() || _config->discountPercent <= 0)
        return nullptr;
    try
    {
        const DateTime now = _game.clock().localTime();
        if (now < ReadDate(_config->startDateTime) || now > ReadDate(_config->finishDateTime))
            return nullptr;
    }
    catch (const std::invalid_argument&)
    {
        CrashLogger::LogException(_game, std::current_exception());
        return nullptr;
    }
    const auto found = std::ranges::find(_data.offers, _config->groupId, &DiscountOfferGroupData::id);
    return found == _data.offers.end() ? nullptr : *found;
}

DateTime DiscountOfferDataProvider::ReadDate(const std::string& text) const
{
    if (const std::optional<DateTime> date = ParseDate(text, DateTimeFormat))
        return *date;
    throw std::invalid_argument("the discount event has no date in " + text);
}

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
    std::int64_t left = 0;
    if (HasOffer())
    {
        try
        {
            left = Clock::FromLocal(ReadDate(_config->finishDateTime)) - _game.clock().unixTime();
        }
        catch (const std::invalid_argument&)
        {
            CrashLogger::LogException(_game, std::current_exception());
        }
    }
    return Strings::GetShortTimer(_game, {double(std::max<std::int64_t>(left, 0))});
}

} // namespace game
