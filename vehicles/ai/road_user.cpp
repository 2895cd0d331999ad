/*
 * Sums up a collider as a driver needs it and tells whether a car at some place would come too
 * near to it. Recognise takes a snapshot; the other methods read it, and IsInWay also asks the
 * collider behind `form`, which must still exist then.
 */
#include "vehicles/ai/road_user.h"

#include "platform/people/npc.h"
#include "platform/physics/character.h"
#include "platform/ways/navmesh.h"
#include "vehicles/ai/driver_manners.h"
#include "vehicles/ai/typical_car.h"
#include "vehicles/vehicle.h"

namespace game
{

RoadUser RoadUser::Recognise(const Collider& form)
{
    RoadUser user{.form = &form, .bounds = form.bounds()};
    // Whatever has a body is taken for a car, never for a person, and is alive only with a driver.
    if (const Body* const body = form.body())
    {
        user.velocity = Flat(body->velocity());
        const Handle<IEnterableVehicle> vehicle = body->object().Find<IEnterableVehicle>();
        user.isAlive = vehicle && vehicle->HasDriver();
        return user;
    }
    const Handle<Npc> npc = form.object().Find<Npc>();
    const Handle<CharacterController> player = form.object().Find<CharacterController>();
    user.isPlayer = bool(player);
    user.isPerson = user.isAlive = player || (npc && !npc->dead() && npc->activated());
    user.isWaiting = user.isPerson && npc && npc->agent() && npc->agent()->stopped();
    if (player)
        user.velocity = Flat(player->velocity());
    else if (npc && npc->agent())
        user.velocity = Flat(npc->agent()->velocity());
    return user;
}

bool RoadUser::moves() const
{
    /// Who is slower stands (m/s).
    constexpr float Standing = 0.5f;
    return Length(velocity) > Standing;
}

float RoadUser::RoomForStep(const DriverManners& manners) const
{
    return isPerson && !isWaiting ? manners.roomForStep : 0;
}

bool RoadUser::IsInWay(Vector3 car, const DriverManners& manners, float more) const
{
    const float room = TypicalCar::HalfWidth + (isAlive ? manners.roomAside : manners.roomAsideParked) + more;
    const Vector3 way = car - bounds.center;
    // Farther off than the room along one axis is too far altogether, which spares the search for
    // the closest point.
    if (std::fabs(way.x) > bounds.extents.x + room || std::fabs(way.z) > bounds.extents.z + room)
        return false;
    const Vector3 apart = form->ClosestPoint(car) - car;
    // Only the distance on the ground counts, not the height.
    return std::hypot(apart.x, apart.z) < room;
}

} // namespace game
