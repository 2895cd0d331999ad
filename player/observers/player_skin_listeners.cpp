/*
 * Two listeners that change the player's looks: one attaches a skin when its purchase is
 * announced, the other hides what he wears on his head in the indoor view of a vehicle. The second
 * gets its cue from the vehicle camera and shows everything again once he walks or the exploration
 * state ends. Both need Init before AddListeners.
 */
#include "player/observers/player_skin_listeners.h"

#include "flow/event_machine.h"
#include "flow/machines/player_machine.h"
#include "platform/picture/render.h"
#include "player/figures/player_skin.h"
#include "shop/skins/skin_provider.h"
#include "vehicles/camera/vehicle_camera.h"

namespace game
{

// ---- Purchases

void PlayerSkinPurchaseListener::Init(EventMachine& eventMachine, SkinProvider& skinProvider, PlayerSkin& playerSkin)
{
    _eventMachine = &eventMachine;
    _skinProvider = &skinProvider;
    _playerSkin = &playerSkin;
}

void PlayerSkinPurchaseListener::AddListeners()
{
    _listeners.Add(_eventMachine->OnSkinPurchased, this, &PlayerSkinPurchaseListener::OnPurchased);
}

void PlayerSkinPurchaseListener::OnPurchased(ISkinData* skin)
{
    // The configuration is fetched at the purchase rather than kept from Init, so the skin goes to
    // the one in use now.
    _skinProvider->Attach(*_playerSkin->configuration(), skin->ID());
}

// ---- Views

void PlayerSkinVehicleListener::Init(PlayerSkin& playerSkin, PlayerMachine& playerMachine, VehicleCamera* vehicleCamera)
{
    _playerSkin = &playerSkin;
    _playerMachine = &playerMachine;
    _vehicleCamera = vehicleCamera;
}

void PlayerSkinVehicleListener::AddListeners()
{
    // Without a vehicle camera there is no indoor view, so nothing gets hidden and nothing needs
    // to be shown again.
    if (!_vehicleCamera)
        return;
    ExplorationState& exploration = _playerMachine->explorationState();
    _listeners.Add(_vehicleCamera->OnCameraSwitchEvent, this, &PlayerSkinVehicleListener::OnViewChanged);
    _listeners.Add(exploration.OnWalkingEvent, this, &PlayerSkinVehicleListener::OnOutside);
    // Else who dies at the wheel would lie bald in bed.
    _listeners.Add(exploration.OnExitStateEvent, this, &PlayerSkinVehicleListener::OnOutside);
}

void PlayerSkinVehicleListener::OnViewChanged(int view) { Show(view != VehicleCamera::IndoorCameraIndex); }

void PlayerSkinVehicleListener::Show(bool visible)
{
    for (const SkinType type : {SkinType::Hair, SkinType::Hat, SkinType::Mask, SkinType::Glasses})
    {
        const Handle<SkinRig> rig = _playerSkin->configuration()->GetRig(type);
        // A kind without a rig is passed over, and the others still get their turn.
        if (!rig)
            continue;
        // Inactive parts are included, else one switched on later would still have the mode of the
        // earlier view.
        for (const Handle<MeshRenderer>& renderer : rig->object().FindAllDown<MeshRenderer>(Inactive::Included))
        {
            // Only leaves the shadow and hides the mesh itself; Off draws the mesh without a
            // shadow.
            renderer->shadows = visible ? ShadowMode::Off : ShadowMode::Only;
            renderer->Refresh();
        }
    }
}

} // namespace game
