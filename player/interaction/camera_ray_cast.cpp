/*
 * Casts a ray through the middle of the view, keeps the hit for aiming, and works out which
 * actions to offer. UpdateFrame first forgets the old results, then Look stores the hit and hands
 * a near one to Detect; if nothing is near, a second search follows that depends on the view.
 * ShowOffers turns the results into buttons, and the input handlers act on the same stored handles
 * until they are cleared. Init must run before Subscribe and before the frame updates can do
 * anything.
 */
#include "player/interaction/camera_ray_cast.h"

#include "flow/player_handler.h"
#include "flow/scene_objects.h"
#include "flow/third_person_handler.h"
#include "platform/scene/layers.h"
#include "player/controls/ui_manager.h"
#include "shop/rent/rent_provider.h"

namespace game
{

namespace
{

constexpr const char* IgnoreCameraSphereCastTag = "IgnoreCameraSphereCast";

} // namespace

void ActionOffer::Show(bool show)
{
    if (std::exchange(_isShown, show) != show)
        SceneObjects::SetState(_buttons, show);
}

void CameraRayCast::Init(Camera& mainCamera, PlayerMachine& playerMachine, InputManager& inputManager,
                         UIManager& uiManager, RentProvider& rentProvider, const ThirdPersonHandler& thirdPersonHandler,
                         PlayerHandler& playerHandler)
{
    _camera = mainCamera;
    _playerMachine = &playerMachine;
    _inputManager = inputManager;
    _uiManager = uiManager;
    _thirdPersonHandler = &thirdPersonHandler;
    _playerHandler = &playerHandler;
    _rentProvider = &rentProvider;
    _grabber = object().Find<Grabber>();
    // Inverted: the named layers are the ones that the casts pass through.
    _layers = ~game().layers().Mask(_raycastIgnoredLayers);
    _interactOffer.SetButtons({uiManager.interactUI});
    _enterOffer.SetButtons(uiManager.vehicleUIs);
    _throwOffer.SetButtons({uiManager.throwBodyUI});
}

void CameraRayCast::Subscribe()
{
    _inputManager->onInteractInputDown.Add(this, &CameraRayCast::OnInteract);
    _inputManager->onVehicleEnterInputDown.Add(this, &CameraRayCast::OnEnterVehicle);
    _inputManager->onThrowInputDown.Add(this, &CameraRayCast::OnThrow);
}

void CameraRayCast::Unsubscribe()
{
    // Unsubscribe may be called before Init has set the input manager.
    if (!_inputManager)
        return;
    _inputManager->onInteractInputDown.Remove(this, &CameraRayCast::OnInteract);
    _inputManager->onVehicleEnterInputDown.Remove(this, &CameraRayCast::OnEnterVehicle);
    _inputManager->onThrowInputDown.Remove(this, &CameraRayCast::OnThrow);
}

void CameraRayCast::Deactivate()
{
    _enabled = false;
    // UpdateFrame returns early from now on and would not clear these, so a later button press
    // could still act on them.
    Forget();
}

void CameraRayCast::Forget()
{
    _hit = {};
    _damageableDetected = false;
    _interactable = {};
    // _isPromo keeps its old value: it is read only together with a vehicle, and Detect sets it
    // anew before it stores one.
    _vehicle = {};
    _body = {};
    _menuInteractable = {};
}

void CameraRayCast::UpdateFrame()
{
    if (!_enabled || !_camera)
        return;
    _cameraRay = _camera->ViewportRay({0.5f, 0.5f});
    Forget();
    if (!_thirdPersonHandler->IsSeenFromBehind())
    {
        // The second search runs only when the ray meets nothing within reach. A near wall ends
        // the search, even though it offers no action.
        if (!Look(_interactDistanceFirstPerson))
            LookForLowVehicle();
    }
    else
    {
        // From beside the player on, not from the camera behind him.
        _cameraRay.origin += _cameraRay.direction *
                             (_thirdPersonHandler->CameraDistanceToPlayer() + _offsetFromPlayerInThirdPersonState);
        // The shifted origin stays in _cameraRay: with the camera 3 metres away the ray starts 3.6
        // metres along, and its range counts from there, also in GetHitPoint.
        if (!Look(_interactDistanceThirdPerson))
            LookAround();
    }
    ShowOffers();
}

// The hit is kept even when the result is false: something 100 metres off still counts for Hit and
// DamageableDetected. The reach decides only about actions, and is measured from this object, not
// from the start of the ray.
bool CameraRayCast::Look(float actDistance)
{
    _hit = game().physics().Ray(_cameraRay.origin, _cameraRay.direction, _rayRange, _layers);
    _damageableDetected = _hit && _hit.transform->Has<IDamageable>();
    if (!_hit || Distance(object().position(), _hit.point) > actDistance)
        return false;
    _bodyPoint = _hit.point;
    Detect(*_hit.transform);
    return true;
}

void CameraRayCast::LookAround()
{
    const Object& player = *_playerHandler->GetMovingTransform();
    // With a radius of 1.5 the centre starts 1.4 metres behind the player, so the front of the
    // sphere is just 0.1 ahead of him and close things lie in its path. After a cast of 4.31 the
    // front has reached 4.41 metres ahead.
    const Vector3 start = player.position() - player.forward() * (_interactRadiusInThirdPerson - 0.1f);
    const RayHit hit = game().physics().SphereCast(start, _interactRadiusInThirdPerson, player.forward(),
                                                   _interactDistanceThirdPerson, _layers);
    if (!hit || hit.transform->tag() == IgnoreCameraSphereCastTag)
        return;
    _bodyPoint = hit.point;
    Detect(*hit.transform);
}

void CameraRayCast::LookForLowVehicle()
{
    /// Of the direction: who looks further up means something else.
    constexpr float HighestLook = 0.2f;
    /// Degrees between the look and its middle: who turns further away looks past its corner at something else.
    constexpr float WidestAngle = 65;
    const Vector3 ahead = ProjectOnPlane(_cameraRay.direction, Vector3::Up);
    // A look straight down leaves no direction ahead that could be normalized. One straight up is
    // already ruled out by the height.
    if (_cameraRay.direction.y > HighestLook || ahead == Vector3::Zero)
        return;
    const Vector3 waist = _playerHandler->GetMovingTransform()->position();
    // This result stays local: _hit still holds what the middle of the screen points at, so aiming
    // is not affected.
    const RayHit hit = game().physics().Ray(waist, Normalized(ahead), _interactDistanceFirstPerson, _layers);
    const Handle<IEnterableVehicle> vehicle = hit ? hit.transform->Find<IEnterableVehicle>() : nullptr;
    if (vehicle && Angle(ahead, Flat(vehicle->GetVehicleGo().position() - waist)) < WidestAngle)
        Detect(vehicle);
}

void CameraRayCast::Detect(const Handle<IEnterableVehicle>& vehicle)
{
    const Handle<IEnterablePromoVehicle> promo = vehicle->GetVehicleGo().Find<IEnterablePromoVehicle>();
    _isPromo = promo && promo->IsPromo();
    // A promo vehicle is offered even when it cannot be entered, because its button leads to the
    // rent provider.
    if (!_isPromo && !vehicle->CanEnter())
        return;
    _vehicle = vehicle;
    const bool costs = _isPromo && !_rentProvider->IsVehicleRented(vehicle);
    _uiManager->ShowVehiclePrice(costs ? promo->GetPrice() : nullptr);
}

void CameraRayCast::Detect(Object& target)
{
    const Handle<ISimpleInteraction> simple = target.Find<ISimpleInteraction>();
    // The menu is found independently of the other actions and can stand beside any of them. It is
    // withheld for the thing in hand and for a simple interaction that is not on offer just now.
    if (!_grabber->HasGrabbed(target) && (!simple || simple->IsOffered()))
        _menuInteractable = target.Find<IMenuInteractable>();
    // The order sets the priority: an interactable comes before a vehicle, and a vehicle before a
    // loose body. The early returns keep it to one of the three.
    _interactable = target.Find<IInteractable>();
    if (_interactable)
        return;
    // One that is locked or wrecked cannot be grabbed instead.
    if (const Handle<IEnterableVehicle> vehicle = target.Find<IEnterableVehicle>())
        return Detect(vehicle);
    const Handle<Body> body = target.Find<Body>();
    // While something is held no second body is offered, since Grab would ignore it.
    if (body && !_grabber->IsGrabbed() && _grabber->Allow(*body))
        _body = body;
}

void CameraRayCast::ShowOffers()
{
    _interactOffer.Show(_interactable || _body);
    _enterOffer.Show(bool(_vehicle));
    _throwOffer.Show(_grabber->IsGrabbed());
    _uiManager->SetInteractionMenu(_menuInteractable);
}

void CameraRayCast::OnInteract()
{
    if (_body)
        _grabber->Grab(*_body, _bodyPoint);
    else if (_interactable)
        _interactable->Interact();
}

void CameraRayCast::OnEnterVehicle()
{
    // A promo vehicle goes to the rent provider even if it is rented already; the player machine
    // is asked directly only for the others.
    if (_vehicle && _isPromo)
        _rentProvider->TryRentVehicle(_vehicle);
    else if (_vehicle)
        _playerMachine->TryEnterVehicle(_vehicle);
}

void CameraRayCast::OnThrow() { _grabber->Throw(); }

REFLECT(CameraRayCast, Component)
{
    type.Field("interactDistanceFirstPerson", &CameraRayCast::_interactDistanceFirstPerson);
    type.Field("interactDistanceThirdPerson", &CameraRayCast::_interactDistanceThirdPerson);
    type.Field("interactRadiusInThirdPerson", &CameraRayCast::_interactRadiusInThirdPerson);
    type.Field("offsetFromPlayerInThirdPersonState", &CameraRayCast::_offsetFromPlayerInThirdPersonState);
    type.Field("rayRange", &CameraRayCast::_rayRange);
    type.Field("raycastIgnoredLayers", &CameraRayCast::_raycastIgnoredLayers);
}

} // namespace game
