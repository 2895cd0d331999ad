/*
 * Connects game objects to the Bullet world: bodies with their velocities and forces, colliders
 * with their shapes, and spring joints between bodies. While a body is enabled it owns a Solid,
 * whose rigid holds the live velocities; the component's own fields serve whenever there is no
 * solid or rigid. Setters for other body properties store the value and mark the solid stale,
 * while colliders queue themselves in the changed list of the shared Bullet world. Code that reads
 * derived results or applies forces calls Physics::Update() first, so that it works on the current
 * state. Enabling and disabling must stay paired, because the shared lists hold raw pointers.
 */
#include "platform/physics/bullet_world.h"

namespace platform
{

// ---- Body ---------------------------------------------------------------------------------------------------

Body::Body() : _solid(nullptr, &detail::DeleteSolid) {}
Body::~Body() = default;

// Creates the solid and enters it in the world's lists, then queues the active colliders at or
// below this object, including those that were enabled before the body was.
void Body::WhenEnabled()
{
    Physics& physics = game().physics();
    _solid = {new Solid(*physics._bullet, object(), this), &detail::DeleteSolid};
    physics._bullet->bodies.push_back(_solid.get());
    physics._bullet->stale.push_back(_solid.get());
    object().Follow(Follower::Physics);
    for (const Handle<Collider>& collider : object().FindAllDown<Collider>())
    {
        // Who is off would not leave the list when it goes.
        if (collider->activeAndEnabled())
            physics._bullet->changed.push_back(collider.get());
    }
}

void Body::WhenDisabled()
{
    // Both velocities must be read before the solid goes, since the getters take them from the
    // rigid. Afterwards the getters return these stored copies.
    _velocity = velocity();
    _angularVelocity = angularVelocity();
    _solid.reset();
}

void Body::SetMass(float kilograms)
{
    // The rigid is not touched here. The solid is only marked stale, and without one the stored
    // mass is all there is to change.
    _mass = kilograms;
    if (_solid)
        _solid->world.MarkStale(*_solid);
}

Vector3 Body::centerOfMass() const
{
    // A centre that was set by hand wins, and without a solid the stored one is all there is.
    // Otherwise the centre belongs to the solid and is read only after an update.
    if (_hasCenterOfMass || !_solid)
        return _centerOfMass;
    game().physics().Update();
    return _solid->centerOfMass.position;
}

void Body::SetCenterOfMass(Vector3 local)
{
    // From here on centerOfMass() returns the given point and no longer asks the solid.
    _hasCenterOfMass = true;
    _centerOfMass = local;
    if (_solid)
        _solid->world.MarkStale(*_solid);
}

Vector3 Body::velocity() const
{
    return _solid && _solid->rigid ? FromBullet(_solid->rigid->getLinearVelocity()) : _velocity;
}

void Body::SetVelocity(Vector3 velocity)
{
    // Stored as well as passed on, so that a body without a rigid still reports the velocity it
    // was given.
    _velocity = velocity;
    if (!_solid || !_solid->rigid)
        return;
    _solid->rigid->setLinearVelocity(ToBullet(velocity));
    // A sleeping rigid would not be moved by its new velocity until something woke it.
    _solid->rigid->activate(true);
}

Vector3 Body::angularVelocity() const
{
    return _solid && _solid->rigid ? FromBullet(_solid->rigid->getAngularVelocity()) : _angularVelocity;
}

void Body::SetAngularVelocity(Vector3 velocity)
{
    _angularVelocity = velocity;
    if (!_solid || !_solid->rigid)
        return;
    _solid->rigid->setAngularVelocity(ToBullet(velocity));
    _solid->rigid->activate(true);
}

// Adds the part that comes from spinning to the velocity of the centre of mass. Turning at 2
// around y, a point 3 along x from the centre gains a velocity of 6 in size along z. The point is
// in world space, so the local centre is brought there first.
Vector3 Body::VelocityAt(Vector3 point) const
{
    const Vector3 center = object().position() + object().rotation() * centerOfMass();
    return velocity() + Cross(angularVelocity(), point - center);
}

void Body::SetKinematic(bool kinematic)
{
    if (_kinematic == kinematic)
        return;
    _kinematic = kinematic;
    if (!_solid)
        return;
    // It is where it was sent: on the way there it would lose what pushes it from now on.
    if (std::exchange(_solid->moves, false))
        object().SetPose(_solid->target.position, _solid->target.rotation);
    _solid->world.MarkStale(*_solid);
}

void Body::SetDetectsCollisions(bool detects)
{
    if (_detectsCollisions == detects)
        return;
    _detectsCollisions = detects;
    if (_solid)
        _solid->world.MarkStale(*_solid);
}

void Body::SetContinuous(bool continuous)
{
    if (_continuous == continuous)
        return;
    _continuous = continuous;
    if (_solid)
        _solid->world.MarkStale(*_solid);
}

// Takes a snapshot of the rigid in world space. Without a rigid only the centre is filled in, from
// the object's position.
Motion Body::motion() const
{
    game().physics().Update();
    if (!_solid || !_solid->rigid)
        return {.center = object().position()};
    const btRigidBody& rigid = *_solid->rigid;
    const btMatrix3x3& inertia = rigid.getInvInertiaTensorWorld();
    const float inverseMass = rigid.getInvMass();
    // The acceleration is the gathered force times the inverse mass, so a force of 20 on a mass of
    // 2 gives 10. Gravity is added after that product because it is already an acceleration and
    // does not depend on mass.
    return {FromBullet(rigid.getWorldTransform().getOrigin()),
            FromBullet(rigid.getLinearVelocity()),
            FromBullet(rigid.getAngularVelocity()),
            FromBullet(rigid.getTotalForce()) * inverseMass +
                (_usesGravity ? game().physics().gravity() : Vector3::Zero),
            inverseMass,
            {FromBullet(inertia[0]), FromBullet(inertia[1]), FromBullet(inertia[2])}};
}

// Takes over only the two velocities and ignores the rest of the motion. It does not check for a
// solid or rigid, so the caller must know that both exist, and it neither wakes the rigid nor
// updates the stored velocities.
void Body::SetMotion(const Motion& motion)
{
    _solid->rigid->setLinearVelocity(ToBullet(motion.velocity));
    _solid->rigid->setAngularVelocity(ToBullet(motion.angularVelocity));
}

void Body::SetFigure(int figure)
{
    if (_figure == figure)
        return;
    _figure = figure;
    if (_solid)
        _solid->world.MarkStale(*_solid);
}

void Body::Sleep()
{
    // The velocities go first because both setters wake the rigid. Putting it to sleep before them
    // would be undone at once.
    SetVelocity({});
    SetAngularVelocity({});
    if (_solid && _solid->rigid)
        _solid->rigid->forceActivationState(ISLAND_SLEEPING);
}

void Body::Wake()
{
    if (_solid && _solid->rigid)
        _solid->rigid->activate(true);
}

// A body without a solid or rigid counts as sleeping.
bool Body::sleeping() const { return !_solid || !_solid->rigid || !_solid->rigid->isActive(); }

// Common path for the linear forces; force and point are in world space. Without a solid, or while
// kinematic, the push is dropped and not kept for later.
void Body::Push(Vector3 force, ForceMode mode, const Vector3* point)
{
    if (!_solid || _kinematic)
        return;
    game().physics().Update();
    btRigidBody& rigid = *_solid->rigid;
    rigid.activate(true);
    // These modes ignore mass, so the force is multiplied by it to cancel Bullet's division: an
    // acceleration of 3 on a mass of 4 is passed as 12.
    const bool byMass = mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange;
    // Impulses change the velocity immediately, while forces are gathered for the coming step. A
    // velocity change with a point goes the second way.
    const bool atOnce = mode == ForceMode::Impulse || (mode == ForceMode::VelocityChange && !point);
    const btVector3 push = ToBullet(byMass ? force * _mass : force);
    // Bullet measures the arm from the centre of mass, which is the origin of the rigid's
    // transform. With no point the arm is zero and the push causes no spin.
    const btVector3 arm = point ? ToBullet(*point) - rigid.getWorldTransform().getOrigin() : btVector3(0, 0, 0);
    if (atOnce)
        rigid.applyImpulse(push, arm);
    else
        rigid.applyForce(push, arm);
}

void Body::AddForce(Vector3 force, ForceMode mode) { Push(force, mode, nullptr); }
void Body::AddLocalForce(Vector3 force, ForceMode mode) { Push(object().rotation() * force, mode, nullptr); }
void Body::AddForceAt(Vector3 force, Vector3 point, ForceMode mode) { Push(force, mode, &point); }
void Body::AddLocalTorque(Vector3 torque, ForceMode mode) { AddTorque(object().rotation() * torque, mode); }

void Body::AddTorque(Vector3 torque, ForceMode mode)
{
    if (!_solid || _kinematic)
        return;
    game().physics().Update();
    btRigidBody& rigid = *_solid->rigid;
    rigid.activate(true);
    const btVector3 turn = ToBullet(torque);
    // Bullet keeps the inverse tensor, so it is inverted back. Multiplying by the inertia cancels
    // it again in the two modes that ignore it, as mass does in Push.
    const btMatrix3x3 inertia = rigid.getInvInertiaTensorWorld().inverse();
    switch (mode)
    {
    case ForceMode::Force: rigid.applyTorque(turn); break;
    case ForceMode::Acceleration: rigid.applyTorque(inertia * turn); break;
    case ForceMode::Impulse: rigid.applyTorqueImpulse(turn); break;
    case ForceMode::VelocityChange: rigid.applyTorqueImpulse(inertia * turn); break;
    }
}

// Pushes the body away from the source at its nearest collider point, fading linearly to nothing
// at the radius. With strength 100, radius 5 and a nearest point 2 away, the push is 60.
void Body::AddExplosion(float strength, Vector3 source, float radius, float lift, ForceMode mode)
{
    if (!_solid)
        return;
    game().physics().Update();
    float nearest = INFINITY;
    Vector3 point = object().position();
    for (const Part& part : _solid->parts)
    {
        const Vector3 closest = part.collider->ClosestPoint(source);
        if (const float distance = Distance(closest, source); distance < nearest)
        {
            nearest = distance;
            point = closest;
        }
    }
    // This also covers a solid without parts, where nearest is still infinite.
    if (radius <= 0 || nearest >= radius)
        return;
    const Vector3 center = FromBullet(_solid->rigid->getWorldTransform().getOrigin());
    // Lift lowers the source for the direction only, which tilts the push upwards; the fading
    // still uses the real distance. A nearest distance of 0 means that the source lies in or on a
    // collider, where the nearest point gives no direction, so the centre is used.
    const Vector3 direction = Normalized((nearest > 0 ? point : center) - (source - Vector3{0, lift, 0}));
    AddForceAt(direction * (strength * (1 - nearest / radius)), point, mode);
}

// Only records where to go; the object does not move here. A later call replaces the target, and
// SetKinematic jumps to one that is still pending.
void Body::MoveTo(Vector3 position, Quaternion rotation)
{
    if (!_solid)
        return;
    _solid->moves = true;
    _solid->target = {position, Normalized(rotation)};
}

// ---- Collider -----------------------------------------------------------------------------------------------

Collider::Collider() : _own(nullptr, &detail::DeleteSolid) {}
Collider::~Collider() = default;

void Collider::WhenEnabled()
{
    object().Follow(Follower::Physics);
    game().physics()._bullet->changed.push_back(this);
}

void Collider::WhenDisabled()
{
    Physics& physics = game().physics();
    physics.Take(*this);
    // Removes every entry, since a collider can be queued more than once: by its own enabling, by
    // Reshape and by a Body enabled above it.
    std::erase(physics._bullet->changed, this);
}

void Collider::SetTrigger(bool trigger)
{
    if (_trigger == trigger)
        return;
    _trigger = trigger;
    Reshape();
}

void Collider::SetFriction(float friction)
{
    if (_friction == friction)
        return;
    // Friction leaves the shape as it is, so the collider stays in its solid and the solid is just
    // marked stale, unlike a trigger change, which goes through Reshape.
    _friction = friction;
    if (_solid)
        _solid->world.MarkStale(*_solid);
}

// Takes the collider out of the world and queues it to be added anew. One that is off needs
// neither, as WhenEnabled queues it later.
void Collider::Reshape()
{
    if (!activeAndEnabled())
        return;
    game().physics().Take(*this);
    game().physics()._bullet->changed.push_back(this);
}

Body* Collider::body() const { return object().FindUp<Body>().get(); }

// Depends on the order of the enum: the mesh kinds must stay at its end, from ConvexMesh on.
bool Collider::isMesh() const { return shape().kind >= ColliderShape::Kind::ConvexMesh; }

// Returns a world-space box as its centre and half its size: corners (0, 0, 0) and (2, 4, 6) give
// (1, 2, 3) for both. A collider without a solid gives an empty box at its object's position.
Bounds Collider::bounds() const
{
    game().physics().Update();
    if (!_solid)
        return {object().position(), {}};
    // A collider with a solid must be among that solid's parts; the search result is used
    // unchecked.
    const Part& part = *std::ranges::find(_solid->parts, this, &Part::collider);
    btVector3 low;
    btVector3 high;
    part.shape->getAabb(ToBullet(PoseOf(_solid->object) * part.local), low, high);
    return {FromBullet((low + high) / 2), FromBullet((high - low) / 2)};
}

namespace
{

// Drops the point onto the triangle's plane and keeps the result if it lies within all three
// edges. Otherwise the nearest of the closest points on the edges is taken.
Vector3 ClosestOnTriangle(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
{
    const Vector3 normal = Normalized(Cross(b - a, c - a));
    const Vector3 flat = p - normal * Dot(p - a, normal);
    const bool inside = Dot(Cross(b - a, flat - a), normal) >= 0 && Dot(Cross(c - b, flat - b), normal) >= 0 &&
                        Dot(Cross(a - c, flat - c), normal) >= 0;
    // With a zero normal all three edge tests read 0 >= 0 and would pass, so a triangle without
    // area is sent on to its edges.
    if (inside && normal != Vector3::Zero)
        return flat;
    const auto onEdge = [&](Vector3 from, Vector3 to) {
        // For an edge from (0, 0, 0) to (4, 0, 0) and the point (1, 3, 0), the share is 4 / 16 =
        // 0.25, which gives (1, 0, 0). An edge without length yields its start.
        const float length = LengthSquared(to - from);
        return length > 0 ? from + (to - from) * Clamp01(Dot(p - from, to - from) / length) : from;
    };
    Vector3 best = onEdge(a, b);
    for (const Vector3 candidate : {onEdge(b, c), onEdge(c, a)})
    {
        if (LengthSquared(candidate - p) < LengthSquared(best - p))
            best = candidate;
    }
    return best;
}

} // namespace

// Works in the collider's own axes around its centre, with the scale applied to the shape and not
// to the point, so distances stay those of the world. A point inside a solid shape comes back as
// it is; a triangle mesh has no inside and gives its surface.
Vector3 Collider::ClosestPoint(Vector3 point) const
{
    using Kind = ColliderShape::Kind;
    const ColliderShape form = shape();
    const Vector3 scale = Magnitude(object().scale());
    const Pose middle = PoseOf(object()) * Pose{Scale(form.center, object().scale()), {}};
    const Vector3 local = Inverse(middle.rotation) * (point - middle.position);
    Vector3 closest = local;
    const float radius = form.radius * std::max(scale.x, scale.z);
    const auto towards = [&](Vector3 core, float distance) {
        return Distance(local, core) > distance ? core + Normalized(local - core) * distance : local;
    };
    switch (form.kind)
    {
    case Kind::Box:
    {
        const Vector3 half = Scale(Magnitude(form.size), scale) / 2;
        closest = {Clamp(local.x, -half.x, half.x), Clamp(local.y, -half.y, half.y), Clamp(local.z, -half.z, half.z)};
        break;
    }
    case Kind::Sphere: closest = towards({}, form.radius * std::max({scale.x, scale.y, scale.z})); break;
    case Kind::Capsule:
    {
        // The height includes both round ends: height 2 and radius 0.5 leave a core line from -0.5
        // to 0.5. A capsule lower than its own width has a core of length 0 and acts as a sphere.
        const float half = std::max(form.height * scale.y / 2 - radius, 0.0f);
        closest = towards({0, Clamp(local.y, -half, half), 0}, radius);
        break;
    }
    case Kind::ConvexMesh:
    case Kind::TriangleMesh:
    {
        const auto& vertices = form.mesh->vertices();
        const auto& indices = form.mesh->indices();
        float best = INFINITY;
        bool inside = form.kind == Kind::ConvexMesh;
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        {
            const auto corner = [&](std::size_t j) {
                return Scale(vertices[indices[i + j]].position, object().scale());
            };
            const Vector3 candidate = ClosestOnTriangle(local, corner(0), corner(1), corner(2));
            const Vector3 normal = Cross(corner(1) - corner(0), corner(2) - corner(0));
            // Inside means behind every face, which needs triangles wound so that this normal
            // points outwards. Its length does not matter, as only the sign is used.
            inside = inside && Dot(local - corner(0), normal) <= 0;
            if (const float distance = LengthSquared(candidate - local); distance < best)
            {
                best = distance;
                closest = candidate;
            }
        }
        if (inside)
            closest = local;
        break;
    }
    }
    return middle.position + middle.rotation * closest;
}

// ---- Spring joint -------------------------------------------------------------------------------------------

void SpringJoint::WhenEnabled() { game().physics()._bullet->springs.push_back(this); }

void SpringJoint::WhenDisabled() { std::erase(game().physics()._bullet->springs, this); }

// Applies one step's impulse that pulls the anchors together or pushes them apart. The own body
// must have a rigid. Without a connected body, connectedAnchor is a fixed point in the world.
void SpringJoint::Solve(Body& own, float step) const
{
    btRigidBody& a = *own._solid->rigid;
    const Body* const other = connectedBody.get();
    btRigidBody* const b = other && other->_solid && other->_solid->rigid ? other->_solid->rigid.get() : nullptr;
    const Vector3 from = own.object().ToWorldPoint(anchor);
    const Vector3 to = other ? other->object().ToWorldPoint(connectedAnchor) : connectedAnchor;
    const float distance = Distance(from, to);
    // Between the two limits the spring is slack. With limits 1 and 3, a distance of 5 gives 2, a
    // distance of 0.5 gives -0.5 and a distance of 2 gives 0.
    const float stretch = distance > maxDistance ? distance - maxDistance : std::min(distance - minDistance, 0.0f);
    // Anchors that coincide have no direction to act along, and the division below would fail.
    if (stretch == 0 || distance < 1e-5f)
        return;
    const btVector3 axis = ToBullet((to - from) / distance);
    const btVector3 arm = ToBullet(from) - a.getWorldTransform().getOrigin();
    const btVector3 otherArm = b ? ToBullet(to) - b->getWorldTransform().getOrigin() : btVector3(0, 0, 0);
    // The speed at which the anchors approach each other; it is subtracted below, so a spring that
    // is already closing is pushed less.
    const float speed =
        a.getVelocityInLocalPoint(arm).dot(axis) - (b ? b->getVelocityInLocalPoint(otherArm).dot(axis) : 0.0f);
    // Solved for the end of the step: an explicit spring would explode with light bodies.
    const float softness = step * (damper + step * spring);
    if (softness <= 0)
        return;
    // How much speed a unit of impulse yields along the axis. A static or kinematic partner adds
    // nothing, as if infinitely heavy, though its motion still counts in the speed.
    const float lightness = a.computeImpulseDenominator(a.getWorldTransform().getOrigin() + arm, axis) * massScale +
                            (b && !b->isStaticOrKinematicObject()
                                 ? b->computeImpulseDenominator(b->getWorldTransform().getOrigin() + otherArm, axis)
                                 : 0.0f);
    // With step 0.02, spring 100 and damper 3 the softness is 0.1. A stretch of 0.5 at rest then
    // aims for a speed of 10, and a lightness of 1 gives 10 / (1 + 10), about 0.91.
    const float impulse = (stretch * step * spring / softness - speed) / (lightness + 1 / softness);
    a.activate(true);
    // massScale also multiplied this body's share of the lightness, so both places must change
    // together. The partner gets the unscaled impulse.
    a.applyImpulse(axis * (impulse * massScale), arm);
    if (b && !b->isStaticOrKinematicObject())
        b->applyImpulse(axis * -impulse, otherArm);
}

// The fields are bound directly, past the setters, so writing one this way does not mark a solid
// stale. Velocities are not listed.
REFLECT(Body, Component)
{
    type.Field("mass", &Body::_mass);
    type.Field("drag", &Body::_drag);
    type.Field("angularDrag", &Body::_angularDrag);
    type.Field("usesGravity", &Body::_usesGravity);
    type.Field("kinematic", &Body::_kinematic);
    type.Field("detectsCollisions", &Body::_detectsCollisions);
    type.Field("continuous", &Body::_continuous);
    type.Field("hasCenterOfMass", &Body::_hasCenterOfMass);
    type.Field("centerOfMass", &Body::_centerOfMass);
}

// Trigger and friction are repeated for each collider type, because each is registered on top of
// Component and not of Collider.
REFLECT(BoxCollider, Component)
{
    FIELDS(BoxCollider, center, size)
    type.Field("trigger", &BoxCollider::_trigger);
    type.Field("friction", &BoxCollider::_friction);
}

REFLECT(SphereCollider, Component)
{
    FIELDS(SphereCollider, center, radius)
    type.Field("trigger", &SphereCollider::_trigger);
    type.Field("friction", &SphereCollider::_friction);
}

REFLECT(CapsuleCollider, Component)
{
    FIELDS(CapsuleCollider, center, radius, height)
    type.Field("trigger", &CapsuleCollider::_trigger);
    type.Field("friction", &CapsuleCollider::_friction);
}

REFLECT(MeshCollider, Component)
{
    FIELDS(MeshCollider, mesh, convex)
    type.Field("trigger", &MeshCollider::_trigger);
    type.Field("friction", &MeshCollider::_friction);
}

REFLECT(SpringJoint, Component)
{
    FIELDS(SpringJoint, anchor, connectedAnchor, minDistance, maxDistance, spring, damper, massScale)
    type.Field("connectedBody", &SpringJoint::connectedBody).Optional();
}

} // namespace platform
