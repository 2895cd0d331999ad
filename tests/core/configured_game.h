/*
 * Supplies tests with a simulated game and a configuration that they can build, reload and read. A
 * test changes the settings in `data`, calls Configure to turn them into a ConfigProvider, and may
 * then let remote values arrive over them. Configure has to come before Update or StartLoading,
 * because both work on the provider that it makes.
 */
#pragma once

#include "core/adverts/break_pause_service_data.h"
#include "core/configuration/config_provider.h"
#include "core/configuration/segment_names.h"
#include "core/configuration/segmentation_settings_data.h"
#include "core/settings/settings_data.h"
#include "core/start/firebase_module.h"
#include "core/start/registration_provider.h"
#include "jobs/collector/collector_manager_data.h"
#include "jobs/levels/leveling_data.h"
#include "jobs/levels/mini_game_service_data.h"
#include "platform/game.h"
#include "progression/partner/hamster_service_data.h"
#include "shop/player_service_data.h"
#include "shop/rent/rent_service_data.h"
#include "world/streets/pedestrians_settings.h"
#include "world/streets/riders_settings.h"
#include "world/wanted/wanted_settings.h"

#include <optional>

namespace game
{

/// The settings from which the default configuration is made, as a new asset has them. Tests change them
/// before they make a ConfiguredGame.
struct ConfigurationSettings
{
    // Stores the address of a member of this same object, so a copy of the struct would still
    // refer to the settings of the one it was copied from.
    ConfigurationSettings()
    {
        wanted.settings = &wantedSettings;
        // The order counts, since tests pick segments by index: 0 is IAP, 1 High, 2 Low and 3
        // Regular.
        for (const char* const name : {SegmentNames::IAP, SegmentNames::High, SegmentNames::Low, SegmentNames::Regular})
            segmentation.segments.emplace_back().name = name;
    }

    SettingsData settings;
    AdvertsServiceData adverts;
    HamsterServiceData hamster;
    BreakPauseServiceData breakPause;
    PlayerServiceData player;
    PedestriansSettings pedestrians;
    RidersSettings riders;
    CollectorManagerData collector;
    LevelingData leveling;
    MiniGameServiceData miniGames;
    SegmentationSettingsData segmentation;
    RentServiceData rent;
    WantedSettings wantedSettings;
    WantedManagerData wanted;
};

/// A game whose configuration can be read and updated.
class ConfiguredGame
{
public:
    explicit ConfiguredGame(const GameOptions& options = {}) : game(options) {}
    /// Makes the configuration from the settings as they are now.
    void Configure()
    {
        // Called again, it destroys the former provider and makes a new one, so references to the
        // old one must not be kept.
        config.emplace(game, firebase, data.settings, data.adverts, data.hamster, data.breakPause, data.player,
                       data.pedestrians, data.riders, data.collector, data.leveling, data.miniGames, data.segmentation,
                       data.rent, data.wanted);
    }
    /// The remote configuration arrives.
    void Update(RemoteValues values)
    {
        // The answer has to lie ready before loading starts. The four frames then let the routines
        // run to their end, and as they last zero seconds, the game's clock stays where the test
        // has set it.
        game.remoteConfig().answer = std::move(values);
        StartLoading();
        game.Frames(4, 0);
    }
    RoutineHandle StartLoading()
    {
        // `std::exchange` returns the old value, so Firebase is initialized at the first loading
        // and not again at later ones.
        if (!std::exchange(_started, true))
            firebase.Initialize();
        return host.StartRoutine(config->LoadConfig());
    }

    // The members below are made in this order: `registration`, `firebase` and `host` all need the
    // game to exist.
    Game game;
    ConfigurationSettings data;
    RegistrationProvider registration{game};
    FirebaseModule firebase{game, registration};
    // Empty until Configure is called.
    std::optional<ConfigProvider> config;
    Component& host = game.world().Create("Host").Add<Component>();

private:
    bool _started = false;
};

} // namespace game
