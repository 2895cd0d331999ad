#pragma once

namespace game
{

/// What drivers and people on foot take every car on the road for.
struct TypicalCar
{
    /// From its middle to its bumpers and to its sides (m).
    static constexpr float HalfLength = 2.3f;
    static constexpr float HalfWidth = 0.9f;
    /// Metres a second squared at which everybody counts on it to stop.
    static constexpr float Braking = 6;
};

} // namespace game
