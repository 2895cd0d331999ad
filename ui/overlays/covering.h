#pragma once

#include "ui/overlays/fade_screen.h"

namespace game
{

/// Does the step when the screen is covered, whatever the cover is doing now; never inside this call. The step opens it
/// again.
Routine Covering(Handle<FadeScreen> cover, std::function<void()> step);

} // namespace game
