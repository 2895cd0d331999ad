/*
 * Ties the player's body, camera, health, figure and vehicle to the state machines of the game.
 * Init must come before AddListeners, for it finds the parts and builds the observers to which
 * that subscribes; afterwards nearly all work arrives as events. Requests to enter or leave change
 * _currentVehicle and the player machine, and its walking and driving events then switch elements,
 * figure, camera and AI target. _playerTransform stays the player's own object, while
 * _movingTransform and _bodyTransform change with what carries and shows him. Arrest and death go
 * from the game machine to the player machine, and PutBack returns him to the city.
 */
#include "flow/player_handler.h"

#include "core/saving/player_loader.h"
#include "flow/damage/damage_handler.h"
#include "flow/damage/effects_handler.h"
#include "flow/damage/explosion_observer.h"
#include "flow/machines/game_machine.h"
#include "flow/scene_objects.h"
#include "platform/effects/effects.h"
#include "platform/game.h"
#include "platform/people/npc.h"
#include "platform/picture/camera.h"
#include "platform/picture/render.h"
#include "platform/scene/layers.h"
#include "player/controls/input_manager.h"
#include "player/controls/joysticks.h"
#include "player/controls/player_vehicle_seat_control.h"
#include "player/figures/player_skin.h"
#include "player/figures/player_third_person_animator.h"
#include "player/figures/player_third_person_controller.h"
#include "player/health/health_manager.h"
#include "player/health/player_damage.h"
#include "player/health/player_immortal_feature.h"
#include "player/health/player_map_limiter.h"
#include "player/movement/collisions.h"
#include "player/movement/player_controller.h"
#include "player/movement/sliding.h"
#include "player/view/third_person_camera.h"
#include "player/weapons/item_manager.h"
#include "player/weapons/player_attacker_provider.h"
#include "player/weapons/weapon_stats.h"
#include "shop/player_provider.h"

#include <algorithm>

namespace game
{
namespace
{

/// Metres in which the ground is sought below somebody who dies in the air.
constexpr float HighestFall = 200;

} // namespace

// While IsOwner is set the time plays no part in PlayerHandler::IsOwner, so it can be reset.
void TemporaryOwningInfo::Own()
{
    IsOwner = true;
    UnOwnTime = 0;
}

// Starts the grace period: the record stays, and PlayerHandler::IsOwner measures from this time.
void TemporaryOwningInfo::UnOwn(float time)
{
    UnOwnTime = time;
    IsOwner = false;
}

// The default skin and the AI target must be set in the data and bindings, as both are
// dereferenced here. The AI target's object is kept for good; what it stands for is changed by
// UpdatePlayerAITarget.
PlayerHandler::PlayerHandler(Game& game, const PlayerBindings& bindings, const PlayerManagerData& data, bool isMobile)
    : _game(game), _bindings(bindings), _data(data), _isMobile(isMobile),
      _skin(std::make_unique<PlayerSkin>(*data.defaultSkin)),
      _attackerProvider(std::make_unique<PlayerAttackerProvider>(*this)),
      _aiTransform(bindings.playerAITarget->object())
{
}

// Deleting through std::unique_ptr needs the complete types of the skin and the attacker provider,
// which are included here.
PlayerHandler::~PlayerHandler() = default;

// The order matters: the objects found on the player are handed to the observers and listeners
// built further down, and the AI target can be set only when _movingTransform is known.
void PlayerHandler::Init(GameMachine& gameMachine, PlayerMachine& playerMachine, EventMachine& eventMachine,
                         PlayerLoader& playerLoader, std::vector<Handle<PlayerRespawnPoint>> respawnPoints,
                         PlayerMapLimiter& mapLimiter, PlayerVehicleSeatControl& seatControl,
                         DamageHandler& damageHandler, DovrenJoystickProxy& joystick, EffectsHandler& effectsHandler,
                         PlayerProvider& playerProvider, SkinProvider& skinProvider,
                         const Handle<ItemManager>& itemManager)
{
    Object& player = _bindings.playerController->object();
    _playerLoader = &playerLoader;
    _playerProvider = &playerProvider;
    _mapLimiter = &mapLimiter;
    _seatControl = &seatControl;
    _itemManager = itemManager;
    _damageHandler = &damageHandler;
    _effectsHandler = &effectsHandler;
    _playerTransform = player;
    _bindings.playerAITarget->SetPlayerDamage(player.Find<IDamage>());
    // He begins on foot, where body, moving object and player are one and the same.
    _bodyTransform = _movingTransform = _playerTransform;
    // This already raises OnCameraChangedEvent, so whoever subscribed before Init hears of the
    // first camera too.
    ChangeCamera(_bindings.camera);
    _healthManager = player.Find<HealthManager>();
    _collisions = player.Find<Collisions>();
    _gameMachine = &gameMachine;
    _playerMachine = &playerMachine;
    _respawnPoints = std::move(respawnPoints);
    joystick.SetEnabled(_isMobile);
    // The input manager is dereferenced, so the elements of the platform in use must hold one.
    _bindings.playerController->Init(*GetPlayerInputManager());
    // Built only here because it takes the health manager that was found above.
    _underWaterDamage.emplace(_game, *this, _healthManager, mapLimiter, _data);
    _skin->Init(_game.world(), playerLoader, playerProvider, skinProvider,
                _bindings.playerThirdPersonController->thirdPersonConfiguration);
    _bindings.playerThirdPersonAnimator->Init(GetPlayerInputManager(), _bindings.playerController);
    _vehicleAudioObserver.emplace(_data, playerMachine);
    _vehicleAudioObserver->Init(*this, _bindings.vehicleCamera);
    _vehicleQualityObserver.emplace(playerMachine);
    _vehicleQualityObserver->Init(*this);
    _healthPurchaseListener.Init(*this, eventMachine);
    _skinPurchaseListener.Init(eventMachine, skinProvider, *_skin);
    _skinVehicleListener.Init(*_skin, playerMachine, _bindings.vehicleCamera.get());
    UpdatePlayerAITarget(_movingTransform);
}

// Needs a finished Init: the pointers and observers are used without a check. Each helper that
// keeps its own listeners is switched on here and must be switched off in RemoveListeners.
void PlayerHandler::AddListeners()
{
    _listeners.Add(_healthManager->OnDeath, this, &PlayerHandler::OnDeath);
    _listeners.Add(_healthManager->OnHeal, &People::Of(_game), &People::ClearIgnoredTargets);
    _listeners.Add(_playerLoader->OnSerializeEvent, this, &PlayerHandler::OnSerialize);
    _listeners.Add(_playerLoader->OnDeserializeEvent, this, &PlayerHandler::OnDeserialize);
    // The vehicle controller is optional. Its exit asks the player machine and does not call
    // ExitVehicle itself; OnWalking lets go of a vehicle that is still held.
    if (_bindings.vehicleController)
        _listeners.Add(_bindings.vehicleController->ExitVehicle().Subscribe(
            [this] { _playerMachine->TryLeaveVehicle(VehicleExitReason::PlayerInput); }));
    ExplorationState& exploration = _playerMachine->explorationState();
    _listeners.Add(exploration.OnPauseEvent, this, &PlayerHandler::OnPause);
    _listeners.Add(exploration.OnUnPauseEvent, this, &PlayerHandler::OnUnPause);
    _listeners.Add(exploration.OnWalkingEvent, this, &PlayerHandler::OnWalking);
    _listeners.Add(exploration.OnDrivingEvent, this, &PlayerHandler::OnDriving);
    _listeners.Add(_seatControl->OnExitEvent, this, &PlayerHandler::OnExitRequest);
    _listeners.Add(_seatControl->OnEnterEvent, this, &PlayerHandler::OnEnterRequest);
    _listeners.Add(_playerMachine->prisonState().OnExitStateEvent, this, &PlayerHandler::OnPrisonLeft);
    _listeners.Add(_playerMachine->hospitalState().OnExitStateEvent, this, &PlayerHandler::OnHospitalLeft);
    // What the law does with the player.
    _listeners.Add(_gameMachine->arrestedState().OnEnterStateEvent, this, &PlayerHandler::OnGameArrested);
    _listeners.Add(_gameMachine->killedState().OnEnterStateEvent, this, &PlayerHandler::OnGameKilled);
    _listeners.Add(_gameMachine->killedState().OnExitStateEvent, this, &PlayerHandler::OnGameHealed);
    _listeners.Add(_gameMachine->arrestedState().OnExitStateEvent, this, &PlayerHandler::OnGameReleased);
    _vehicleAudioObserver->AddListeners();
    _vehicleQualityObserver->AddListeners();
    _underWaterDamage->AddListeners();
    _listeners.Add(_damageHandler->OnExplosionEvent, this, &PlayerHandler::OnExplosion);
    _skin->AddListeners();
    _healthPurchaseListener.AddListeners();
    _skinPurchaseListener.AddListeners();
    _skinVehicleListener.AddListeners();
}

void PlayerHandler::RemoveListeners()
{
    _listeners.Clear();
    _vehicleAudioObserver->RemoveListeners();
    _vehicleQualityObserver->RemoveListeners();
    _underWaterDamage->RemoveListeners();
    _skin->RemoveListeners();
    _healthPurchaseListener.RemoveListeners();
    _skinPurchaseListener.RemoveListeners();
    _skinVehicleListener.RemoveListeners();
    // This subscription is kept apart from _listeners and captures this, so it has to be dropped
    // separately.
    _vehicleExplosion = {};
}

// Only the game machine is told here. The player machine follows in OnGameKilled, once the killed
// state is entered.
void PlayerHandler::OnDeath()
{
    _gameMachine->Kill();
    OnPlayerDeadEvent.Raise();
}

void PlayerHandler::OnSerialize()
{
    // Who leaves the game as a dead man has no hospital to heal him.
    _playerProvider->SetHealth(GetHealth() > 0 ? GetHealth() : _healthManager->maxHealth);
}

// At least 1, so that a stored 0 does not bring him back dead.
void PlayerHandler::OnDeserialize() { _healthManager->SetHealth(std::max(_playerProvider->GetHealth(), 1)); }

// The game machine leads and the player machine follows: entering its arrested or killed state,
// and leaving it again, is passed on by these four.
void PlayerHandler::OnGameArrested() { _playerMachine->Arrest(); }
void PlayerHandler::OnGameKilled() { _playerMachine->Kill(); }
void PlayerHandler::OnGameHealed() { _playerMachine->Heal(); }
void PlayerHandler::OnGameReleased() { _playerMachine->Release(); }

// ---- What he does and where he is

PlayerMode PlayerHandler::GetPlayerMode() const
{
    // Whatever is not walking counts as Driver here, whereas IsDriver asks for driving itself.
    return _playerMachine->explorationState().isWalking() ? PlayerMode::Walker : PlayerMode::Driver;
}

bool PlayerHandler::IsDriver() const { return _playerMachine->explorationState().isDriving(); }
bool PlayerHandler::IsExplorer() const { return _playerMachine->explorationState().isActive(); }
float PlayerHandler::GetWalkingDuration() const { return _playerMachine->explorationState().GetWalkingDuration(); }

Handle<Object> PlayerHandler::GetCameraTransform() const
{
    return _currentCamera ? Handle<Object>(_currentCamera->object()) : Handle<Object>();
}

// This is the place of the camera, not of the body; without a camera it is the origin. For the
// body use GetFeetPosition or GetGroundPosition.
Vector3 PlayerHandler::GetPosition() const
{
    return _currentCamera ? _currentCamera->object().position() : Vector3::Zero;
}

Vector3 PlayerHandler::GetDirection() const
{
    return _currentCamera ? _currentCamera->object().forward() : Vector3::Forward;
}

// The point of the last contact that Collisions recorded, which may be out of date while he is in
// the air.
Vector3 PlayerHandler::GetGroundPosition() const { return _collisions->groundHit.point; }

Vector3 PlayerHandler::GetFeetPosition() const
{
    // The object's position is taken as the middle of the character: with a height of 1.8 the feet
    // are 0.9 below it.
    return _playerTransform->position() - Vector3::Up * (_bindings.playerController->characterController->height() / 2);
}

// 0 also stands for a health manager that is not there, for instance before Init.
int PlayerHandler::GetHealth() const { return _healthManager ? _healthManager->health() : 0; }

const IAttackerProvider& PlayerHandler::GetAttackerProvider() const { return *_attackerProvider; }

// Null when there is no item manager, no weapon status or no weapon in it, so callers must check.
const WeaponObject* PlayerHandler::GetCurrentWeapon() const
{
    const Handle<IWeaponStatus> status = _itemManager ? _itemManager->GetWeaponStatus() : nullptr;
    return status ? status->GetWeapon() : nullptr;
}

const Handle<Object>& PlayerHandler::GetLeftArm() const { return _skin->fpsLeftArm(); }
const Handle<Object>& PlayerHandler::GetRightArm() const { return _skin->fpsRightArm(); }

// Looks only through the elements of the platform in use and takes the first input manager found.
// Empty entries are passed over, and an empty handle is returned if there is none.
Handle<InputManager> PlayerHandler::GetPlayerInputManager() const
{
    for (const Handle<Object>& element : _isMobile ? _bindings.mobileElements : _bindings.pcElements)
    {
        if (const Handle<InputManager> input = element ? element->Find<InputManager>() : nullptr)
            return input;
    }
    return {};
}

// ---- The actor

const Handle<Animator>& PlayerHandler::GetActorAnimator() const { return _skin->thirdPersonAnimator(); }

void PlayerHandler::MoveActor(Vector3 position, Quaternion rotation)
{
    _skin->thirdPersonObject()->SetPose(position, rotation);
}

void PlayerHandler::RigActor(const Handle<RigUniversal>& rig)
{
    _skin->thirdPersonObject()->SetActive(true);
    _skin->thirdPersonRig()->SetRig(rig);
}

void PlayerHandler::UnRigActor()
{
    _skin->thirdPersonRig()->UnsetRig();
    _skin->thirdPersonObject()->SetActive(false);
}

// UnRigActor also hides the figure. Asking for the rig first leaves a figure alone that is shown
// without a seat.
void PlayerHandler::TryUnRigActor()
{
    if (_skin->thirdPersonRig()->activeAndEnabled())
        UnRigActor();
}

void PlayerHandler::SyncActorWithBody()
{
    // The last look at the ground found none for who died in the air.
    const RayHit ground = _game.physics().Ray(_playerTransform->position(), -Vector3::Up, HighestFall,
                                              _game.layers().Mask(_collisions->groundLayer));
    MoveActor(ground ? ground.point : GetFeetPosition(), _bodyTransform->rotation());
}

void PlayerHandler::SetActorScenarioPosition(const Object& point, ActorScenarioType type)
{
    // No teleport on the way out, because the figure gets its place from the point below.
    ExitVehicle(type == ActorScenarioType::Arrested ? VehicleExitReason::Arrested : VehicleExitReason::Killed, false);
    UnRigActor();
    // UnRigActor has just hidden the figure, so it must be shown again. Only the figure moves to
    // the point; the player's own object is not moved here, though the event reports the point.
    _skin->thirdPersonObject()->SetActive(true);
    MoveActor(point.position(), point.rotation());
    OnPlayerTeleportedEvent.Raise(point.position());
}

void PlayerHandler::SetActorCutSceneMode()
{
    // The figure has its own switch, as SetCutSceneMode deals only with the player's elements and
    // the signs.
    _skin->thirdPersonObject()->SetActive(true);
    SetCutSceneMode();
}

void PlayerHandler::UnsetActorCutSceneMode()
{
    _skin->thirdPersonObject()->SetActive(false);
    UnsetCutSceneMode();
}

// ---- Whether something is his

bool PlayerHandler::IsPlayer(const Handle<Object>& transform) const { return transform == _playerTransform; }
bool PlayerHandler::IsPlayerVehicle(const Handle<Object>& transform) const { return transform == _vehicleTransform; }
bool PlayerHandler::IsPlayerAITarget(const Handle<Object>& transform) const { return transform == _aiTransform; }

// The pointer leads into _owningItems and ends with its record, so it must not be kept beyond the
// next OwnItem.
TemporaryOwningInfo* PlayerHandler::FindOwned(const Handle<Object>& item)
{
    const auto found = std::ranges::find(_owningItems, item, &TemporaryOwningInfo::Item);
    return found == _owningItems.end() ? nullptr : &*found;
}

bool PlayerHandler::IsOwner(const Handle<Object>& transform) const
{
    const auto record = std::ranges::find(_owningItems, transform, &TemporaryOwningInfo::Item);
    // Something given up still counts as his for a while: with an unOwningExpireTime of 10, an
    // item released at 50 is his until just before 60.
    return record != _owningItems.end() &&
           (record->IsOwner || _game.clock().time() < record->UnOwnTime + _data.unOwningExpireTime);
}

// The tests widen step by step: he and his vehicle here, with the AI target in IsPlayerDamageable,
// and with what he owns in IsRelatesToPlayer.
bool PlayerHandler::IsRelatesToMovingPlayer(const Handle<Object>& transform) const
{
    return IsPlayer(transform) || IsPlayerVehicle(transform);
}

bool PlayerHandler::IsPlayerDamageable(const Handle<Object>& transform) const
{
    return IsRelatesToMovingPlayer(transform) || IsPlayerAITarget(transform);
}

bool PlayerHandler::IsRelatesToPlayer(const Handle<Object>& transform) const
{
    return IsPlayerDamageable(transform) || IsOwner(transform);
}

void PlayerHandler::OwnItem(const Handle<Object>& item)
{
    // A known item gets no second record, so FindOwned stays unambiguous. It also keeps its old
    // place in the queue and is not made younger by being owned again.
    if (TemporaryOwningInfo* const record = FindOwned(item))
    {
        record->Own();
        OnOwnItemEvent.Raise(*record);
        return;
    }
    _owningItems.push_back({item});
    OnOwnItemEvent.Raise(_owningItems.back());
    // The oldest record goes first, even if it is still owned: with a limit of 3, the fourth item
    // pushes out the first, without an OnUnOwnItemEvent.
    if (int(_owningItems.size()) > _data.maxTmpOwningItems)
        _owningItems.pop_front();
}

void PlayerHandler::UnOwnItem(const Handle<Object>& item)
{
    // The record is not removed, since the grace period is read from it. An item that was never
    // owned, or has been pushed out, is ignored without an event.
    if (TemporaryOwningInfo* const record = FindOwned(item))
    {
        record->UnOwn(_game.clock().time());
        OnUnOwnItemEvent.Raise(*record);
    }
}

// ---- Health, pause and camera

void PlayerHandler::ChangeCamera(const Handle<Camera>& camera)
{
    _currentCamera = camera;
    OnCameraChangedEvent.Raise(camera);
}

void PlayerHandler::SetImmortal(bool immortal)
{
    if (_healthManager)
        _healthManager->SetImmortal(immortal);
}

void PlayerHandler::Heal(int amount, Vector3 position, EffectName effect)
{
    // The effect below is played even when there is no health manager to heal.
    if (_healthManager)
        _healthManager->Heal(amount);
    _effectsHandler->PlayEffect(effect, position, {0, 0, 0, 0});
}

void PlayerHandler::OnExplosion(const ExplosionEvent& explosion)
{
    // The shaking fades evenly with the distance from the camera. A radius of 10 and a multiplier
    // of 2 give a reach of 20, so at 5 metres three quarters of the intensity are left. A reach of
    // 0 never passes the comparison, which also keeps the division from meeting it.
    const float reach = explosion.Radius * _data.cameraExplosionRadiusMultiplier;
    const float distance = Distance(GetPosition(), explosion.Position);
    if (_currentCamera && _currentCamera->object().active() && distance < reach)
        _game.rendering().effects().Shake(_data.cameraExplosionShakeIntensity * (1 - distance / reach),
                                          _data.cameraExplosionShakeDuration);
}

// Does nothing without a current vehicle or when that has no damage system. It reaches only
// _currentVehicle, so it must be called before that is emptied.
void PlayerHandler::SetVehicleImmortal(bool immortal)
{
    if (const Handle<IDamage> damage = _currentVehicle ? _currentVehicle->GetDamageSystem() : nullptr)
        damage->SetImmortal(immortal);
}

// Both he and the vehicle that he holds are spared during a pause; OnUnPause takes both back.
void PlayerHandler::OnPause(PlayerPauseType)
{
    _isPaused = true;
    _healthManager->SetPaused(true);
    SetVehicleImmortal(true);
}

void PlayerHandler::OnUnPause()
{
    _isPaused = false;
    _healthManager->SetPaused(false);
    SetVehicleImmortal(false);
}

// The transform must not be empty. Damage and modifier are replaced together with the target, so
// that nothing of the former one, say a vehicle just left, remains in use.
void PlayerHandler::UpdatePlayerAITarget(const Handle<Object>& transform)
{
    PlayerAITarget& target = *_bindings.playerAITarget;
    target.SetDamage(transform->Find<IDamage>());
    target.SetModifier(transform->Find<ITargetPositionModifier>());
    target.SetTarget(transform);
}

// ---- Other places

void PlayerHandler::Teleport(Vector3 position, Quaternion rotation)
{
    // Only the turn about the vertical is kept, so that he stands upright beside a vehicle lying
    // on its side: angles of 30, 90 and 10 become 0, 90 and 0. The controller is told last, when
    // the new pose is set.
    const Quaternion yaw = AngleAxis(ToEuler(rotation).y, Vector3::Up);
    _bindings.playerCamera->SetRotation(yaw);
    _playerTransform->SetPose(position, yaw);
    _bindings.playerController->OnTeleported();
}

void PlayerHandler::Teleport(const Object& point) { Teleport(point.position(), point.rotation()); }

// Teleport alone is silent and serves getting out of vehicles; this one also tells the listeners
// that he is somewhere else.
void PlayerHandler::PlayerTeleport(Vector3 position, Quaternion rotation)
{
    Teleport(position, rotation);
    OnPlayerTeleportedEvent.Raise(position);
}

void PlayerHandler::SetHealthPercent(float percent)
{
    // The percent is a fraction of 1, and the result is rounded down: half of 75 gives 37. A very
    // small fraction can therefore give 0.
    _healthManager->SetHealth(int(std::floor(float(_healthManager->maxHealth) * percent)));
}

void PlayerHandler::Respawn(RespawnType type)
{
    // The vehicle in which he died may be gone.
    const Vector3 from = (_movingTransform ? _movingTransform : _playerTransform)->position();
    const PlayerRespawnPoint* nearest = nullptr;
    // With an infinite start the first fitting point is always taken; at equal distances the
    // earlier one stays.
    float nearestDistance = INFINITY;
    for (const Handle<PlayerRespawnPoint>& point : _respawnPoints)
    {
        // Points that are gone or meant for another kind of return are passed over.
        if (!point || point->respawnType != type)
            continue;
        const float distance = Distance(point->object().position(), from);
        if (distance < nearestDistance)
        {
            nearest = point.get();
            nearestDistance = distance;
        }
    }
    // Without a fitting point he stays where he is, and no teleport event is raised.
    if (nearest)
        Respawn(*nearest);
}

void PlayerHandler::Respawn(const PlayerRespawnPoint& point)
{
    PlayerTeleport(point.object().position(), point.object().rotation());
}

// The return from prison or hospital. With _respawnsHere he gets up where he is, otherwise at the
// nearest point of the given type.
void PlayerHandler::PutBack(RespawnType type)
{
    _healthManager->Heal();
    // Who died or was caught at the wheel still holds the vehicle.
    ExitVehicle(type == RespawnType::Prison ? VehicleExitReason::Arrested : VehicleExitReason::Killed, _respawnsHere);
    // The wish holds for one return only and is cleared as it is read. ExitVehicle needed it
    // before: beside the vehicle he must be placed only if he stays here, as Respawn moves him
    // anyway.
    if (!std::exchange(_respawnsHere, false))
        return Respawn(type);
    // Read after ExitVehicle, which may have put him beside his vehicle. For the shore, here minus
    // the feet is half his height, so he is set with his feet on the ground: a shore at height 0
    // and a height of 1.8 put him at 0.9.
    const Vector3 here = _playerTransform->position();
    if (!_mapLimiter->IsUnderWater(here))
        PlayerTeleport(here, Quaternion());
    // Who gets up in the sea only drowns again.
    else if (const std::optional<Vector3> shore = _mapLimiter->NearestShore(here))
        PlayerTeleport(*shore + here - GetFeetPosition(), Quaternion());
    else
        Respawn(type);
}

// ---- Vehicles

void PlayerHandler::OnEnterRequest(Handle<IEnterableVehicle> vehicle)
{
    // The new vehicle must accept him before the old one is given up; a refusal leaves him where
    // he sits.
    if (!vehicle || !vehicle->CanEnter() || !vehicle->Enter(*this))
        return;
    // From one vehicle into the next.
    ExitVehicle(VehicleExitReason::None, true);
    // Only now, since ExitVehicle empties _currentVehicle.
    _currentVehicle = vehicle;
    // Changing from vehicle to vehicle he is driving already, so the event is raised by hand.
    // OnDriving then sets seat, camera and AI target for the new vehicle.
    if (IsExplorer() && IsDriver())
        _playerMachine->explorationState().OnDrivingEvent.Raise();
    else
        _playerMachine->Drive();
    OnPlayerVehicleEnterEvent.Raise();
}

void PlayerHandler::UpdateFrame()
{
    if (_currentVehicle)
    {
        // The pose is noted in every frame, because a destroyed vehicle can no longer be asked for
        // it.
        const Object& vehicle = _currentVehicle->GetVehicleGo();
        _lastVehiclePosition = vehicle.position();
        _lastVehicleRotation = vehicle.rotation();
    }
    else if (_currentVehicle.id() != 0 && IsExplorer() && IsDriver())
    {
        // Destroyed under him: he stands where it was.
        _currentVehicle = {};
        // The handle still had an id but no object, which tells a destroyed vehicle from none at
        // all. It is emptied before Walk, so ExitVehicle in OnWalking finds nothing to leave and
        // raises no second exit event.
        Teleport(_lastVehiclePosition, _lastVehicleRotation);
        OnPlayerVehicleExitEvent.Raise(VehicleExitReason::None);
        _playerMachine->Walk();
    }
}

void PlayerHandler::OnExitRequest(VehicleExitReason reason)
{
    // The vehicle itself may refuse, for example by CanExit; then neither vehicle nor state
    // changes.
    if (!_currentVehicle || !_currentVehicle->CanExit())
        return;
    // Who gets a better vehicle in the same place does not slide on at the speed of the old one.
    if (reason != VehicleExitReason::MiniGameVehicleReplace)
        _leftVehicle = _currentVehicle->GetVehicleGo();
    // The speed must be read while the vehicle is still held. TumbleOut uses it when the walking
    // event comes; a vehicle without a body counts as standing.
    const Handle<Body> body = _currentVehicle->GetVehicle()->GetRigidBody();
    _exitVelocity = body ? body->velocity() : Vector3::Zero;
    ExitVehicle(reason, true);
    _playerMachine->Walk();
}

void PlayerHandler::TumbleOut()
{
    // Taken out at once, so that one exit makes him tumble only once. OnWalking also runs when
    // nothing was left by request, and then the handle is empty and nothing happens.
    const Handle<Object> vehicle = std::exchange(_leftVehicle, {});
    if (!vehicle || Length(_exitVelocity) <= _data.safeExitSpeed)
        return;
    constexpr float ShakeIntensity = 0.3f;
    constexpr float ShakeDuration = 0.6f;
    if (const Handle<CollisionDamage> collisions = _playerTransform->Find<CollisionDamage>())
        collisions->Spare(*vehicle, _data.exitProtection);
    // He keeps the vehicle's velocity for the slide. This is reached only above safeExitSpeed; at
    // exactly that speed he simply stands.
    _bindings.playerController->sliding->SlideOff(_exitVelocity);
    _game.rendering().effects().Shake(ShakeIntensity, ShakeDuration);
}

// Lets go of the vehicle but leaves the player machine alone; the caller decides what state
// follows. Calling it without a vehicle does nothing.
void PlayerHandler::ExitVehicle(VehicleExitReason reason, bool withTeleport)
{
    // A copy, because _currentVehicle may be emptied by OnExitVehicle before this is done.
    const Handle<IEnterableVehicle> vehicle = _currentVehicle;
    if (!vehicle)
        return;
    // Exit position and rotation are asked for while he still belongs to the vehicle, before
    // listeners or Exit can change anything.
    if (withTeleport)
        Teleport(vehicle->GetExitPosition(), vehicle->GetVehicleGo().rotation());
    OnPlayerVehicleExitEvent.Raise(reason);
    // OnUnPause reaches only the current vehicle, so one left during a pause would otherwise stay
    // immortal.
    SetVehicleImmortal(false);
    // Should Exit call back into OnExitVehicle, this flag tells it that he leaves by himself.
    // Without it he would be teleported and the exit event raised a second time, even where
    // withTeleport is false.
    _isLeaving = true;
    // Asked again, as a listener of the exit event may have destroyed the vehicle.
    if (vehicle)
        vehicle->Exit();
    _isLeaving = false;
    _currentVehicle = {};
}

void PlayerHandler::OnExitVehicle()
{
    // Must come before the exchange, which empties the handle that SetVehicleImmortal works on.
    SetVehicleImmortal(false);
    const Handle<IEnterableVehicle> vehicle = std::exchange(_currentVehicle, {});
    if (_isLeaving || !vehicle)
        return;
    // Somebody else has taken the vehicle away: the player stands beside it.
    Teleport(vehicle->GetExitPosition(), vehicle->GetVehicleGo().rotation());
    OnPlayerVehicleExitEvent.Raise(VehicleExitReason::None);
    _playerMachine->Walk();
}

void PlayerHandler::OnDriving()
{
    // Without a vehicle, or without an IVehicle on its object, all stays as it was on foot.
    Object* const object = _currentVehicle ? &_currentVehicle->GetVehicleGo() : nullptr;
    const Handle<IVehicle> vehicle = object ? object->Find<IVehicle>() : nullptr;
    if (!vehicle)
        return;
    // The new subscription takes the place of the former one, so that an explosion of this vehicle
    // hurts the player through OnVehicleExploded.
    if (const Handle<IExplosionObserver> observer = object->Find<IExplosionObserver>())
        _vehicleExplosion = observer->OnExplodedEvent().Subscribe(
            [this](const ExplosionParameters& explosion, const Handle<Object>& attacker) {
                OnVehicleExploded(explosion, attacker);
            });
    // From now on the vehicle is what moves, while the seated figure is his body:
    // SyncActorWithBody takes its rotation and Respawn measures from the vehicle.
    _vehicleTransform = _movingTransform = vehicle->GetTransform();
    _bodyTransform = _skin->thirdPersonObject();
    EnablePlayerElements();
    // A vehicle without a rig is driven all the same; the figure is just not seated in it.
    if (const Handle<RigUniversal> seat = _vehicleTransform->Find<RigUniversal>())
        RigActor(seat);
    if (_bindings.vehicleCamera)
        _bindings.vehicleCamera->SetVehicle(vehicle);
    UpdatePlayerAITarget(_movingTransform);
}

void PlayerHandler::OnWalking()
{
    // A cut-scene that began at the wheel ends on foot.
    ExitVehicle(VehicleExitReason::None, true);
    // Only after ExitVehicle are the links to the vehicle cut and the transforms turned back to
    // the player.
    _vehicleExplosion = {};
    _movingTransform = _bodyTransform = _playerTransform;
    _vehicleTransform = {};
    EnablePlayerElements();
    // The figure that sat in the vehicle is freed and hidden; one that was not rigged is left as
    // it is.
    TryUnRigActor();
    if (_bindings.vehicleCamera)
        _bindings.vehicleCamera->SetVehicle({});
    UpdatePlayerAITarget(_playerTransform);
    // Last, when the walker's elements are on and the AI target is the player again.
    TumbleOut();
}

void PlayerHandler::OnVehicleExploded(const ExplosionParameters& explosion, const Handle<Object>& attacker)
{
    // The blast of the vehicle is charged to his own health, with the attacker passed on.
    _healthManager->Damage(ToInt(explosion.damage), attacker);
}

// ---- What is seen of him

void PlayerHandler::EnablePlayerElements()
{
    // During a cut-scene the request is dropped, not stored. UnsetCutSceneMode calls again and
    // reads the state of that moment, so a change between walking and driving in the meantime is
    // not lost.
    if (_isCutSceneActive)
        return;
    const ExplorationState& exploration = _playerMachine->explorationState();
    SceneObjects::SetState(_bindings.playerCarElements, exploration.isDriving());
    SceneObjects::SetState(_bindings.playerWalkerElements, exploration.isWalking());
    // Comes last, so that whatever the two lists above switched on for the other platform goes off
    // again.
    DisablePlatformSpecificElements();
}

void PlayerHandler::DisablePlayerElements()
{
    SceneObjects::SetState(_bindings.playerWalkerElements, false);
    SceneObjects::SetState(_bindings.playerCarElements, false);
}

void PlayerHandler::DisablePlatformSpecificElements()
{
    SceneObjects::SetState(_isMobile ? _bindings.pcElements : _bindings.mobileElements, false);
}

void PlayerHandler::SetCutSceneMode()
{
    // Set first, so that walking or driving events during the scene cannot bring the elements
    // back.
    _isCutSceneActive = true;
    DisablePlayerElements();
    ShowSigns(false);
}

void PlayerHandler::UnsetCutSceneMode()
{
    // Must be cleared before EnablePlayerElements, which otherwise returns at once.
    _isCutSceneActive = false;
    EnablePlayerElements();
    ShowSigns(true);
}

void PlayerHandler::ShowBody()
{
    // At the wheel the rigged figure is shown instead, so nothing is done for a driver.
    if (!IsDriver())
        _bindings.playerThirdPersonController->object().parent()->SetActive(true);
}

void PlayerHandler::ShowSigns(bool shown)
{
    const int layer = _game.layers().Mask({"UI"});
    // A reference, so the camera itself changes. Only the bit of the UI layer is touched: with a
    // layer bit of 2, a mask of 5 becomes 7 when shown and 5 again when hidden.
    int& mask = _bindings.camera->layerMask;
    mask = shown ? mask | layer : mask & ~layer;
}

REFLECT_FIELDS(PlayerBindings, camera, playerAITarget, vehicleCamera, vehicleController, playerCamera, playerController,
               playerThirdPersonController, playerThirdPersonAnimator, playerThirdPersonCameraSwitcher,
               playerThirdPersonCameraController, playerWalkerElements, playerCarElements, pcElements, mobileElements)
} // namespace game
