#include "player/sfx_manager.h"

#include "platform/game.h"
#include "player/collisions.h"
#include "player/health_manager.h"
#include "player/jumping.h"
#include "player/player_controller.h"
#include "player/sliding.h"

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
    player.Find<Jumping>()->OnJumped.Add(this, &SFXManager::PlayJumpSFX);
    player.Find<Sliding>()->OnSlide.Add(this, &SFXManager::PlaySlideSFX);
    player.Find<Collisions>()->onFall.Add(this, &SFXManager::PlayLandSFX);
    _healthManager->OnDamage.Add(this, &SFXManager::PlayDamagedSFX);
    _healthManager->OnDeath.Add(this, &SFXManager::PlayDeathSFX);
}

void SFXManager::Unsubscribe()
{
    if (_playerController)
    {
        const Object& player = _playerController->object();
        player.Find<Jumping>()->OnJumped.Remove(this, &SFXManager::PlayJumpSFX);
        player.Find<Sliding>()->OnSlide.Remove(this, &SFXManager::PlaySlideSFX);
        player.Find<Collisions>()->onFall.Remove(this, &SFXManager::PlayLandSFX);
    }
    if (_healthManager)
    {
        _healthManager->OnDamage.Remove(this, &SFXManager::PlayDamagedSFX);
        _healthManager->OnDeath.Remove(this, &SFXManager::PlayDeathSFX);
    }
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

REFLECT(CharacterSFX, Asset)
{
    FIELDS(CharacterSFX, walkSFX, runSFX, jumpSFX, landSFX, slideSFX, deathSFX, damagedSFX)
}

REFLECT(PlayerSFX, CharacterSFX) {}

REFLECT(FpsSfxManagerData, Asset)
{
    FIELDS(FpsSfxManagerData, playerSfx)
}

REFLECT_FIELDS(FpsSfxBindings, audioSource)

REFLECT(FootstepSFXTrigger, Component)
{
    type.Operation("PlayWalkSFX", &FootstepSFXTrigger::PlayWalkSFX);
    type.Operation("PlayRunSFX", &FootstepSFXTrigger::PlayRunSFX);
}

} // namespace game
