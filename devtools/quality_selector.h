#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// Offers the picture's quality levels on the drop-down of its object.
class QualitySelector : public Component
{
    REFLECTED(QualitySelector)
public:
    void WhenCreated() override;
};

} // namespace game
