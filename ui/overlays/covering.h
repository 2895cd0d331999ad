#pragma once

#include "ui/overlays/fade_screen.h"

namespace game
{

/// Ends when the screen is covered, whatever the cover is doing now, on the next frame at the earliest. Who waits for
/// it opens the screen again.
Routine Covering(Handle<FadeScreen> cover);

} // namespace game
