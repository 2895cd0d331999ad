/*
 * Minute ticks, rewarded adverts, purchases and configuration updates arrive here as events and
 * end in one stored segment name. Minutes and adverts go through PerformSegmentation, which works
 * out a rate, while a purchase goes straight to SendSegment. SendSegment may set the dates until
 * which interstitials and banner stay off, and Store then saves and raises the event.
 * GetConfigSettings compares those dates with the clock on each call, so the rules can change
 * without an event when a date passes.
 */
#include "core/configuration/segmentation_provider.h"

#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/saving/records.h"
#include "core/start/registration_provider.h"
#include "core/time/session_timer_provider.h"
#include "core/time/times.h"
#include "platform/game.h"

#include <algorithm>

namespace game
{
namespace
{

// Clamping comes before the cast because a double too large for the integer has no defined result
// there. Half a day gives 43200 seconds; a negative number gives a date in the past, which
// GetConfigSettings takes as over.
std::int64_t ToSeconds(float days)
{
    // The remote configuration may hold any number; a lifetime of days is as good as for ever.
    constexpr double Lifetime = 36500;
    return std::int64_t(std::clamp(double(days), -Lifetime, Lifetime) * double(Times::SecondsInDay));
}

} // namespace

SegmentationProvider::SegmentationProvider(Game& game, SessionTimerProvider& sessionTimer,
                                           ConfigProvider& configProvider,
                                           const RegistrationProvider& registrationProvider,
                                           Storage<SegmentationData>& storage, AdvertsProvider& advertsProvider,
                                           StorePurchases& storePurchases)
    : _game(game), _sessionTimer(sessionTimer), _configProvider(configProvider),
      _registrationProvider(registrationProvider), _storage(storage), _advertsProvider(advertsProvider),
      _storePurchases(storePurchases)
{
}

void SegmentationProvider::AddListeners()
{
    // Held apart from the other listeners so that SendSegmentDebug can end the sorting by time
    // alone.
    _minutes = _sessionTimer.OnSessionMinuteChangedEvent.Subscribe([this](int) { OnMinute(); });
    // Both advert events are subscribed, and OnRewarded picks the one that counts when it arrives,
    // so a change of triggerPaid needs no new subscription.
    _listeners.Add(
        _advertsProvider.OnRewardedCompleteEvent.Subscribe([this](const AdCompleteEvent&) { OnRewarded(false); }));
    _listeners.Add(_advertsProvider.OnRewardedPaidEvent.Subscribe([this](const AdPaidEvent&) { OnRewarded(true); }));
    // The product plays no part. This path does not ask CanChangeSegment, so a purchase replaces
    // whichever segment is held.
    _listeners.Add(_storePurchases.Subscribe(
        [this](const ProductItemData*, const StoreProduct*) { SendSegment(SegmentNames::IAP); }));
    _listeners.Add(_configProvider.OnConfigUpdatedEvent, this, &SegmentationProvider::OnConfigUpdated);
}

void SegmentationProvider::RemoveListeners()
{
    _minutes.End();
    _listeners.Clear();
}

bool SegmentationProvider::IsEnabled() const { return ConfigProvider::config()->SegmentationEnabled; }

std::string SegmentationProvider::GetCurrentSegment() const
{
    const std::string& segment = _storage.GetData()->currentSegment;
    // A record without a name reads as None, so the other methods need to compare with None only.
    return segment.empty() ? SegmentNames::None : segment;
}

int SegmentationProvider::GetCurrentSession() const { return _registrationProvider.GetSessions(); }

int SegmentationProvider::GetPlaytime() const { return _registrationProvider.GetPlayTimeMinutes(); }

// Works on a copy, so the timers below never alter the configuration. No segment, or one that is
// not enabled, gets the default rules.
SegmentRemoteData SegmentationProvider::GetConfigSettings(const std::string& segment) const
{
    const Config& config = *ConfigProvider::config();
    const SegmentRemoteData none = config.AdConfig.DefaultSegmentRemoteData();
    if (segment == SegmentNames::None)
        return none;
    const SegmentationSegments& segments = *config.SegmentationSegments;
    // A name that matches none of the first three, such as one left in an older save, gets the
    // regular rules.
    SegmentRemoteData settings = segment == SegmentNames::IAP    ? segments.iap
                                 : segment == SegmentNames::High ? segments.adRwHigh
                                 : segment == SegmentNames::Low  ? segments.adRwLow
                                                                 : segments.adRwRegular;
    if (!settings.enabled)
        return none;
    if (settings.useTimers)
    {
        const std::int64_t now = Times::UtcNowDateTimeSeconds(_game.clock());
        // A date of 0 was never set and holds nothing back. In the second of the date itself the
        // advert is still off.
        const auto isOver = [now](std::int64_t date) { return date == 0 || date < now; };
        const SegmentationData& data = *_storage.GetData();
        // The timers can only take away: an advert that the segment's rules switch off stays off
        // after its date.
        settings.adInterstitialEnabled &= isOver(data.dateInterstitialActivation);
        settings.adBannerEnabled &= isOver(data.dateBannerActivation);
    }
    return settings;
}

// A player in IAP goes to None first, so listeners hear of two changes, and even IAP to IAP is
// stored anew.
void SegmentationProvider::SendSegmentDebug(SegmentNamesType type)
{
    if (!CanChangeSegment())
        ClearSegment();
    SendSegment(SegmentNames::GetByEnumType(type));
    // Rewarded adverts can still move the player afterwards; only the minutes stop, until
    // AddListeners runs again.
    _minutes.End();
}

void SegmentationProvider::OnMinute()
{
    const SegmentationConfig& config = *ConfigProvider::config()->SegmentationConfig;
    const int minutes = GetPlaytime();
    // With a playtime of 5 the minutes 0, 5, 10 and so on are due. Zero is handled apart, as it
    // cannot be a divisor, and makes only minute 0 due.
    const bool isDue = config.playtime == -1 || (config.playtime == 0 ? minutes == 0 : minutes % config.playtime == 0);
    if (isDue && GetCurrentSession() >= config.sessionNumber)
        PerformSegmentation();
}

void SegmentationProvider::OnRewarded(bool paid)
{
    if (ConfigProvider::config()->SegmentationConfig->triggerPaid == paid)
        PerformSegmentation();
}

void SegmentationProvider::OnConfigUpdated()
{
    // Switching segmentation off drops the stored segment, whichever it was. Nothing is sorted
    // here when it is switched on; the next due event does that.
    if (!IsEnabled())
        ClearSegment();
}

void SegmentationProvider::PerformSegmentation()
{
    // This check keeps a purchase in force against minutes and adverts, for SendSegment has none
    // of its own.
    if (!IsEnabled() || !CanChangeSegment())
        return;
    const SegmentationConfig& config = *ConfigProvider::config()->SegmentationConfig;
    const AdvertsStorage& adverts = *_advertsProvider.GetStorageData();
    const int minutes = GetPlaytime();
    // There is no rate without playtime, and dividing by zero must be avoided.
    if (minutes <= 0)
        return SendSegment(SegmentNames::Regular);
    // Converted before dividing to keep the fraction: 3 adverts in 2 minutes make 1.5. Both limits
    // belong to their segments, and the high one is asked first, so it wins if the two are equal.
    const float rate = float(config.triggerPaid ? adverts.rewardedPaid : adverts.rewardedComplete) / float(minutes);
    SendSegment(rate >= config.countAdvertisementHigh  ? SegmentNames::High
                : rate <= config.countAdvertisementLow ? SegmentNames::Low
                                                       : SegmentNames::Regular);
}

void SegmentationProvider::SendSegment(const std::string& segment)
{
    if (!IsEnabled())
        return;
    const bool usesTimers = GetConfigSettings(segment).useTimers;
    // The segment already held is stored and announced again only if it uses timers.
    if (segment == GetCurrentSegment() && !usesTimers)
        return;
    if (usesTimers)
    {
        const SegmentationConfig& config = *ConfigProvider::config()->SegmentationConfig;
        const std::int64_t now = Times::UtcNowDateTimeSeconds(_game.clock());
        // The dates are set before Store, so that its one save covers them and listeners to the
        // event already find them.
        const auto data = _storage.GetData();
        data->SetDateInterstitialActivation(now + ToSeconds(config.countDaysInterstitialDisabled));
        data->SetDateBannerActivation(now + ToSeconds(config.countDaysBannerDisabled));
    }
    Store(segment);
}

void SegmentationProvider::ClearSegment()
{
    if (GetCurrentSegment() != SegmentNames::None)
        Store(SegmentNames::None);
}

// Saved before the event is raised, so a listener that asks for the current segment or its rules
// gets the new ones.
void SegmentationProvider::Store(const std::string& segment)
{
    _storage.GetData()->SetSegment(segment);
    _storage.Save();
    OnSegmentChangedEvent.Raise(segment);
}

} // namespace game
