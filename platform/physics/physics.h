#pragma once

#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

namespace platform
{

class Body;
class Collider;
class Mesh;
class Physics;

namespace detail
{
struct Solid;
void DeleteSolid(Solid* solid);
} // namespace detail

ENUMERATION(ForceMode,
            /// Newtons, over the next step.
            Force,
            /// Metres a second squared, whatever the mass.
            Acceleration,
            /// Newton seconds, at once.
            Impulse,
            /// Metres a second, whatever the mass.
            VelocityChange)

/// What one side of a touch is told. Velocities are those from before the solver: bodies have bounced already.
struct Contact
{
    // Null at the end of a touch whose body has lost all its colliders.
    Collider* own = nullptr;
    Collider* other = nullptr;
    /// Null for scenery and for the walking character.
    Body* otherBody = nullptr;
    /// The other body's object, else the collider's.
    Object* transform = nullptr;
    Vector3 point;
    /// From the other into this one.
    Vector3 normal;
    Vector3 impulse;
    Vector3 ownVelocity;
    Vector3 otherVelocity;

    Vector3 relativeVelocity() const { return otherVelocity - ownVelocity; }
};

/// Components that hear touches: one on the body's object hears one begin for each other body, or for each other
/// collider without a body; one on a child collider's object hears that collider's own, once for
/// each body or collider too. Handlers may switch off, move or destroy either side.
class ContactListener
{
public:
    virtual ~ContactListener() = default;
    virtual void OnContactBegin(const Contact& /*contact*/) {}
    virtual void OnContactStay(const Contact& /*contact*/) {}
    virtual void OnContactEnd(const Contact& /*contact*/) {}
};

/// What a volume is told of a body or character inside it.
struct Visitor
{
    Collider* collider = nullptr;
    Body* body = nullptr;
    /// The body's object, else the collider's.
    Object* transform = nullptr;
};

/// Components beside a trigger collider: one enter when the first collider of a body touches, one exit when the last
/// has left. Switching off either side reports no exit.
class VolumeListener
{
public:
    virtual ~VolumeListener() = default;
    virtual void OnVolumeEnter(const Visitor& /*visitor*/) {}
    virtual void OnVolumeExit(const Visitor& /*visitor*/) {}
};

/// How carefully touches of a body are solved. Bodies that touch each other share the highest numbers among them.
struct SolverSettings
{
    /// Rounds in which overlaps are pushed apart, and in which velocities are settled.
    int iterations = 6;
    int velocityIterations = 6;
    /// Metres a second at which an overlap is pushed apart at most.
    float pushSpeed = 10;

    bool operator==(const SolverSettings&) const = default;
};

/// How a body moves, in numbers: for who pushes at it many times within one step.
struct Motion
{
    /// The centre of mass, in the world.
    Vector3 center;
    Vector3 velocity;
    Vector3 angularVelocity;
    /// What gravity and the forces given so far will add in the next step, in metres a second squared.
    Vector3 acceleration;
    float inverseMass = 0;
    /// Rows, along the world's axes.
    std::array<Vector3, 3> inverseInertia;

    Vector3 VelocityAt(Vector3 point) const { return velocity + Cross(angularVelocity, point - center); }
    Vector3 SpinFrom(Vector3 turn) const
    {
        return {Dot(inverseInertia[0], turn), Dot(inverseInertia[1], turn), Dot(inverseInertia[2], turn)};
    }
    /// Newton seconds.
    void Push(Vector3 impulse, Vector3 point)
    {
        velocity += impulse * inverseMass;
        angularVelocity += SpinFrom(Cross(point - center, impulse));
    }
    /// How much a newton second along this direction changes the point's speed along it.
    float ResponseAt(Vector3 point, Vector3 direction) const
    {
        const Vector3 arm = point - center;
        return inverseMass + Dot(Cross(SpinFrom(Cross(arm, direction)), arm), direction);
    }
};

/// Moves an object under forces, with all colliders on and below it, down to the next body.
class Body : public Component
{
    REFLECTED(Body)
public:
    Body();
    ~Body() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

    float mass() const { return _mass; }
    void SetMass(float kilograms);
    /// Relative to the object; the middle of the colliders unless it was set.
    Vector3 centerOfMass() const;
    void SetCenterOfMass(Vector3 local);

    Vector3 velocity() const;
    void SetVelocity(Vector3 velocity);
    /// Radians a second.
    Vector3 angularVelocity() const;
    void SetAngularVelocity(Vector3 velocity);
    Vector3 VelocityAt(Vector3 point) const;
    float drag() const { return _drag; }
    void SetDrag(float drag) { _drag = drag; }
    float angularDrag() const { return _angularDrag; }
    void SetAngularDrag(float drag) { _angularDrag = drag; }
    bool usesGravity() const { return _usesGravity; }
    void SetUsesGravity(bool uses) { _usesGravity = uses; }
    /// Moved by the game only; pushes others.
    bool kinematic() const { return _kinematic; }
    void SetKinematic(bool kinematic);
    bool detectsCollisions() const { return _detectsCollisions; }
    void SetDetectsCollisions(bool detects);
    /// Sweeps, so that a fast body stops at a thin wall.
    bool continuous() const { return _continuous; }
    void SetContinuous(bool continuous);
    const SolverSettings& solver() const { return _solver; }
    /// `{}` puts the usual ones back.
    void SetSolver(const SolverSettings& settings) { _solver = settings; }
    Motion motion() const;
    /// Takes over both velocities, and wakes nobody.
    void SetMotion(const Motion& motion);
    /// The number of the figure whose many parts it is one of, or 0. Parts of one figure pass through each other;
    /// kinematic ones hear touches of other kinematic bodies, and their objects follow only when a query or touch finds
    /// them. Volumes take no notice of parts.
    int figure() const { return _figure; }
    void SetFigure(int figure);
    void Sleep();
    void Wake();
    bool sleeping() const;

    void AddForce(Vector3 force, ForceMode mode = ForceMode::Force);
    /// Along the body's own axes.
    void AddLocalForce(Vector3 force, ForceMode mode = ForceMode::Force);
    /// A velocity change at a point goes in as an acceleration.
    void AddForceAt(Vector3 force, Vector3 point, ForceMode mode = ForceMode::Force);
    void AddTorque(Vector3 torque, ForceMode mode = ForceMode::Force);
    void AddLocalTorque(Vector3 torque, ForceMode mode = ForceMode::Force);
    /// Pushes away from the source lowered by `lift` metres, and fades to 0 at the radius.
    void AddExplosion(float strength, Vector3 source, float radius, float lift, ForceMode mode = ForceMode::Force);

    /// Goes there in the next step and reads as moving, unlike a placement through the object.
    void MoveTo(Vector3 position, Quaternion rotation);
    void MoveTo(Vector3 position) { MoveTo(position, object().rotation()); }

private:
    friend Physics;
    friend class SpringJoint;
    void Push(Vector3 force, ForceMode mode, const Vector3* point);

    float _mass = 1;
    float _drag = 0;
    float _angularDrag = 0.05f;
    bool _usesGravity = true;
    bool _kinematic = false;
    bool _detectsCollisions = true;
    bool _continuous = false;
    int _figure = 0;
    bool _hasCenterOfMass = false;
    Vector3 _centerOfMass;
    SolverSettings _solver;
    /// Kept while the body is out of the world.
    Vector3 _velocity;
    Vector3 _angularVelocity;

    /// Null while the body is out of the world.
    std::unique_ptr<detail::Solid, void (*)(detail::Solid*)> _solid;
};

/// The form of a collider, in the space of its object.
struct ColliderShape
{
    enum class Kind
    {
        Box,
        Sphere,
        /// Upright, its height with the caps.
        Capsule,
        ConvexMesh,
        TriangleMesh,
    };
    Kind kind = Kind::Box;
    Vector3 center;
    Vector3 size{1, 1, 1};
    float radius = 0.5f;
    float height = 2;
    const Mesh* mesh = nullptr;
};

/// A solid form, or a volume that only notices who is inside.
class Collider : public Component
{
public:
    static constexpr float UsualFriction = 0.6f;

    Collider();
    ~Collider() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

    bool trigger() const { return _trigger; }
    void SetTrigger(bool trigger);
    /// Two that touch multiply theirs; 0 slides on everything.
    float friction() const { return _friction; }
    void SetFriction(float friction);
    /// Along the world's axes.
    Bounds bounds() const;
    /// The body that it belongs to, or null.
    Body* body() const;
    /// On or in the collider; the point itself inside.
    Vector3 ClosestPoint(Vector3 point) const;
    bool isMesh() const;

    virtual ColliderShape shape() const = 0;

protected:
    friend Physics;
    friend Body;
    /// The form has changed.
    void Reshape();
    /// The walking character is solid for bodies but moves by itself.
    virtual bool isCharacter() const { return false; }
    virtual Vector3 ownVelocity() const { return {}; }

    bool _trigger = false;
    float _friction = UsualFriction;

private:
    friend struct detail::Solid;
    /// The collider's own place in the world, when it has no body.
    std::unique_ptr<detail::Solid, void (*)(detail::Solid*)> _own;
    /// Where the collider is solid now: its own, or its body's.
    detail::Solid* _solid = nullptr;
};

class BoxCollider : public Collider
{
    REFLECTED(BoxCollider)
public:
    Vector3 center;
    Vector3 size{1, 1, 1};
    ColliderShape shape() const override { return {ColliderShape::Kind::Box, center, size}; }
};

class SphereCollider : public Collider
{
    REFLECTED(SphereCollider)
public:
    Vector3 center;
    float radius = 0.5f;
    ColliderShape shape() const override { return {ColliderShape::Kind::Sphere, center, {}, radius}; }
};

class CapsuleCollider : public Collider
{
    REFLECTED(CapsuleCollider)
public:
    Vector3 center;
    float radius = 0.5f;
    float height = 2;
    ColliderShape shape() const override { return {ColliderShape::Kind::Capsule, center, {}, radius, height}; }
};

/// Triangles for scenery; convex for what moves.
class MeshCollider : public Collider
{
    REFLECTED(MeshCollider)
public:
    Mesh* mesh = nullptr;
    bool convex = false;
    ColliderShape shape() const override
    {
        using Kind = ColliderShape::Kind;
        return {convex ? Kind::ConvexMesh : Kind::TriangleMesh, {}, {}, 0, 0, mesh};
    }
};

/// Holds the body at a distance from a point of another body, or of the world: no force between both distances.
class SpringJoint : public Component
{
    REFLECTED(SpringJoint)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    Vector3 anchor;
    Handle<Body> connectedBody;
    /// In the connected body's space, or in the world's.
    Vector3 connectedAnchor;
    float minDistance = 0;
    float maxDistance = 0;
    float spring = 10;
    float damper = 0.2f;
    /// Factor on the own body's inverse mass.
    float massScale = 1;

private:
    friend Physics;
    void Solve(Body& own, float step) const;
};

/// Hangs the body on another one at the place where its object stands, so that it turns there like a limb.
class LimbJoint : public Component
{
    REFLECTED(LimbJoint)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    Handle<Body> connectedBody;
    /// How far it turns away from how the connected body stands, in degrees about that one's axes.
    Vector3 minAngles;
    Vector3 maxAngles;
    /// Newton metres against every turn.
    float stiffness = 2;
    /// Rounds in which the joint is solved.
    int iterations = 10;
};

/// A straight way from one point to another.
struct Segment
{
    Vector3 from;
    Vector3 path;
};

/// What a cast has met. The pointers hold until the end of the frame; keep handles for longer.
struct RayHit
{
    Vector3 point;
    Vector3 normal;
    float distance = 0;
    Collider* collider = nullptr;
    Body* body = nullptr;
    /// The body's object, else the collider's.
    Object* transform = nullptr;

    explicit operator bool() const { return collider != nullptr; }
};

/// How an upright capsule stands in solid forms that do not give way.
struct Overlap
{
    enum class With
    {
        Scenery,
        /// What the game moves: bodies of its own and other characters.
        Movers,
    };
    /// The shortest way out of the deepest.
    Vector3 out;
    Collider* collider = nullptr;

    explicit operator bool() const { return collider != nullptr; }
};

enum class Triggers
{
    Skipped,
    Included,
};

/// The bodies and colliders of a game. Queries see every pose written so far, allocate nothing, and skip a collider
/// in which they start.
class Physics
{
public:
    explicit Physics(Game& game);
    ~Physics();

    Vector3 gravity() const { return _gravity; }

    /// Without a mask rays see every layer that the project does not mark as passed by rays.
    RayHit Ray(Vector3 origin, Vector3 direction, float length, int mask, Triggers triggers = Triggers::Skipped);
    RayHit Ray(Vector3 origin, Vector3 direction, float length);
    /// Past one body with all its colliders: for casts that begin among them.
    RayHit Ray(Vector3 origin, Vector3 direction, float length, int mask, const Body& ignored);
    /// Several short ones close to each other, such as those of a car's wheels: what is near is looked for once.
    void Rays(std::span<const Segment> rays, int mask, const Body& ignored, std::span<RayHit> hits);
    /// Against one collider only.
    RayHit Ray(const Collider& collider, Vector3 origin, Vector3 direction, float length);
    /// Nearest first, at most as many as fit.
    int RayAll(Vector3 origin, Vector3 direction, float length, int mask, std::span<RayHit> hits,
               Triggers triggers = Triggers::Skipped);
    bool LineBlocked(Vector3 from, Vector3 to, int mask);
    /// The distance is that of the sphere's centre.
    RayHit SphereCast(Vector3 origin, float radius, Vector3 direction, float length, int mask,
                      Triggers triggers = Triggers::Skipped);
    /// An upright capsule; `ignored` is the one that asks, and it passes all of what `passed` belongs to.
    RayHit CapsuleCast(Vector3 center, float radius, float height, Vector3 direction, float length, int mask,
                       const Collider* ignored, const Collider* passed = nullptr);
    /// Every collider that touches, in order of creation, at most as many as fit.
    int OverlapSphere(Vector3 center, float radius, int mask, std::span<Collider*> touching,
                      Triggers triggers = Triggers::Skipped);

    Overlap DeepestOverlap(Vector3 center, float radius, float height, int mask, const Collider* ignored,
                           Overlap::With with);

    // The loop's side.

    /// Takes back what Show did: steps begin where the last one ended.
    void BeginSteps();
    void Step(float seconds);
    /// Places what moves between its last two steps, at a share of the way, so that it moves evenly in frames of any
    /// length. For queries and forces it stays where the last step left it.
    void Show(float share);

private:
    friend Body;
    friend Collider;
    friend LimbJoint;
    friend SpringJoint;
    friend struct detail::Solid;
    struct Bullet;

    /// Brings the physics world in line with every pose, switch and form written since.
    void Update();
    void Place(Body& body);
    void Place(Collider& collider);
    void Take(Collider& collider);
    void Rebuild(detail::Solid& solid);
    void BeforeStep(float seconds);
    void AfterStep(float seconds);
    void ReportContacts();
    void ReportVolumes();

    Game& _game;
    Vector3 _gravity{0, -9.81f, 0};
    std::unique_ptr<Bullet> _bullet;
};

} // namespace platform
