#include "flow/game_play_listeners.h"

#include <algorithm>
#include <stdexcept>

namespace game
{

std::span<const std::string_view> GamePlayListeners::Order()
{
    static constexpr std::string_view Places[] = {
        "MiniGameMachine",
        "DialogueController",
        "PlayerMachine",
        "PlayerInputObserver",
        "StartupNotificationsHandler",
        "EffectsHandler",
        "GamePlayScenarioHandler",
        "PlayerHandler",
        "MiniMapModule",
        "StandingTime",
        "UIGameHandler",
        Screens,
        "VictimsHandler",
        "WantedHandler",
        "UIManager",
        "SFXManager",
        "PlayerWalkingCamera",
        "ThirdPersonHandler",
        "PaycheckHandler",
        "VictimBonusHandler",
        "AmbienceHandler",
        "TaxiPassengersHandler",
        "PrisonersHandler",
        "KitchenHandler",
        "CollectorHandler",
        "AmbulancePatientsHandler",
        "DynamicWorldUIHandler",
        "PlayerVehicleStuntsObserver",
        "PlayerKillsObserver",
        "PlayerLifetimeObserver",
        "PlayerWeaponObserver",
        "PlayerFinderModule",
        "AiObjectPoolController",
        "PlayerImmortalFeature",
        "PlayerMapLimiter",
        "PlayerLocationObserver",
        "PlayerVehicleSeatControl",
        "MemesHintController",
        "VehicleMusicPlayer",
        "PlayerVehicleObserver",
        "CullingHandler",
        "MissionsHandler",
        "CityScannerScenario",
        "IntroStoryScenario",
        "OutroStoryScenario",
        "SkinCustomizationHandler",
        "SmartphoneModule",
        "PerformanceHandler",
        "WorldModule",
        "GiftsController",
        "CountersHandler",
        "OfferImpressionProvider",
        "RentSpawnProvider",
        "HamsterActionsController",
        "StaticSpawners",
        "AchievementsTracker",
        "UniteShopHandler",
        "BpHandler",
        "MiniGameHandler",
        "AnalyticsHandler",
        "GarageLoader",
        "SpawnLoader",
        "PlayerLoader",
        "AdvertsGameplayController",
    };
    return Places;
}

bool GamePlayListeners::IsTaken(std::string_view place) const
{
    return std::ranges::any_of(_listeners,
                               [place](const Listener& listener) { return Order()[listener.turn] == place; });
}

void GamePlayListeners::Take(std::string_view place, std::function<void(bool on)> listen)
{
    const auto found = std::ranges::find(Order(), place);
    if (found == Order().end())
        throw std::logic_error(std::string(place) + " has no place in GamePlayListeners::Order()");
    if (place != Screens && IsTaken(place))
        throw std::logic_error(std::string(place) + " listens already");
    _listeners.push_back({std::size_t(found - Order().begin()), std::move(listen)});
}

void GamePlayListeners::AddListeners()
{
    std::ranges::stable_sort(_listeners, {}, &Listener::turn);
    _areListening = true;
    for (const Listener& listener : _listeners)
        listener.listen(true);
}

void GamePlayListeners::RemoveListeners()
{
    if (!std::exchange(_areListening, false))
        return;
    for (const Listener& listener : _listeners)
        listener.listen(false);
}

} // namespace game
