#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// Keeps its object above another, whichever way that one turns.
class Follower : public Component
{
    REFLECTED(Follower)
public:
    /// Metres above the target.
    float offset = 0;

    void SetTarget(const Handle<Object>& target) { _target = target; }
    void SetOffset(float metres) { offset = metres; }

    void AfterFrame() override;

private:
    Handle<Object> _target;
};

} // namespace game
