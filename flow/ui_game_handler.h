#pragma once

#include "flow/machines/player_machine.h"
#include "ui/overlays/cash_effects_screen.h"
#include "ui/overlays/effects_screen.h"
#include "ui/overlays/fade_screen.h"
#include "ui/phone/phone_screen.h"
#include "ui/screens/confinement_screen.h"
#include "ui/screens/dialogue_screen.h"
#include "ui/screens/game_play_screen.h"
#include "ui/screens/property_overview_screen.h"
#include "ui/screens/receive_item_screen.h"
#include "ui/screens/respawn_screen.h"
#include "ui/screens/stunts_screen.h"
#include "ui/screens/vehicle_screen.h"
#include "ui/screens/wanted_screen.h"

namespace game
{

/// Canvases that are seen together.
struct CanvasesState
{
    REFLECTED(CanvasesState)
    std::vector<Handle<Object>> group;
};

/// The screens of the gameplay scene, and which of them are seen when.
struct UIGameBindings
{
    REFLECTED(UIGameBindings)
    Handle<EffectsScreen> effectsScreen;
    Handle<CashEffectsScreen> cashEffectsScreen;
    Handle<FadeScreen> fadeScreen;
    Handle<PrisonScreen> prisonScreen;
    Handle<HospitalScreen> hospitalScreen;
    Handle<WantedScreen> wantedScreen;
    Handle<GamePlayScreen> gamePlayScreen;
    Handle<PhoneScreen> phoneScreen;
    Handle<StuntsScreen> stuntsScreen;
    Handle<VehicleScreen> vehicleScreen;
    Handle<DialogueScreen> dialogueScreen;
    Handle<PropertyOverviewScreen> propertyOverviewScreen;
    Handle<ReceiveItemScreen> receiveItemScreen;
    Handle<RespawnScreen> respawnScreen;

    /// Every canvas that goes on and off with the groups.
    CanvasesState all;
    CanvasesState walking;
    CanvasesState driving;
    CanvasesState selfie;
    CanvasesState beforePrison;
    CanvasesState inPrison;
    CanvasesState outPrison;
    CanvasesState beforeHospital;
    CanvasesState inHospital;
    CanvasesState outHospital;
    CanvasesState presentProperty;
    CanvasesState overviewProperty;
    CanvasesState dialogue;
    CanvasesState cinematic;
    // In place of `cinematic` for some.
    Map<Cinematic, CanvasesState> cinematicExtended;
    Map<PlayerPauseType, CanvasesState> pauseCanvasesState;
};

/// A screen that stands still while the player is paused.
class IPausable
{
public:
    virtual ~IPausable() = default;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
};

/// Brings the screens of the gameplay scene together with those whose doings they show, and shows those that belong to
/// what the player is doing.
class UIGameHandler
{
public:
    explicit UIGameHandler(const UIGameBindings& bindings) : _bindings(bindings) {}
    void Init(GameMachine& gameMachine, PlayerMachine& playerMachine, InventoryMachine& inventoryMachine,
              SaveMachine& saveMachine, EventMachine& eventMachine, PlayerHandler& playerHandler,
              PlayerImmortalFeature& immortalFeature, PlayerMapLimiter& playerMapLimiter,
              PaycheckHandler& paycheckHandler, DialogueController& dialogueController,
              MissionsHandler& missionsHandler, TimeScaleProvider& timeScale, AdvertsProvider& adverts,
              PlayerVehicleStuntsObserver& stuntsObserver, VehicleMusicPlayer& musicPlayer,
              PlayerVehicleObserver& vehicleObserver, RentProvider& rentProvider, MiniMapModule& miniMapModule,
              UniteShopProvider& shop);
    void AddListeners();
    void RemoveListeners();
    void Starting();

    bool IsFaded() const { return _bindings.fadeScreen->IsFaded(); }
    EffectsScreen& effectsScreen() const { return *_bindings.effectsScreen; }
    FadeScreen& fadeScreen() const { return *_bindings.fadeScreen; }
    RespawnScreen& respawnScreen() const { return *_bindings.respawnScreen; }

    /// Shows this group and hides all others.
    void EnterState(const CanvasesState& state);

private:
    void Follow(EventView<>& event, const CanvasesState& state);
    void FollowPauses(Event<PlayerPauseType>& paused, Event<>& resumed);
    /// As EnterState; during a pause only when that is over.
    void Change(const CanvasesState& state);
    void OnCinematic(Cinematic cinematic);
    void OnPause(PlayerPauseType type);
    void OnUnPause();

    UIGameBindings _bindings;
    std::vector<IPausable*> _pausables;
    PlayerMachine* _playerMachine = nullptr;
    const CanvasesState* _lastState = nullptr;
    /// What comes back after a pause; none without one.
    const CanvasesState* _stateAfterPause = nullptr;
    Subscriptions _listeners;
};

} // namespace game
