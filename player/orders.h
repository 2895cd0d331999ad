#pragma once

namespace game
{

/// The order in which the parts of the walking player run within a frame: first what is around, then every movement, then
/// the move itself and what follows from it.
enum PlayerOrder
{
    /// Before the scene's root, which passes the frame on to what reads the input.
    OrderOfInput = -10,
    /// Before everybody who asks where the player is, the camera among them.
    OrderOfPlatforms = -5,
    OrderOfCollisions = 10,
    OrderOfGravity,
    OrderOfJumping,
    OrderOfDefaultMovement,
    OrderOfSliding,
    OrderOfSlopeSliding,
    OrderOfClimbing,
    OrderOfController,
    OrderOfState,
    OrderOfWeapons,
    OrderOfHeadbob,
};

} // namespace game
