#pragma once

#include "platform/picture/camera.h"
#include "player/interaction/grabber.h"
#include "player/interaction/interactable.h"
#include "vehicles/vehicle.h"
#include "world/interactions/interaction_contracts.h"

#include <string>
#include <vector>

namespace game
{

class InputManager;
class RentProvider;
class ThirdPersonHandler;
class UIManager;

/// Objects of the screen that offer an action while it is possible.
class ActionOffer
{
public:
    void SetButtons(std::vector<Handle<Object>> buttons) { _buttons = std::move(buttons); }
    /// Switches only what changes.
    void Show(bool show);

private:
    std::vector<Handle<Object>> _buttons;
    /// Taken as shown, so that the first frame hides them.
    bool _isShown = true;
};

/// Looks along the middle of the screen once a frame: at what guns aim, and what the player can do with what is near.
class CameraRayCast : public Component
{
    REFLECTED(CameraRayCast)
public:
    void Init(Camera& mainCamera, PlayerMachine& playerMachine, InputManager& inputManager, UIManager& uiManager,
              RentProvider& rentProvider, const ThirdPersonHandler& thirdPersonHandler, PlayerHandler& playerHandler);
    void Subscribe();
    void Unsubscribe();
    void Activate() { _enabled = true; }
    void Deactivate();
    void WhenDisabled() override { Forget(); }
    void UpdateFrame();

    /// Holds until the end of the frame.
    const RayHit& Hit() const { return _hit; }
    bool HasHit() const { return bool(_hit); }
    /// What the player looks at, or where the ray ends.
    Vector3 GetHitPoint() const { return _hit ? _hit.point : _cameraRay.origin + _cameraRay.direction * _rayRange; }
    /// What is aimed at says that it can be damaged.
    bool DamageableDetected() const { return _damageableDetected; }
    const Camera::Line& CameraRay() const { return _cameraRay; }
    float rayRange() const { return _rayRange; }
    Grabber& grabber() const { return *_grabber; }

private:
    /// What was seen is gone, or the player has turned away from it.
    void Forget();
    /// True when it was near enough to act on.
    bool Look(float actDistance);
    void LookAround();
    /// The look ahead passes over the roofs of low vehicles.
    void LookForLowVehicle();
    void Detect(Object& object);
    void Detect(const Handle<IEnterableVehicle>& vehicle);
    void ShowOffers();
    void OnInteract();
    void OnEnterVehicle();
    void OnThrow();

    // Metres.
    float _interactDistanceFirstPerson = 3.31f;
    float _interactDistanceThirdPerson = 4.31f;
    float _interactRadiusInThirdPerson = 1.5f;
    float _offsetFromPlayerInThirdPersonState = 0.6f;
    float _rayRange = 150;
    std::vector<std::string> _raycastIgnoredLayers;

    Handle<Camera> _camera;
    PlayerMachine* _playerMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    RentProvider* _rentProvider = nullptr;
    const ThirdPersonHandler* _thirdPersonHandler = nullptr;
    Handle<InputManager> _inputManager;
    Handle<UIManager> _uiManager;
    Handle<Grabber> _grabber;
    int _layers = 0;
    bool _enabled = true;

    Camera::Line _cameraRay;
    RayHit _hit;
    bool _damageableDetected = false;
    ActionOffer _interactOffer;
    ActionOffer _enterOffer;
    ActionOffer _throwOffer;
    // What he can interact with, get into or grab, at most one of them. Buttons act a frame later: it may be gone then.
    Handle<IInteractable> _interactable;
    Handle<IEnterableVehicle> _vehicle;
    /// It is offered for rent.
    bool _isPromo = false;
    Handle<Body> _body;
    Vector3 _bodyPoint;
    Handle<IMenuInteractable> _menuInteractable;
};

} // namespace game
