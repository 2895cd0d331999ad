#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// Tells over every screen that progress does not reach the disk, until it does.
class SaveWarning : public platform::Component
{
    REFLECTED(SaveWarning)
public:
    void WhenEnabled() override { StartRoutine(Watching()); }

private:
    Routine Watching();

    Handle<Object> _line;
};

} // namespace game
