#pragma once

#include "flow/game_play_module.h"
#include "player/health/player_map_limiter.h"
#include "player/sfx_manager.h"

#include <memory>

namespace game
{

class PlayerFinderModule;
class PlayerImmortalFeature;
class PlayerInputObserver;
class PlayerKillsObserver;
class PlayerLifetimeObserver;
class PlayerLocationObserver;
class PlayerVehicleSeatControl;
class PlayerWalkingCamera;
class PlayerWeaponObserver;
class RigAnimator;
class UIManager;

/// What the player sees, holds and suffers, and who keeps count of it. Who he is and where, PlayerHandler knows.
class PlayerModule : public GamePlayModule
{
    REFLECTED(PlayerModule)
public:
    PlayerModule();
    ~PlayerModule() override;

    FpsSfxBindings fpsSfxBindings;
    PlayerMapLimiterBindings playerMapLimiterBindings;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void Starting(GamePlayHandler& root) override;

    PlayerWalkingCamera& walkingCamera() const { return *_walkingCamera; }
    UIManager& uiManager() const { return *_uiManager; }
    PlayerFinderModule& playerFinderModule() const { return *_playerFinderModule; }
    RigAnimator& rigAnimator() const { return *_rigAnimator; }
    PlayerImmortalFeature& immortalFeature() const { return *_immortalFeature; }
    PlayerMapLimiter& mapLimiter() const { return *_mapLimiter; }
    PlayerVehicleSeatControl& vehicleSeatControl() const { return *_vehicleSeatControl; }
    PlayerWeaponObserver& weaponObserver() const { return *_weaponObserver; }
    PlayerLifetimeObserver& lifetimeObserver() const { return *_lifetimeObserver; }
    PlayerLocationObserver& locationObserver() const { return *_locationObserver; }

private:
    Handle<PlayerWalkingCamera> _walkingCamera;
    Handle<UIManager> _uiManager;
    std::unique_ptr<PlayerInputObserver> _inputObserver;
    std::unique_ptr<SFXManager> _sfxManager;
    std::unique_ptr<PlayerFinderModule> _playerFinderModule;
    std::unique_ptr<RigAnimator> _rigAnimator;
    std::unique_ptr<PlayerImmortalFeature> _immortalFeature;
    std::unique_ptr<PlayerMapLimiter> _mapLimiter;
    std::unique_ptr<PlayerVehicleSeatControl> _vehicleSeatControl;
    std::unique_ptr<PlayerWeaponObserver> _weaponObserver;
    std::unique_ptr<PlayerKillsObserver> _killsObserver;
    std::unique_ptr<PlayerLifetimeObserver> _lifetimeObserver;
    std::unique_ptr<PlayerLocationObserver> _locationObserver;
};

} // namespace game
