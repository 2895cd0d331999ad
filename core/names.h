#pragma once

/// The game sees the engine layer's names as its own.

namespace platform
{
}

namespace game
{
using namespace platform;
}
