#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"
#include "platform/interface/ui_effects.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

/// A level on the strip of a job.
class MiniGameLevelItemView : public Component
{
    REFLECTED(MiniGameLevelItemView)
public:
    Handle<Element> rect;
    Handle<Label> levelText;
    Handle<Label> scoreText;
    Handle<Object> scoreTextGo;
};

/// What a level of a job brings.
class MiniGameLevelRewardItemView : public Component
{
    REFLECTED(MiniGameLevelRewardItemView)
public:
    Handle<Label> multiplierText;
    Handle<Image> backgroundImage;
    Handle<Image> rewardImage;
    Handle<Object> rewardImageGo;
    /// On the picture, while the level is not reached.
    Handle<Greying> rewardImageEffect;
    Handle<Object> rewardLockerImageGo;
    /// When the level is reached before his eyes.
    Handle<AbstractRunnable> unlockRunnable;

    /// With which the level is reached, counted from the first one on.
    int GetXp() const { return _xp; }
    void SetXp(int xp) { _xp = xp; }
    bool IsLocked() const { return _isLocked; }
    void SetLocked(bool locked)
    {
        _isLocked = locked;
        rewardLockerImageGo->SetActive(locked);
        rewardImageEffect->SetEnabled(locked);
    }
    void SetBackgroundColor(Color color) { backgroundImage->SetColor(color); }

private:
    int _xp = 0;
    bool _isLocked = false;
};

} // namespace game
