#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

class PlayerHandler;

/// Keeps a panel in the world above somebody and turned to the player's camera.
class CameraFacedSticker : public Component
{
    REFLECTED(CameraFacedSticker)
public:
    /// Metres above the target.
    float offset = 0.7f;
    Handle<Object> startTarget;

    /// None ends the following.
    void SetTarget(const Handle<Object>& target) { _target = target; }

    void WhenCreated() override;
    void AfterFrame() override;

private:
    const PlayerHandler* _playerHandler = nullptr;
    Handle<Object> _target;
};

} // namespace game
