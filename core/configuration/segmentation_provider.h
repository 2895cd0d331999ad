#pragma once

#include "core/configuration/segment_names.h"
#include "core/configuration/segmentation_config.h"

#include <string>

namespace game
{

class AdvertsProvider;
class ConfigProvider;
class ProductItemData;
class RegistrationProvider;
struct SegmentationData;
class SessionTimerProvider;
template <class T>
class Storage;
struct StoreProduct;

/// Sorts the player into one advert segment, which decides on interstitials and the banner: by the rewarded
/// adverts for each minute of play, until the first purchase, which counts for good.
class SegmentationProvider
{
public:
    using StorePurchases = EventView<const ProductItemData*, const StoreProduct*>;

    SegmentationProvider(Game& game, SessionTimerProvider& sessionTimer, ConfigProvider& configProvider,
                         const RegistrationProvider& registrationProvider, Storage<SegmentationData>& storage,
                         AdvertsProvider& advertsProvider, StorePurchases& storePurchases);
    void AddListeners();
    void RemoveListeners();

    bool IsEnabled() const;
    std::string GetCurrentSegment() const;
    /// The advert rules that hold now.
    SegmentRemoteData GetConfigSettings() const { return GetConfigSettings(GetCurrentSegment()); }
    bool CanChangeSegment() const { return GetCurrentSegment() != SegmentNames::IAP; }
    int GetCurrentSession() const;
    int GetPlaytime() const;
    /// For the developers' panel: puts the player into the segment, and time sorts no more.
    void SendSegmentDebug(SegmentNamesType type);

    /// With the name of the new segment, when it is saved.
    Event<std::string> OnSegmentChangedEvent;

private:
    SegmentRemoteData GetConfigSettings(const std::string& segment) const;
    void OnMinute();
    void OnRewarded(bool paid);
    void OnConfigUpdated();
    void PerformSegmentation();
    void SendSegment(const std::string& segment);
    void ClearSegment();
    void Store(const std::string& segment);

    Game& _game;
    SessionTimerProvider& _sessionTimer;
    ConfigProvider& _configProvider;
    const RegistrationProvider& _registrationProvider;
    Storage<SegmentationData>& _storage;
    AdvertsProvider& _advertsProvider;
    StorePurchases& _storePurchases;
    Subscription _minutes;
    Subscriptions _listeners;
};

} // namespace game
