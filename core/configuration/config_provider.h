#pragma once

#include "core/configuration/config.h"
#include "platform/base/events.h"
#include "platform/base/routines.h"
#include "platform/services/remoteconfig.h"

#include <functional>
#include <memory>

namespace game
{

class BreakPauseServiceData;
class CollectorManagerData;
class FirebaseModule;
class HamsterServiceData;
class LevelingData;
class MiniGameServiceData;
class PedestriansSettings;
class PlayerServiceData;
class RentServiceData;
class RidersSettings;
class SegmentationSettingsData;
class SettingsData;
class WantedManagerData;

/// Owns what the game is tuned by: first the values built into the game, once in a run replaced by those of
/// the remote configuration, as far as it has them.
class ConfigProvider
{
public:
    ConfigProvider(Game& game, FirebaseModule& firebaseModule, const SettingsData& settings,
                   const AdvertsServiceData& adverts, const HamsterServiceData& hamster,
                   const BreakPauseServiceData& breakPause, const PlayerServiceData& player,
                   const PedestriansSettings& pedestrians, const RidersSettings& riders,
                   const CollectorManagerData& collector, const LevelingData& leveling,
                   const MiniGameServiceData& miniGames, const SegmentationSettingsData& segmentation,
                   const RentServiceData& rent, const WantedManagerData& wanted);
    ConfigProvider(const ConfigProvider&) = delete;
    ~ConfigProvider();

    /// Ask each time. Who must go on with the same values over an update copies the pointer.
    static const std::shared_ptr<const Config>& config() { return _config; }
    /// The remote configuration is in force, and everybody has heard of it.
    static bool isReady() { return _isReady; }

    /// Ends when the remote configuration is in force, or when the start can wait no longer; it may still
    /// come later.
    Routine LoadConfig();
    /// Asks which discount event comes next, now that the last one is over. All else stays for the run.
    void FetchDiscountOffer(std::function<void()> completion);

    Event<> OnConfigUpdatedEvent;

private:
    /// Hands over the remote values once they are here.
    void Fetch(std::function<void(const RemoteValues&)> completion);
    void FetchComplete(bool completed, std::function<void(const RemoteValues&)> completion);
    void SetConfigFromDict(const RemoteValues& values);

    static std::shared_ptr<const Config> _config;
    static bool _isReady;

    Game& _game;
    FirebaseModule& _firebaseModule;
    const SettingsData& _settings;
};

} // namespace game
