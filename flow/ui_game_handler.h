#pragma once

#include "flow/hud_canvas.h"
#include "flow/machines/player_machine.h"
#include "flow/pausable.h"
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

#include <optional>
#include <vector>

namespace game
{

class DebugPanel;

/// The screens that the root of the gameplay scene brings together with their services; modules keep their own.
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
    /// Removed at once, so that no player ever meets it.
    Handle<DebugPanel> debugPanel;
    Handle<StuntsScreen> stuntsScreen;
    Handle<VehicleScreen> vehicleScreen;
    Handle<DialogueScreen> dialogueScreen;
    Handle<PropertyOverviewScreen> propertyOverviewScreen;
    Handle<ReceiveItemScreen> receiveItemScreen;
    Handle<RespawnScreen> respawnScreen;
};

/// Shows the canvases of the gameplay scene that belong to what the player is doing.
class UIGameHandler
{
public:
    explicit UIGameHandler(const UIGameBindings& bindings) : _bindings(bindings) {}
    /// Every canvas and every screen that can be paused is in the scene by now.
    void Init(Game& game, PlayerMachine& playerMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    bool IsFaded() const { return _bindings.fadeScreen->IsFaded(); }
    EffectsScreen& effectsScreen() const { return *_bindings.effectsScreen; }
    FadeScreen& fadeScreen() const { return *_bindings.fadeScreen; }
    RespawnScreen& respawnScreen() const { return *_bindings.respawnScreen; }

    /// Switches every canvas on or off.
    void EnterState(HudMoment moment);

private:
    void Follow(EventView<>& event, HudMoment moment);
    void FollowPauses(Event<PlayerPauseType>& paused, Event<>& resumed);
    /// As EnterState; during a pause only when that is over.
    void Change(HudMoment moment);
    void OnPause(PlayerPauseType type);
    void OnUnPause();

    UIGameBindings _bindings;
    std::vector<Handle<HudCanvas>> _canvases;
    std::vector<Handle<IPausable>> _pausables;
    PlayerMachine* _playerMachine = nullptr;
    std::optional<HudMoment> _lastMoment;
    /// What comes back after a pause; none without one.
    std::optional<HudMoment> _momentAfterPause;
    Subscriptions _listeners;
};

} // namespace game
