#pragma once

#include "core/names.h"
#include "platform/interface/ui_tweens.h"

#include <vector>

namespace game
{

/// Pictures that sway from side to side while the player waits.
class CollageView : public Component
{
    REFLECTED(CollageView)
public:
    /// Further images keep what they show.
    void Init(const std::vector<Sprite*>& sprites);
    void PlayAnimation();
    void StopAnimation();

private:
    static constexpr float Offset = 50;
    static constexpr float Duration = 10;

    std::vector<Handle<Image>> _images;
    std::vector<Tween> _animations;
};

} // namespace game
