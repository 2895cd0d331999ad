#pragma once

#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/picture/mesh.h"
#include "platform/scene/layers.h"

#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>
#include <algorithm>
#include <btBulletDynamicsCommon.h>
#include <map>
#include <unordered_map>

namespace platform
{

inline btVector3 ToBullet(Vector3 vector) { return {vector.x, vector.y, vector.z}; }
inline btQuaternion ToBullet(Quaternion q) { return {q.x, q.y, q.z, q.w}; }
inline Vector3 FromBullet(const btVector3& vector) { return {vector.x(), vector.y(), vector.z()}; }
inline Quaternion FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

/// Round edges that the library adds to forms; small ones keep crates from floating.
inline constexpr float Margin = 0.01f;
/// Bodies that touch are this close at most.
inline constexpr float TouchDistance = 0.005f;

struct Pose
{
    Vector3 position;
    Quaternion rotation;

    Pose operator*(const Pose& inner) const
    {
        return {position + rotation * inner.position, rotation * inner.rotation};
    }
    Pose inverse() const { return {-(Inverse(rotation) * position), Inverse(rotation)}; }
    bool IsTurnedLike(const Pose& other) const
    {
        // Rounded rotations are not quite of length 1.
        const float both = Dot(rotation, rotation) * Dot(other.rotation, other.rotation);
        const float shared = Dot(rotation, other.rotation);
        return shared * shared > both * 0.999998f;
    }
    bool operator==(const Pose& other) const { return position == other.position && IsTurnedLike(other); }
};

inline Pose Lerp(const Pose& from, const Pose& to, float share)
{
    return {Lerp(from.position, to.position, share), Slerp(from.rotation, to.rotation, share)};
}

inline btTransform ToBullet(const Pose& pose) { return btTransform(ToBullet(pose.rotation), ToBullet(pose.position)); }
inline Pose FromBullet(const btTransform& t) { return {FromBullet(t.getOrigin()), FromBullet(t.getRotation())}; }
inline Pose PoseOf(const Object& object) { return {object.position(), object.rotation()}; }

inline Vector3 Magnitude(Vector3 v) { return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)}; }

namespace detail
{

/// One part of a solid: a collider's form as it stands in the body.
struct Part
{
    Collider* collider;
    std::unique_ptr<btCollisionShape> shape;
    Vector3 scale;
    /// From the middle of the form to the object that carries the solid.
    Pose local;
};

/// One thing in the physics library's world: a body with its colliders, or a collider that has none.
struct Solid
{
    Physics::Bullet& world;
    Object& object;
    Body* body;
    std::vector<Part> parts;
    btCompoundShape compound{true};
    std::unique_ptr<btRigidBody> rigid;
    Pose centerOfMass;
    /// The object's pose as last written or read here, but for the picture.
    Pose pose;
    /// Before the last step.
    Pose poseBefore;
    /// The object's pose for the picture.
    Pose shown;
    bool moved = false;
    bool trigger = false;
    bool character = false;
    bool inWorld = false;
    bool stale = true;

    Vector3 velocityBefore;
    Vector3 angularVelocityBefore;
    bool moves = false;
    /// Steps for which it still counts as one that moves.
    int stepsToRest = 0;
    Pose target;
    /// The object does not stand where the body is: it is placed when somebody finds it.
    bool late = false;

    /// Volumes only: who is inside, a body or a collider without one.
    struct Inside
    {
        Handle<Component> party;
        Visitor visitor;
    };
    std::vector<Inside> inside;

    Solid(Physics::Bullet& bullet, Object& owner, Body* itsBody) : world(bullet), object(owner), body(itsBody) {}
    ~Solid();

    bool dynamic() const { return body && !body->kinematic(); }
    Component& party() const { return body ? static_cast<Component&>(*body) : *parts.front().collider; }
    Collider& colliderAt(int index) const
    {
        return *parts[index >= 0 && index < int(parts.size()) ? std::size_t(index) : 0].collider;
    }
    void Remove();
    void Insert();
    void PlaceObject()
    {
        if (!std::exchange(late, false))
            return;
        shown = pose;
        object.SetPose(pose.position, pose.rotation);
    }
    void SetPose(const Pose& placed)
    {
        pose = poseBefore = shown = placed;
        moved = false;
        PlaceRigid(placed);
    }
    void PlaceRigid(const Pose& placed)
    {
        const btTransform transform = ToBullet(placed * centerOfMass);
        rigid->setWorldTransform(transform);
        // The same before and after: a placement gives no velocity.
        rigid->setInterpolationWorldTransform(transform);
    }
};

} // namespace detail

using detail::Part;
using detail::Solid;

inline Solid& SolidOf(const btCollisionObject* object) { return *static_cast<Solid*>(object->getUserPointer()); }

inline Solid& SolidOf(const btBroadphaseProxy* proxy)
{
    return SolidOf(static_cast<const btCollisionObject*>(proxy->m_clientObject));
}

struct LayerFilter : btOverlapFilterCallback
{
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override
    {
        return (a->m_collisionFilterGroup & b->m_collisionFilterMask) != 0 && Meet(SolidOf(a), SolidOf(b));
    }
    static bool Meet(const Solid& a, const Solid& b)
    {
        const int figureOfA = a.body ? a.body->figure() : 0;
        const int figureOfB = b.body ? b.body->figure() : 0;
        if (figureOfA != 0 && figureOfA == figureOfB)
            return false;
        return a.dynamic() || b.dynamic() || (a.body && b.body && (figureOfA == 0) != (figureOfB == 0));
    }
};

/// The library has one quality for all; this solver asks the bodies for theirs.
class Solver : public btSequentialImpulseConstraintSolver
{
protected:
    using Objects = btCollisionObject**;
    using Manifolds = btPersistentManifold**;
    using Constraints = btTypedConstraint**;

    btScalar solveGroupCacheFriendlyIterations(Objects bodies, int count, Manifolds manifolds, int manifoldCount,
                                               Constraints constraints, int constraintCount,
                                               const btContactSolverInfo& info, btIDebugDraw* drawer) override;
    void solveGroupCacheFriendlySplitImpulseIterations(Objects bodies, int count, Manifolds manifolds,
                                                       int manifoldCount, Constraints constraints, int constraintCount,
                                                       const btContactSolverInfo& info, btIDebugDraw* drawer) override;
    btScalar solveGroupCacheFriendlyFinish(Objects bodies, int count, const btContactSolverInfo& info) override;
};

/// In each step the library goes through all that stands in the world, and through every part of every figure as if
/// it might spin. Only bodies move by themselves.
class DynamicWorld : public btDiscreteDynamicsWorld
{
public:
    DynamicWorld(btDispatcher& dispatcher, btBroadphaseInterface& broadphase, btConstraintSolver& solver,
                 btCollisionConfiguration& configuration, const std::vector<Solid*>& bodies)
        : btDiscreteDynamicsWorld(&dispatcher, &broadphase, &solver, &configuration), _bodies(bodies)
    {
    }
    void updateAabbs() override;

protected:
    void saveKinematicState(btScalar step) override;

private:
    const std::vector<Solid*>& _bodies;
};

struct Physics::Bullet
{
    explicit Bullet(Game& theGame) : game(theGame)
    {
        broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
        // All pairs in each step, or who was put elsewhere goes on touching whom he has left.
        broadphase.m_cupdates = 100;
        world.setForceUpdateAllAabbs(false);
        volumes.setForceUpdateAllAabbs(false);
        world.getSolverInfo().m_splitImpulse = true;
        world.setGravity({0, 0, 0});
        rayMask = game.layers().rayMask();
    }

    Game& game;
    LayerFilter filter;
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    Solver solver;
    std::vector<Solid*> bodies;
    DynamicWorld world{dispatcher, broadphase, solver, configuration, bodies};
    btDbvtBroadphase volumeBroadphase;
    btCollisionWorld volumes{&dispatcher, &volumeBroadphase, &configuration};
    int rayMask = -1;

    std::vector<Solid*> triggers;
    /// Switched on or changed since the last update.
    std::vector<Collider*> changed;
    std::vector<Solid*> stale;
    std::vector<const SpringJoint*> springs;
    struct Limb
    {
        const LimbJoint* joint;
        /// None until the next step after one of both bodies was made anew.
        std::unique_ptr<btGeneric6DofSpring2Constraint> constraint;
    };
    std::vector<Limb> limbs;
    bool updating = false;

    /// Triangles are shared by all colliders of a mesh.
    struct Triangles
    {
        btTriangleIndexVertexArray arrays;
        std::unique_ptr<btBvhTriangleMeshShape> shape;
    };
    std::unordered_map<const Mesh*, std::unique_ptr<Triangles>> triangles;

    struct Touch
    {
        Solid* a;
        Solid* b;
        Life lifeOfA;
        Life lifeOfB;
        Contact contactOfA;
        Contact contactOfB;
        bool heardByA;
        bool heardByB;
        unsigned step;
        bool isNew;
    };
    /// Keyed by the ids of both sides, and told in their order: ids only grow, by how much also depends on the picture.
    using Touches = std::map<std::uint64_t, Touch>;
    Touches touches;
    /// Of colliders on objects below their body's: side a is the collider's, side b hears nothing.
    Touches partTouches;

    /// Handlers may change anything: what there is to say is written down first.
    struct ContactReport
    {
        Handle<Object> listener;
        Life own;
        Life other;
        Contact contact;
        void (ContactListener::*call)(const Contact&);
    };
    std::vector<ContactReport> reports;
    /// After a step: who touches whom, with what there is to say of it.
    void FindTouches();
    /// With the deepest point.
    void Touched(Solid& a, Solid& b, const btManifoldPoint& point, Vector3 impulse);
    void TouchPart(Solid& own, Solid& other, const Contact& contact);
    void Gather(Touches& among);
    unsigned step = 0;

    btCollisionWorld& WorldOf(const Solid& solid) { return solid.trigger ? volumes : world; }
    void MarkStale(Solid& solid)
    {
        if (!solid.stale || std::ranges::find(stale, &solid) == stale.end())
            stale.push_back(&solid);
        solid.stale = true;
    }
    void Connect(Limb& limb);
    /// Before each step.
    void Solve(Limb& limb);
    void Disconnect(Limb& limb);
    btBvhTriangleMeshShape* TrianglesOf(const Mesh& mesh);
    /// Puts the solid's parts together; the form belongs to it.
    static btCollisionShape& Assemble(Solid& solid);
    /// In place of the one before, without its velocity.
    static void MakeRigid(Solid& solid, btCollisionShape& shape);
    std::unique_ptr<btCollisionShape> MakeShape(const ColliderShape& form, Vector3 scale);
};

} // namespace platform
