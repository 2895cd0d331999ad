#pragma once

#include "core/names.h"
#include "platform/sound/audio.h"

#include <vector>

namespace game
{

class HealthManager;
class PlayerController;

/// Sounds of a walking figure; each time one of the list.
class CharacterSFX : public Asset
{
    REFLECTED(CharacterSFX)
public:
    std::vector<AudioClip*> walkSFX;
    std::vector<AudioClip*> runSFX;
    std::vector<AudioClip*> jumpSFX;
    std::vector<AudioClip*> landSFX;
    std::vector<AudioClip*> slideSFX;
    std::vector<AudioClip*> deathSFX;
    std::vector<AudioClip*> damagedSFX;
};

class PlayerSFX : public CharacterSFX
{
    REFLECTED(PlayerSFX)
};

class FpsSfxManagerData : public Asset
{
    REFLECTED(FpsSfxManagerData)
public:
    PlayerSFX* playerSfx = nullptr;
};

struct FpsSfxBindings
{
    REFLECTED(FpsSfxBindings)
    Handle<AudioSource> audioSource;
};

/// Plays what the walking player does and suffers.
class SFXManager
{
public:
    SFXManager(const FpsSfxBindings& bindings, const FpsSfxManagerData& data) : _bindings(bindings), _data(data) {}
    void Init(PlayerController& playerController);
    void Subscribe();
    void Unsubscribe() { _listeners.Clear(); }

    void PlayJumpSFX() { PlayRandom(_data.playerSfx->jumpSFX); }
    void PlayWalkSFX() { PlayRandom(_data.playerSfx->walkSFX); }
    void PlayRunSFX() { PlayRandom(_data.playerSfx->runSFX); }
    void PlaySlideSFX() { PlayRandom(_data.playerSfx->slideSFX); }
    void PlayDamagedSFX() { PlayRandom(_data.playerSfx->damagedSFX); }
    void PlayDeathSFX() { PlayRandom(_data.playerSfx->deathSFX); }
    /// After a fall of so many metres.
    void PlayLandSFX(float distance);

private:
    void PlayRandom(const std::vector<AudioClip*>& clips);

    FpsSfxBindings _bindings;
    const FpsSfxManagerData& _data;
    Handle<PlayerController> _playerController;
    Handle<HealthManager> _healthManager;
    Subscriptions _listeners;
};

/// Lets the steps of the head's animation be heard.
class FootstepSFXTrigger : public Component
{
    REFLECTED(FootstepSFXTrigger)
public:
    void Init(SFXManager& manager) { _sfxManager = &manager; }
    void PlayWalkSFX();
    void PlayRunSFX();

private:
    SFXManager* _sfxManager = nullptr;
};

} // namespace game
