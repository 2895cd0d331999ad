#pragma once

#include "flow/damage/damage.h"
#include "flow/damage/effect_name.h"
#include "flow/machines/player_machine.h"
#include "flow/updatable.h"
#include "player/health/player_health_purchase_listener.h"
#include "player/health/player_map_limiter.h"
#include "player/observers/player_skin_listeners.h"
#include "player/player_manager_data.h"
#include "player/player_respawn_point.h"
#include "vehicles/camera/vehicle_camera.h"
#include "vehicles/controls/vehicle_inputs.h"
#include "vehicles/observers/player_vehicle_adapters.h"

#include <deque>
#include <memory>
#include <optional>
#include <vector>

namespace platform
{
class Animator;
class Camera;
} // namespace platform

namespace game
{

class Collisions;
class DamageHandler;
class DovrenJoystickProxy;
class EffectsHandler;
class EventMachine;
class ExplosionParameters;
struct ExplosionEvent;
class GameMachine;
class HealthManager;
class InputManager;
class ItemManager;
class PlayerAITarget;
class PlayerAttackerProvider;
class PlayerController;
class PlayerImmortalSettings;
class PlayerLoader;
class PlayerMapLimiterSettings;
class PlayerProvider;
class PlayerSkin;
class PlayerThirdPersonAnimator;
class PlayerThirdPersonController;
class PlayerVehicleSeatControl;
class RigUniversal;
class SkinModels;
class SkinProvider;
class ThirdPersonCameraController;
class ThirdPersonCameraSwitcher;
class WeaponObject;

ENUMERATION(PlayerMode, Walker, Driver)
/// What the actor plays.
ENUMERATION(ActorScenarioType, None, Arrested, Killed)

/// The player's objects in the scene.
struct PlayerBindings
{
    REFLECTED(PlayerBindings)
    /// Of the player on foot.
    Handle<Camera> camera;
    Handle<PlayerAITarget> playerAITarget;
    Handle<VehicleCamera> vehicleCamera;
    /// What he steers vehicles with.
    Handle<PlayerVehicleInput> vehicleController;
    /// Whose yaw a teleport sets.
    Handle<Object> playerCamera;
    Handle<PlayerController> playerController;
    /// The body that others see of the player on foot.
    Handle<PlayerThirdPersonController> playerThirdPersonController;
    Handle<PlayerThirdPersonAnimator> playerThirdPersonAnimator;
    Handle<ThirdPersonCameraSwitcher> playerThirdPersonCameraSwitcher;
    Handle<ThirdPersonCameraController> playerThirdPersonCameraController;
    // Shown only while walking, while driving, on a desktop, on a phone.
    std::vector<Handle<Object>> playerWalkerElements;
    std::vector<Handle<Object>> playerCarElements;
    std::vector<Handle<Object>> pcElements;
    std::vector<Handle<Object>> mobileElements;
};

/// Something that the player owns for a while, since he grabbed it.
struct TemporaryOwningInfo
{
    Handle<Object> Item;
    bool IsOwner = true;
    /// Game seconds.
    float UnOwnTime = 0;

    void Own();
    void UnOwn(float time);
};

/// The one object through which the rest of the scene reaches the player: where he is and looks, what he drives, what is
/// his, and what happens to him.
class PlayerHandler : public IVehicleDriver, public IUpdatable
{
public:
    PlayerHandler(Game& game, const PlayerBindings& bindings, const PlayerManagerData& data, bool isMobile);
    ~PlayerHandler() override;

    void Init(GameMachine& gameMachine, PlayerMachine& playerMachine, EventMachine& eventMachine,
              PlayerLoader& playerLoader, std::vector<Handle<PlayerRespawnPoint>> respawnPoints,
              PlayerMapLimiter& mapLimiter, PlayerVehicleSeatControl& seatControl, DamageHandler& damageHandler,
              DovrenJoystickProxy& joystick, EffectsHandler& effectsHandler, PlayerProvider& playerProvider,
              SkinProvider& skinProvider, const Handle<ItemManager>& itemManager);
    void AddListeners();
    void RemoveListeners();

    void UpdateFrame() override;

    // ---- As a driver

    const Life& life() const override { return _life; }
    Handle<IVehicleInput> GetVehicleInput() const override { return _bindings.vehicleController; }
    void OnExitVehicle() override;
    bool CanForceExitVehicle() const override { return false; }

    // ---- What he does and where he is

    PlayerMode GetPlayerMode() const;
    bool IsWalker() const { return GetPlayerMode() == PlayerMode::Walker; }
    /// At the wheel, or was when he stopped roaming.
    bool IsDriver() const;
    bool IsExplorer() const;
    float GetWalkingDuration() const;
    bool IsPaused() const { return _isPaused; }
    bool IsCutSceneActive() const { return _isCutSceneActive; }
    /// Of the camera; zero and world forward without one.
    Vector3 GetPosition() const;
    Vector3 GetDirection() const;
    Vector3 GetGroundPosition() const;
    /// Where the lower end of his body is, also in the air.
    Vector3 GetFeetPosition() const;
    int GetHealth() const;
    const Handle<HealthManager>& GetHealthManager() const { return _healthManager; }
    const Handle<IEnterableVehicle>& GetCurrentVehicle() const { return _currentVehicle; }
    const Handle<PlayerController>& GetPlayerController() const { return _bindings.playerController; }
    const Handle<Object>& GetBodyTransform() const { return _bodyTransform; }
    const Handle<Object>& GetMovingTransform() const { return _movingTransform; }
    const Handle<Camera>& GetCurrentCamera() const { return _currentCamera; }
    Handle<Object> GetCameraTransform() const;
    /// As the city knows him.
    const Handle<Object>& GetAttacker() const { return _aiTransform; }
    /// As whom his weapons know him.
    const IAttackerProvider& GetAttackerProvider() const;
    /// What he holds, or null.
    const WeaponObject* GetCurrentWeapon() const;
    // The arms that he sees of himself.
    const Handle<Object>& GetLeftArm() const;
    const Handle<Object>& GetRightArm() const;
    Handle<InputManager> GetPlayerInputManager() const;

    // ---- The actor: sits in vehicles, takes selfies, plays in scenes

    PlayerSkin& GetPlayerSkin() const { return *_skin; }
    const Handle<Animator>& GetActorAnimator() const;
    void MoveActor(Vector3 position, Quaternion rotation);
    /// Shows him in the pose.
    void RigActor(const Handle<RigUniversal>& rig);
    /// Hides him.
    void UnRigActor();
    void TryUnRigActor();
    /// Stands him on the ground below the player.
    void SyncActorWithBody();
    /// Takes him out of the vehicle and there; the player stays where he fell.
    void SetActorScenarioPosition(const Object& point, ActorScenarioType type);
    void SetActorCutSceneMode();
    void UnsetActorCutSceneMode();

    const Handle<PlayerThirdPersonController>& GetPlayerThirdPersonController() const
    {
        return _bindings.playerThirdPersonController;
    }
    const Handle<PlayerThirdPersonAnimator>& GetPlayerThirdPersonAnimator() const
    {
        return _bindings.playerThirdPersonAnimator;
    }

    const Handle<ThirdPersonCameraSwitcher>& GetThirdPersonCameraSwitcher() const
    {
        return _bindings.playerThirdPersonCameraSwitcher;
    }
    const Handle<ThirdPersonCameraController>& GetThirdPersonCameraController() const
    {
        return _bindings.playerThirdPersonCameraController;
    }

    // ---- Whether something is his. Nothing equals an object that is gone.

    bool IsPlayer(const Handle<Object>& transform) const;
    /// Never while he walks.
    bool IsPlayerVehicle(const Handle<Object>& transform) const;
    bool IsPlayerAITarget(const Handle<Object>& transform) const;
    bool IsOwner(const Handle<Object>& transform) const;
    bool IsRelatesToMovingPlayer(const Handle<Object>& transform) const;
    bool IsPlayerDamageable(const Handle<Object>& transform) const;
    bool IsRelatesToPlayer(const Handle<Object>& transform) const;

    // ---- What others do with him

    void ChangeCamera(const Handle<Camera>& camera);
    void SetImmortal(bool immortal);
    void Heal(int amount, Vector3 position, EffectName effect);
    void Heal(int amount, EffectName effect) { Heal(amount, GetPosition(), effect); }
    /// A share of the full health, in whole points.
    void SetHealthPercent(float percent);
    /// On foot, without an event.
    void Teleport(Vector3 position, Quaternion rotation);
    void Teleport(const Object& point);
    /// With the teleported event.
    void PlayerTeleport(Vector3 position, Quaternion rotation);
    /// At the nearest point of the type, if there is one.
    void Respawn(RespawnType type);
    void Respawn(const PlayerRespawnPoint& point);
    /// The next way out of hospital or prison leads back to where he was.
    void EnableRespawn() { _respawnsHere = true; }
    void ExitVehicleWithTeleport(VehicleExitReason reason) { ExitVehicle(reason, true); }
    void ExitVehicleVirtually(VehicleExitReason reason) { ExitVehicle(reason, false); }
    void ExitVehicle(VehicleExitReason reason, bool withTeleport);
    void EnablePlayerElements();
    void DisablePlayerElements();
    void SetCutSceneMode();
    void UnsetCutSceneMode();
    /// Also in a cut-scene, for whom the player sees from behind.
    void ShowBody();
    void OwnItem(const Handle<Object>& item);
    void UnOwnItem(const Handle<Object>& item);
    /// Whom the city aims at.
    void UpdatePlayerAITarget(const Handle<Object>& transform);
    void UpdatePlayerAITargetFromMoving() { UpdatePlayerAITarget(_movingTransform); }

    Event<Vector3> OnPlayerTeleportedEvent;
    Event<Handle<Camera>> OnCameraChangedEvent;
    Event<const TemporaryOwningInfo&> OnOwnItemEvent;
    Event<const TemporaryOwningInfo&> OnUnOwnItemEvent;
    Event<> OnPlayerVehicleEnterEvent;
    Event<VehicleExitReason> OnPlayerVehicleExitEvent;
    Event<> OnPlayerDeadEvent;

private:
    void OnDeath();
    void OnSerialize();
    void OnDeserialize();
    void OnPause(PlayerPauseType);
    void OnUnPause();
    void OnWalking();
    void OnDriving();
    void OnEnterRequest(Handle<IEnterableVehicle> vehicle);
    void OnExitRequest(VehicleExitReason reason);
    /// Who gets out at speed keeps it, and is hurt.
    void TumbleOut();
    void OnPrisonLeft() { PutBack(RespawnType::Prison); }
    void OnHospitalLeft() { PutBack(RespawnType::Hospital); }
    void PutBack(RespawnType type);
    void OnGameArrested();
    void OnGameKilled();
    void OnGameHealed();
    void OnGameReleased();
    void OnExplosion(const ExplosionEvent& explosion);
    void OnVehicleExploded(const ExplosionParameters& explosion, const Handle<Object>& attacker);
    /// What floats over places to be found in the city.
    void ShowSigns(bool shown);
    void DisablePlatformSpecificElements();
    void SetVehicleImmortal(bool immortal);
    TemporaryOwningInfo* FindOwned(const Handle<Object>& item);

    OwnLife _life;
    Game& _game;
    PlayerBindings _bindings;
    const PlayerManagerData& _data;
    const bool _isMobile;
    std::unique_ptr<PlayerSkin> _skin;
    std::unique_ptr<PlayerAttackerProvider> _attackerProvider;
    Handle<ItemManager> _itemManager;
    std::deque<TemporaryOwningInfo> _owningItems;
    Handle<Object> _aiTransform;
    PlayerLoader* _playerLoader = nullptr;
    PlayerProvider* _playerProvider = nullptr;
    const PlayerMapLimiter* _mapLimiter = nullptr;
    PlayerVehicleSeatControl* _seatControl = nullptr;
    DamageHandler* _damageHandler = nullptr;
    EffectsHandler* _effectsHandler = nullptr;
    GameMachine* _gameMachine = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    std::vector<Handle<PlayerRespawnPoint>> _respawnPoints;

    Subscriptions _listeners;
    std::optional<PlayerUnderWaterDamage> _underWaterDamage;
    std::optional<PlayerVehicleAudioObserver> _vehicleAudioObserver;
    std::optional<PlayerVehicleQualityObserver> _vehicleQualityObserver;
    PlayerHealthPurchaseListener _healthPurchaseListener;
    PlayerSkinPurchaseListener _skinPurchaseListener;
    PlayerSkinVehicleListener _skinVehicleListener;

    Handle<IEnterableVehicle> _currentVehicle;
    Vector3 _lastVehiclePosition;
    Quaternion _lastVehicleRotation;
    // Just left, and how fast it was.
    Handle<Object> _leftVehicle;
    Vector3 _exitVelocity;
    Subscription _vehicleExplosion;
    Handle<Object> _vehicleTransform;
    Handle<Object> _playerTransform;
    Handle<Object> _bodyTransform;
    Handle<Object> _movingTransform;
    Handle<Camera> _currentCamera;
    Handle<HealthManager> _healthManager;
    Handle<Collisions> _collisions;
    bool _isPaused = false;
    bool _respawnsHere = false;
    bool _isCutSceneActive = false;
    /// He leaves the vehicle himself; otherwise it has put him out.
    bool _isLeaving = false;
};

} // namespace game
