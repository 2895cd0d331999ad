#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// Faces the way the main camera looks, wherever it stands in the view.
class BillBoard : public Component
{
    REFLECTED(BillBoard)
public:
    void AfterFrame() override;
};

} // namespace game
