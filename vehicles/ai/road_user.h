#pragma once

#include "core/names.h"
#include "platform/physics/physics.h"

namespace game
{

class DriverManners;

/// Somebody or something else on the road, as a driver sees it.
struct RoadUser
{
    const Collider* form = nullptr;
    Bounds bounds;
    Vector3 velocity;
    bool isPerson = false;
    /// On foot.
    bool isPlayer = false;
    /// He stays where he is until nobody comes.
    bool isWaiting = false;
    /// Otherwise it stays where it is.
    bool isAlive = false;

    static RoadUser Recognise(const Collider& form);

    bool isCar() const { return form->body() != nullptr; }
    /// The whole of him, of which the collider may be a part.
    static const Object& ObjectOf(const Collider& form) { return form.body() ? form.body()->object() : form.object(); }
    const Object& object() const { return ObjectOf(*form); }
    bool moves() const;
    /// The dead hold up nobody, nor does who sleeps far from the player.
    bool counts() const { return isAlive || isCar(); }
    /// More beside people: they may stop or take a step.
    float RoomForStep(const DriverManners& manners) const;
    /// Whether a car there would come too near to him. `more`: metres of room beyond what is usual.
    bool IsInWay(Vector3 car, const DriverManners& manners, float more = 0) const;
};

} // namespace game
