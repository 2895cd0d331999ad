#pragma once

namespace platform
{

/// Holds whatever this process lets be heard, or lets it go on from there.
void PauseSound(bool paused);

} // namespace platform
