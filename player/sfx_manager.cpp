#include "player/sfx_manager.h"

#include "platform/game.h"
#include "player/health/health_manager.h"
#include "player/movement/collisions.h"
#include "player/movement/jumping.h"
#include "player/movement/player_controller.h"
#include "player/movement/sliding.h"

namespace game
{

void SFXManager::Init(PlayerController& playerController)
{
    _playerController = playerController;
    _healthManager = playerController.object().Find<HealthManager>();
}

void SFXManager::Subscribe()
{
    const Object& player = _playerController->object();
    _listeners.Add(player.Find<Jumping>()->OnJumped, this, &SFXManager::PlayJumpSFX);
    _listeners.Add(player.Find<Sliding>()->OnSlide, this, &SFXManager::PlaySlideSFX);
    _listeners.Add(player.Find<Collisions>()->onFall, this, &SFXManager::PlayLandSFX);
    _listeners.Add(_healthManager->OnDamage, this, &SFXManager::PlayDamagedSFX);
    _listeners.Add(_healthManager->OnDeath, this, &SFXManager::PlayDeathSFX);
}

void SFXManager::PlayLandSFX(float distance)
{
    if (distance > 1)
        PlayRandom(_data.playerSfx->landSFX);
}

void SFXManager::PlayRandom(const std::vector<AudioClip*>& clips)
{
    if (clips.empty() || !_bindings.audioSource)
        return;
    AudioSource& source = *_bindings.audioSource;
    source.PlayOnce(clips[std::size_t(source.game().random().Index(int(clips.size())))]);
}

void FootstepSFXTrigger::PlayWalkSFX()
{
    if (_sfxManager)
        _sfxManager->PlayWalkSFX();
}

void FootstepSFXTrigger::PlayRunSFX()
{
    if (_sfxManager)
        _sfxManager->PlayRunSFX();
}

REFLECT(CharacterSFX, Asset) { FIELDS(CharacterSFX, walkSFX, runSFX, jumpSFX, landSFX, slideSFX, deathSFX, damagedSFX) }

REFLECT(PlayerSFX, CharacterSFX) {}

REFLECT(FpsSfxManagerData, Asset) { FIELDS(FpsSfxManagerData, playerSfx) }

REFLECT_FIELDS(FpsSfxBindings, audioSource)

REFLECT(FootstepSFXTrigger, Component)
{
    type.Operation("PlayWalkSFX", &FootstepSFXTrigger::PlayWalkSFX);
    type.Operation("PlayRunSFX", &FootstepSFXTrigger::PlayRunSFX);
}

} // namespace game
