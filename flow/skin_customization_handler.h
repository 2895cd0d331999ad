#pragma once

#include "core/time/time_scale_provider.h"
#include "flow/machines/player_machine.h"
#include "flow/updatable.h"
#include "platform/data/assets.h"

namespace game
{

class AdvertsProvider;
class EventMachine;
class GamePlayHandler;
class GamePlayScenarioHandler;
class InputManager;
class InventoryMachine;
class PaycheckHandler;
class PlayerHandler;
class PlayerProvider;
class SkinCustomizer;
class SkinProvider;
struct SkinCustomizationStartData;

class SkinCustomizationManagerData : public Asset
{
    REFLECTED(SkinCustomizationManagerData)
public:
    Handle<SkinCustomizer> skinCustomizer;
    /// Degrees for each 60 pixels of a swipe. Below 0 the figure follows the finger.
    float rotationSensitivity = 3;
};

/// Lets the player on foot change his clothes.
class SkinCustomizationHandler : public IUpdatable
{
public:
    /// What a visit needs of the game.
    struct Services
    {
        game::PlayerMachine& playerMachine;
        game::InventoryMachine& inventoryMachine;
        game::EventMachine& eventMachine;
        game::PlayerProvider& playerProvider;
        game::SkinProvider& skinProvider;
        game::InputManager& inputManager;
        game::PlayerHandler& playerHandler;
        game::PaycheckHandler& paycheckHandler;
        GamePlayScenarioHandler& scenarioHandler;
        game::AdvertsProvider& advertsProvider;
    };

    SkinCustomizationHandler(GamePlayHandler& root, const SkinCustomizationManagerData& data) : _root(root), _data(data)
    {
    }
    const Life& life() const { return _life; }
    void Init(const Services& services) { _services.emplace(services); }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void UpdateFrame() override;

private:
    void OnStarted(const SkinCustomizationStartData& data);
    void StartCustomization(Vector3 position, Quaternion rotation);
    void OnClosed();
    void FinishCustomization();
    void OnCinematicLeft();
    void End();

    GamePlayHandler& _root;
    const SkinCustomizationManagerData& _data;
    std::optional<Services> _services;
    /// While a visit lasts.
    Handle<SkinCustomizer> _customizer;
    TimePause _pause;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
