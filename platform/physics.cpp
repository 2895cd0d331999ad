/*
 * Keeps a Bullet world in step with the scene's bodies and colliders and answers queries in it. A
 * Solid stands for each enabled body with its colliders, and for a trigger, a character or a
 * collider without a body. Many setters and hooks just put things on the lists of changed
 * colliders and stale solids; Physics::Update works these off before a step or a query. A step
 * lets Bullet move the bodies, writes their poses back to the objects and then tells listeners
 * about contacts and volumes. Triggers sit in a second world that is searched but not stepped.
 */
#include "platform/physics.h"

#include "platform/game.h"
#include "platform/layers.h"
#include "platform/mesh.h"

#include <algorithm>
#include <btBulletDynamicsCommon.h>
#include <unordered_map>

namespace platform
{
namespace
{

btVector3 ToBullet(Vector3 vector) { return {vector.x, vector.y, vector.z}; }
btQuaternion ToBullet(Quaternion q) { return {q.x, q.y, q.z, q.w}; }
Vector3 FromBullet(const btVector3& vector) { return {vector.x(), vector.y(), vector.z()}; }
Quaternion FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

/// Round edges that the library adds to forms; small ones keep crates from floating.
constexpr float Margin = 0.01f;
/// Bodies that touch are this close at most.
constexpr float TouchDistance = 0.005f;

struct Pose
{
    Vector3 position;
    Quaternion rotation;

    // The inner pose is given in the space of this one: a pose at (10, 0, 0) times one at (0, 1,
    // 0), both unturned, is at (10, 1, 0). The order matters as soon as one of them turns.
    Pose operator*(const Pose& inner) const { return {position + rotation * inner.position, rotation * inner.rotation}; }
    Pose inverse() const { return {-(Inverse(rotation) * position), Inverse(rotation)}; }
    bool operator==(const Pose& other) const
    {
        // A quaternion and its negative are the same turn, hence the absolute value. The limit
        // lets turns of under about 0.16 degrees count as none, so rounding on the way through
        // Bullet and back does not look like a move.
        return position == other.position && std::fabs(Dot(rotation, other.rotation)) > 0.999999f;
    }
};

btTransform ToBullet(const Pose& pose) { return btTransform(ToBullet(pose.rotation), ToBullet(pose.position)); }
Pose FromBullet(const btTransform& t) { return {FromBullet(t.getOrigin()), FromBullet(t.getRotation())}; }
Pose PoseOf(const Object& object) { return {object.position(), object.rotation()}; }

Vector3 Magnitude(Vector3 v) { return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)}; }

} // namespace

namespace detail
{

/// One part of a solid: a collider's form as it stands in the body.
struct Part
{
    // Not owned: the collider takes its part out through Physics::Take when it is disabled.
    Collider* collider;
    std::unique_ptr<btCollisionShape> shape;
    // The scale the shape was made with. When the object's differs, Place makes a new shape.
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
    // Used for several parts or for a body with a given centre of mass. It only points to the
    // shapes, so a shape must leave it before the part that owns it goes.
    btCompoundShape compound{true};
    // Empty until the first Rebuild, and replaced by each later one, so no pointer to it may be
    // kept across an Update.
    std::unique_ptr<btRigidBody> rigid;
    // Relative to the object. Bullet keeps a body's transform at its centre of mass, so that
    // transform is pose * centerOfMass, and the way back multiplies by the inverse.
    Pose centerOfMass;
    /// The object's pose as last written or read here.
    Pose pose;
    bool trigger = false;
    bool character = false;
    bool inWorld = false;
    // True from the start though on no list yet; MarkStale allows for that.
    bool stale = true;

    // Speeds as they were just before the step, since a contact is reported afterwards, when the
    // impact has already changed them.
    Vector3 velocityBefore;
    Vector3 angularVelocityBefore;
    bool moves = false;
    Pose target;

    /// Volumes only: who is inside, by the id of the body or collider.
    struct Inside
    {
        int id;
        Handle<Component> party;
        Visitor visitor;
    };
    std::vector<Inside> inside;

    Solid(Physics::Bullet& bullet, Object& owner, Body* itsBody) : world(bullet), object(owner), body(itsBody) {}
    ~Solid();

    bool dynamic() const { return body && !body->kinematic(); }
    // Who it is to the outside. Without a body the one collider stands for it, so parts must not
    // be empty then.
    Component& party() const { return body ? static_cast<Component&>(*body) : *parts.front().collider; }
    Collider& colliderAt(int index) const
    {
        // Rebuild adds the compound's children in the order of parts, so the index of a child is
        // that of its part. Other numbers, such as -1 or a triangle's in a single mesh, lead to
        // the first part.
        return *parts[index >= 0 && index < int(parts.size()) ? std::size_t(index) : 0].collider;
    }
    void Remove();
    void Insert();
    // Needs rigid. Speeds stay as they were, and the bounds in the broad phase are the caller's to
    // update.
    void SetPose(const Pose& placed)
    {
        pose = placed;
        const btTransform transform = ToBullet(placed * centerOfMass);
        rigid->setWorldTransform(transform);
        // The same before and after: a placement gives no velocity.
        rigid->setInterpolationWorldTransform(transform);
    }
};

// The deleter of the pointers in Body and Collider, so that only the code here has to know the
// whole type.
void DeleteSolid(Solid* solid)
{
    delete solid;
}

} // namespace detail

using detail::Part;
using detail::Solid;

namespace
{

// Rebuild sets the user pointer on each object before it enters a world, so whatever a world hands
// back leads to its Solid.
Solid& SolidOf(const btCollisionObject* object)
{
    return *static_cast<Solid*>(object->getUserPointer());
}

Solid& SolidOf(const btBroadphaseProxy* proxy)
{
    return SolidOf(static_cast<const btCollisionObject*>(proxy->m_clientObject));
}

// Replaces Bullet's own test for pairs. One side must be able to give way: two kinematic bodies,
// or a character and scenery, make no contact at all. The layers are asked in one direction, which
// is enough as long as their masks agree both ways.
struct LayerFilter : btOverlapFilterCallback
{
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override
    {
        return (a->m_collisionFilterGroup & b->m_collisionFilterMask) != 0 &&
               (SolidOf(a).dynamic() || SolidOf(b).dynamic());
    }
};

} // namespace

// The worlds keep pointers to the dispatcher, the broad phases and the solver, so the order of
// members matters: they are made from top to bottom and destroyed from bottom to top.
struct Physics::Bullet
{
    explicit Bullet(Game& theGame) : game(theGame)
    {
        broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
        // Bullet then refreshes the bounds of active objects only, which spares work for scenery
        // at rest. Whoever moves another object by hand must call updateSingleAabb.
        world.setForceUpdateAllAabbs(false);
        volumes.setForceUpdateAllAabbs(false);
        // Pushes overlapping bodies apart without leaving them the speed of it, so they do not
        // jump out of the ground.
        world.getSolverInfo().m_splitImpulse = true;
        // BeforeStep adds gravity body by body instead, since a body may do without it.
        world.setGravity({0, 0, 0});
        rayMask = game.layers().rayMask();
    }

    Game& game;
    LayerFilter filter;
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};
    btDbvtBroadphase volumeBroadphase;
    // Shares the dispatcher but has its own broad phase, so volumes make no pairs in the
    // simulation and a query looks into them only when asked to.
    btCollisionWorld volumes{&dispatcher, &volumeBroadphase, &configuration};
    int rayMask = -1;

    // Pointers only: the solids belong to their Body or Collider, and ~Solid strikes them off
    // these lists.
    std::vector<Solid*> bodies;
    std::vector<Solid*> triggers;
    /// Switched on or changed since the last update.
    std::vector<Collider*> changed;
    std::vector<Solid*> stale;
    std::vector<const SpringJoint*> springs;
    bool updating = false;

    /// Triangles are shared by all colliders of a mesh.
    struct Triangles
    {
        // The shape reads these arrays, and they point into the mesh. Declared first, they outlive
        // the shape.
        btTriangleIndexVertexArray arrays;
        std::unique_ptr<btBvhTriangleMeshShape> shape;
    };
    // Keyed by the mesh's address and pointing at its data: a mesh must stay alive and unchanged
    // as long as a shape made from its entry is in use.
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
        // The last step in which Bullet had contact points for the pair. An older number means
        // that the touch has ended or that both sides sleep.
        unsigned step;
        bool isNew;
    };
    /// Keyed by the ids of both sides.
    std::unordered_map<std::uint64_t, Touch> touches;
    unsigned step = 0;

    btCollisionWorld& WorldOf(const Solid& solid) { return solid.trigger ? volumes : world; }
    void MarkStale(Solid& solid)
    {
        // The list is searched only if the flag is already set: a fresh solid has the flag without
        // being listed, and one that is listed must not come twice.
        if (!solid.stale || std::ranges::find(stale, &solid) == stale.end())
            stale.push_back(&solid);
        solid.stale = true;
    }
    btBvhTriangleMeshShape* TrianglesOf(const Mesh& mesh);
    std::unique_ptr<btCollisionShape> MakeShape(const ColliderShape& form, Vector3 scale);
};

// ---- Solids -------------------------------------------------------------------------------------------------

detail::Solid::~Solid()
{
    // First out of the world, which still points to rigid. Then all that points here is cleared,
    // touches too, so a solid that goes away brings no end of contact to its listeners.
    Remove();
    for (Part& part : parts)
    {
        part.collider->_solid = nullptr;
        compound.removeChildShape(part.shape.get());
    }
    std::erase(world.bodies, this);
    std::erase(world.triggers, this);
    std::erase(world.stale, this);
    std::erase_if(world.touches, [this](const auto& entry) { return entry.second.a == this || entry.second.b == this; });
}

void detail::Solid::Remove()
{
    if (!inWorld)
        return;
    inWorld = false;
    // The flag decides which world it is in, so it must not change between Insert and Remove;
    // Place sets it right after making the solid.
    if (trigger)
        world.volumes.removeCollisionObject(rigid.get());
    else
        world.world.removeRigidBody(rigid.get());
}

void detail::Solid::Insert()
{
    const int layer = object.layer();
    // One bit for each layer: layer 3 gives group 8. For solids that collide, the mask holds the
    // bits of the layers they meet.
    const int group = int(1u << layer);
    inWorld = true;
    // The mask lets all in, because VisitorSearch and the queries sort by layer themselves.
    if (trigger)
        world.volumes.addCollisionObject(rigid.get(), group, -1);
    else
        world.world.addRigidBody(rigid.get(), group, world.game.layers().CollisionMask(layer));
}

btBvhTriangleMeshShape* Physics::Bullet::TrianglesOf(const Mesh& mesh)
{
    std::unique_ptr<Triangles>& entry = triangles[&mesh];
    if (!entry)
    {
        entry = std::make_unique<Triangles>();
        btIndexedMesh part;
        part.m_numTriangles = int(mesh.indices().size() / 3);
        // Three indices to a triangle. Bullet copies none of this: it reads indices and vertices
        // where the mesh has them and steps over the rest of each Vertex, so the position must
        // come first in it.
        part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(mesh.indices().data());
        part.m_triangleIndexStride = 3 * sizeof(std::uint32_t);
        part.m_numVertices = int(mesh.vertices().size());
        part.m_vertexBase = reinterpret_cast<const unsigned char*>(mesh.vertices().data());
        part.m_vertexStride = sizeof(Vertex);
        part.m_vertexType = PHY_FLOAT;
        entry->arrays.addIndexedMesh(part, PHY_INTEGER);
        entry->shape = std::make_unique<btBvhTriangleMeshShape>(&entry->arrays, true);
        entry->shape->setMargin(0);
    }
    return entry->shape.get();
}

std::unique_ptr<btCollisionShape> Physics::Bullet::MakeShape(const ColliderShape& form, Vector3 scale)
{
    using Kind = ColliderShape::Kind;
    const Vector3 size = Magnitude(scale);
    // Capsules stay round under uneven scale, so the larger side counts. ClosestPoint has to
    // reckon the same way, or queries and contacts would disagree.
    const float round = std::max(size.x, size.z);
    std::unique_ptr<btCollisionShape> shape;
    switch (form.kind)
    {
    case Kind::Box:
        shape = std::make_unique<btBoxShape>(ToBullet(Scale(Magnitude(form.size), size) / 2));
        shape->setMargin(Margin);
        break;
    case Kind::Sphere:
        shape = std::make_unique<btSphereShape>(form.radius * std::max(round, size.y));
        break;
    case Kind::Capsule:
        // Bullet's height is only the straight part between the caps. Height 1.8 and radius 0.3
        // leave 1.2; a height below twice the radius leaves 0, which is a sphere.
        shape = std::make_unique<btCapsuleShape>(form.radius * round,
                                                 std::max(form.height * size.y - 2 * form.radius * round, 0.0f));
        break;
    case Kind::ConvexMesh:
    {
        auto hull = std::make_unique<btConvexHullShape>();
        // Takes the signed scale, so that a mirrored mesh gives a mirrored hull. The bounds are
        // worked out once after the last point rather than at each.
        for (const Vertex& vertex : form.mesh->vertices())
            hull->addPoint(ToBullet(Scale(vertex.position, scale)), false);
        hull->recalcLocalAabb();
        hull->setMargin(Margin);
        shape = std::move(hull);
        break;
    }
    case Kind::TriangleMesh:
        // Wraps the shared triangles in a scale of its own, so the tree is built once however many
        // sizes of a mesh are in the scene.
        shape = std::make_unique<btScaledBvhTriangleMeshShape>(TrianglesOf(*form.mesh), ToBullet(scale));
        break;
    }
    return shape;
}

// ---- Physics: keeping up with the scene ---------------------------------------------------------------------

Physics::Physics(Game& game) : _game(game), _bullet(std::make_unique<Bullet>(game)) {}
Physics::~Physics() = default;

// Three rounds that build on each other: moved objects, then switched or reshaped colliders, then
// the solids that either of them marked stale. Steps and queries call this first and count on
// solids that match the scene.
void Physics::Update()
{
    Bullet& bullet = *_bullet;
    if (bullet.updating)
        return;
    bullet.updating = true;
    _game.world().VisitMoved(Follower::Physics, [this](Object& object) {
        for (int i = 0; i < object.componentCount(); ++i)
        {
            Component& component = object.component(i);
            if (Body* const body = dynamic_cast<Body*>(&component))
                Place(*body);
            else if (Collider* const collider = dynamic_cast<Collider*>(&component))
                Place(*collider);
        }
    });
    // Walked by index, since a list may grow while it is worked off, which would break iterators.
    for (std::size_t i = 0; i < bullet.changed.size(); ++i)
        Place(*bullet.changed[i]);
    bullet.changed.clear();
    for (std::size_t i = 0; i < bullet.stale.size(); ++i)
        Rebuild(*bullet.stale[i]);
    bullet.stale.clear();
    bullet.updating = false;
}

void Physics::Place(Body& body)
{
    if (!body._solid)
        return;
    Solid& solid = *body._solid;
    const Pose pose = PoseOf(body.object());
    // Poses that AfterStep wrote itself come back as moves and end here. A stale solid is placed
    // by Rebuild anyway.
    if (pose == solid.pose || solid.stale)
        return;
    solid.SetPose(pose);
    if (solid.inWorld)
        _bullet->world.updateSingleAabb(solid.rigid.get());
    if (solid.dynamic())
        solid.rigid->activate(true);
}

// Takes a collider out of whatever solid it is in; without one nothing happens. Its own solid goes
// altogether, while a body's solid loses one part and is rebuilt at the next Update. The shape
// leaves the compound before the erase that frees it.
void Physics::Take(Collider& collider)
{
    Solid* const solid = std::exchange(collider._solid, nullptr);
    if (!solid)
        return;
    if (collider._own)
    {
        collider._own.reset();
        return;
    }
    const auto part = std::ranges::find(solid->parts, &collider, &Part::collider);
    solid->compound.removeChildShape(part->shape.get());
    solid->parts.erase(part);
    _bullet->MarkStale(*solid);
}

// Puts a collider into the solid where it belongs now, or takes it out. It runs for moves as well
// as for changes, so the case of the same scale and the same place in its carrier ends early and
// keeps the shape.
void Physics::Place(Collider& collider)
{
    const Object& object = collider.object();
    const Vector3 scale = object.scale();
    Body* const body = collider.body();
    const bool belongs = collider.activeAndEnabled() && scale.x != 0 && scale.y != 0 && scale.z != 0;
    // Triggers and characters get a solid of their own even below a body, since their flags go for
    // a whole solid.
    const bool isOwn = !body || collider._trigger || collider.isCharacter();
    // Below a body that is switched off there is nothing to join; Body::WhenEnabled lists the
    // collider again later. A scale of 0 on one axis leaves no volume to touch.
    if (!belongs || (!isOwn && !body->_solid))
        return Take(collider);

    const ColliderShape form = collider.shape();
    // The comparison relies on both mesh kinds coming last in the enum.
    if (form.kind >= ColliderShape::Kind::ConvexMesh && (!form.mesh || form.mesh->indices().empty()))
        return Take(collider);
    // Where it should be; null if its own solid is not made yet. Found elsewhere, for instance
    // after a body was added above it, it has to leave there first.
    Solid* const home = isOwn ? collider._own.get() : body->_solid.get();
    if (collider._solid && collider._solid != home)
        Take(collider);
    const Object& carrier = isOwn ? object : body->object();
    const Pose middle = PoseOf(object) * Pose{Scale(form.center, scale), {}};
    // The form's middle as seen from the carrier: a body at (10, 0, 0), its collider at (10, 1, 0)
    // and center (0, 0.5, 0), all unturned, give (0, 1.5, 0).
    const Pose local = PoseOf(carrier).inverse() * middle;
    if (collider._solid)
    {
        Part& part = *std::ranges::find(collider._solid->parts, &collider, &Part::collider);
        if (part.scale == scale && part.local == local)
        {
            const Pose pose = PoseOf(object);
            // Only a solid of its own has to follow the object here; a part of a body goes along
            // when the body is placed.
            if (isOwn && !(pose == home->pose) && !home->stale)
            {
                home->SetPose(pose);
                _bullet->WorldOf(*home).updateSingleAabb(home->rigid.get());
            }
            return;
        }
        Take(collider);
    }
    if (isOwn)
    {
        collider._own = {new Solid(*_bullet, collider.object(), nullptr), &detail::DeleteSolid};
        collider._own->trigger = collider._trigger;
        collider._own->character = collider.isCharacter();
        if (collider._trigger)
            _bullet->triggers.push_back(collider._own.get());
    }
    Solid& solid = isOwn ? *collider._own : *body->_solid;
    solid.parts.push_back({&collider, _bullet->MakeShape(form, scale), scale, local});
    collider._solid = &solid;
    _bullet->MarkStale(solid);
}

// Makes the rigid body anew from the solid's parts and settings. Mass, flags, shape and centre of
// mass hang on each other, so the setters mark the solid stale and leave the work to this. Speed
// is carried over, and the pose is read from the object again.
void Physics::Rebuild(Solid& solid)
{
    solid.Remove();
    solid.stale = false;
    while (solid.compound.getNumChildShapes() > 0)
        solid.compound.removeChildShapeByIndex(0);
    // Without a given centre of mass it is the plain mean of the parts' middles, whatever their
    // sizes: middles at 0 and 1 metre up give 0.5.
    Vector3 center;
    for (const Part& part : solid.parts)
        center += part.local.position / float(solid.parts.size());
    if (solid.body && solid.body->_hasCenterOfMass)
        center = Scale(solid.body->_centerOfMass, solid.object.scale());
    solid.centerOfMass = {center, {}};
    // Bullet takes a shape's origin as the centre of mass, so the parts are stored as seen from
    // there.
    for (const Part& part : solid.parts)
        solid.compound.addChildShape(ToBullet(solid.centerOfMass.inverse() * part.local), part.shape.get());

    // A single form needs no compound around it: cheaper, and only such a body can be swept.
    const bool isPlain = solid.parts.size() == 1 && !(solid.body && solid.body->_hasCenterOfMass);
    btCollisionShape* shape = &solid.compound;
    if (isPlain)
    {
        // The form's own pose, turn included, serves as the centre of mass, and the shape can then
        // be used as it is.
        solid.centerOfMass = solid.parts.front().local;
        shape = solid.parts.front().shape.get();
    }
    // Mass 0 means immovable to Bullet, which is right for all but dynamic bodies. A dynamic one
    // of mass 0 gets a tiny mass so that it stays movable.
    const float mass = solid.dynamic() ? std::max(solid.body->_mass, 1e-4f) : 0;
    btVector3 inertia(0, 0, 0);
    if (mass > 0 && !solid.parts.empty())
        shape->calculateLocalInertia(mass, inertia);
    btVector3 velocity(0, 0, 0);
    btVector3 angularVelocity(0, 0, 0);
    // Speed survives a rebuild in flight. The first time it comes from the Body, which kept it
    // from before it was enabled.
    if (solid.rigid)
    {
        velocity = solid.rigid->getLinearVelocity();
        angularVelocity = solid.rigid->getAngularVelocity();
    }
    else if (solid.body)
    {
        velocity = ToBullet(solid.body->_velocity);
        angularVelocity = ToBullet(solid.body->_angularVelocity);
    }
    btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, shape, inertia);
    info.m_friction = 0.6f;
    solid.rigid = std::make_unique<btRigidBody>(info);
    btRigidBody& rigid = *solid.rigid;
    rigid.setUserPointer(&solid);
    if (solid.trigger)
        rigid.setCollisionFlags(rigid.getCollisionFlags() | btCollisionObject::CF_NO_CONTACT_RESPONSE);
    if (solid.character || (solid.body && solid.body->_kinematic))
    {
        // Replaces the static flag that mass 0 brought. Such a body must not fall asleep, or
        // Bullet would stop following its moves.
        rigid.setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
        rigid.setActivationState(DISABLE_DEACTIVATION);
    }
    if (solid.dynamic())
    {
        rigid.setLinearVelocity(velocity);
        rigid.setAngularVelocity(angularVelocity);
        // Something small and fast could be past a thin wall between two steps. When it moves
        // farther than half its bounding radius in one step, Bullet sweeps a sphere along its way:
        // a radius of 0.1 gives 0.05 for both values.
        if (solid.body->_continuous)
        {
            btVector3 middle;
            btScalar radius = 0;
            shape->getBoundingSphere(middle, radius);
            rigid.setCcdMotionThreshold(std::max(radius / 2, 0.001f));
            rigid.setCcdSweptSphereRadius(std::max(radius / 2, 0.001f));
        }
    }
    // After the centre of mass is known, and before it enters the world, which takes the first
    // bounds from this transform.
    solid.SetPose(PoseOf(solid.object));
    if (!solid.parts.empty() && (!solid.body || solid.body->_detectsCollisions))
        solid.Insert();
    else if (solid.dynamic())
        // Nothing to touch with, but it still falls and flies.
        _bullet->world.addRigidBody(&rigid, 0, 0), solid.inWorld = true;
}

// ---- Body ---------------------------------------------------------------------------------------------------

Body::Body() : _solid(nullptr, &detail::DeleteSolid) {}
Body::~Body() = default;

// Only makes an empty solid; the colliders below come in at the next Update through the list of
// changes. The solid is put on the stale list here, since it needs a rigid body even without
// colliders.
void Body::WhenEnabled()
{
    Physics& physics = game().physics();
    _solid = {new Solid(*physics._bullet, object(), this), &detail::DeleteSolid};
    physics._bullet->bodies.push_back(_solid.get());
    physics._bullet->stale.push_back(_solid.get());
    object().Follow(Follower::Physics);
    for (const Handle<Collider>& collider : object().FindAllDown<Collider>())
        physics._bullet->changed.push_back(collider.get());
}

void Body::WhenDisabled()
{
    // Read while the rigid body still exists, so that the speeds are there again when it is next
    // enabled.
    _velocity = velocity();
    _angularVelocity = angularVelocity();
    _solid.reset();
}

void Body::SetMass(float kilograms)
{
    _mass = kilograms;
    if (_solid)
        _solid->world.MarkStale(*_solid);
}

Vector3 Body::centerOfMass() const
{
    if (_hasCenterOfMass || !_solid)
        return _centerOfMass;
    // Parts may have changed since the last Rebuild, and their mean with them.
    game().physics().Update();
    return _solid->centerOfMass.position;
}

void Body::SetCenterOfMass(Vector3 local)
{
    _hasCenterOfMass = true;
    _centerOfMass = local;
    if (_solid)
        _solid->world.MarkStale(*_solid);
}

Vector3 Body::velocity() const
{
    // The simulation's own value while there is one; before the first Rebuild and while disabled,
    // the stored one.
    return _solid && _solid->rigid ? FromBullet(_solid->rigid->getLinearVelocity()) : _velocity;
}

void Body::SetVelocity(Vector3 velocity)
{
    _velocity = velocity;
    if (!_solid || !_solid->rigid)
        return;
    _solid->rigid->setLinearVelocity(ToBullet(velocity));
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

Vector3 Body::VelocityAt(Vector3 point) const
{
    const Vector3 center = object().position() + object().rotation() * centerOfMass();
    // The speed of the middle plus that from the spin: 2 radians a second about an axis 3 metres
    // away add 6 metres a second.
    return velocity() + Cross(angularVelocity(), point - center);
}

void Body::SetKinematic(bool kinematic)
{
    if (_kinematic == kinematic)
        return;
    _kinematic = kinematic;
    if (_solid)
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

void Body::Sleep()
{
    // Speeds first: setting them wakes the body, so the sleep has to be forced afterwards.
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

bool Body::sleeping() const
{
    return !_solid || !_solid->rigid || !_solid->rigid->isActive();
}

void Body::Push(Vector3 force, ForceMode mode, const Vector3* point)
{
    if (!_solid || _kinematic)
        return;
    // After this the solid has its rigid body, with the present mass and centre.
    game().physics().Update();
    btRigidBody& rigid = *_solid->rigid;
    rigid.activate(true);
    // Bullet divides by the mass, so these modes multiply by it first: an acceleration of 10 on 2
    // kilograms is a force of 20.
    const bool byMass = mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange;
    const bool atOnce = mode == ForceMode::Impulse || (mode == ForceMode::VelocityChange && !point);
    const btVector3 push = ToBullet(byMass ? force * _mass : force);
    // Measured from the centre of mass, where Bullet's transform lies. Without a point the arm is
    // 0 and the push causes no spin.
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
    // Bullet has only the inverse at hand. Turned back, it makes up for the division by inertia,
    // as the mass does in Push, so heavy and light bodies turn alike.
    const btMatrix3x3 inertia = rigid.getInvInertiaTensorWorld().inverse();
    switch (mode)
    {
    case ForceMode::Force: rigid.applyTorque(turn); break;
    case ForceMode::Acceleration: rigid.applyTorque(inertia * turn); break;
    case ForceMode::Impulse: rigid.applyTorqueImpulse(turn); break;
    case ForceMode::VelocityChange: rigid.applyTorqueImpulse(inertia * turn); break;
    }
}

void Body::AddExplosion(float strength, Vector3 source, float radius, float lift, ForceMode mode)
{
    if (!_solid)
        return;
    game().physics().Update();
    // The form nearest to the source decides, so a long body is hit at its near end. A source
    // inside a solid form is its own closest point, and the distance is then 0.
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
    // This also leaves out a body without colliders, whose distance stays infinite.
    if (radius <= 0 || nearest >= radius)
        return;
    const Vector3 center = FromBullet(_solid->rigid->getWorldTransform().getOrigin());
    // Seen from the source lowered by lift, which throws things upwards. With the source inside,
    // the centre of mass gives the direction instead. The push fades evenly: strength 100 and
    // radius 10 give 60 at a distance of 4.
    const Vector3 direction = Normalized((nearest > 0 ? point : center) - (source - Vector3{0, lift, 0}));
    AddForceAt(direction * (strength * (1 - nearest / radius)), point, mode);
}

void Body::MoveTo(Vector3 position, Quaternion rotation)
{
    if (!_solid)
        return;
    // Only a note for the next step; the last call before it counts.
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
    // The solid's part and the list of changes hold plain pointers to this collider, so both must
    // let go of it.
    Physics& physics = game().physics();
    physics.Take(*this);
    std::erase(physics._bullet->changed, this);
}

void Collider::SetTrigger(bool trigger)
{
    if (_trigger == trigger)
        return;
    _trigger = trigger;
    Reshape();
}

void Collider::Reshape()
{
    if (!activeAndEnabled())
        return;
    // Taken out so that Place finds no old shape to keep: it compares scale and place, not the
    // form itself. While disabled nothing is needed, as WhenEnabled lists the collider anyway.
    game().physics().Take(*this);
    game().physics()._bullet->changed.push_back(this);
}

Body* Collider::body() const
{
    return object().FindUp<Body>().get();
}

bool Collider::isMesh() const
{
    return shape().kind >= ColliderShape::Kind::ConvexMesh;
}

Bounds Collider::bounds() const
{
    game().physics().Update();
    if (!_solid)
        return {object().position(), {}};
    const Part& part = *std::ranges::find(_solid->parts, this, &Part::collider);
    btVector3 low;
    btVector3 high;
    // Goes by the object's pose and not by the rigid body's transform, which lies at the centre of
    // mass.
    part.shape->getAabb(ToBullet(PoseOf(_solid->object) * part.local), low, high);
    return {FromBullet((low + high) / 2), FromBullet((high - low) / 2)};
}

namespace
{

Vector3 ClosestOnTriangle(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
{
    const Vector3 normal = Normalized(Cross(b - a, c - a));
    const Vector3 flat = p - normal * Dot(p - a, normal);
    const bool inside = Dot(Cross(b - a, flat - a), normal) >= 0 && Dot(Cross(c - b, flat - b), normal) >= 0 &&
                        Dot(Cross(a - c, flat - c), normal) >= 0;
    // A triangle without area has a zero normal and passes all three tests, so it is turned away
    // here and its edges decide.
    if (inside && normal != Vector3::Zero)
        return flat;
    const auto onEdge = [&](Vector3 from, Vector3 to) {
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

// Carries the point into the form's own space, finds the nearest place there and carries it back.
// A point inside a solid form is its own answer, so a distance of 0 tells callers that it lies
// within.
Vector3 Collider::ClosestPoint(Vector3 point) const
{
    using Kind = ColliderShape::Kind;
    const ColliderShape form = shape();
    const Vector3 scale = Magnitude(object().scale());
    const Pose middle = PoseOf(object()) * Pose{Scale(form.center, object().scale()), {}};
    const Vector3 local = Inverse(middle.rotation) * (point - middle.position);
    Vector3 closest = local;
    const float radius = form.radius * std::max(scale.x, scale.z);
    // A sphere is all that lies within a distance of its middle, a capsule all within a distance
    // of a line, so only the core differs between them.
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
    case Kind::Sphere:
        closest = towards({}, form.radius * std::max({scale.x, scale.y, scale.z}));
        break;
    case Kind::Capsule:
    {
        // Half the straight part: height 1.8 and radius 0.3 give 0.6 up and down from the middle.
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
        // A point is inside a convex mesh if it lies behind all the triangles, which needs them
        // wound so that their normals point outwards. A triangle mesh counts as a mere surface.
        // The loop tries them one by one, so the cost grows with the mesh.
        bool inside = form.kind == Kind::ConvexMesh;
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        {
            const auto corner = [&](std::size_t j) {
                return Scale(vertices[indices[i + j]].position, object().scale());
            };
            const Vector3 candidate = ClosestOnTriangle(local, corner(0), corner(1), corner(2));
            const Vector3 normal = Cross(corner(1) - corner(0), corner(2) - corner(0));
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

void SpringJoint::WhenEnabled()
{
    game().physics()._bullet->springs.push_back(this);
}

void SpringJoint::WhenDisabled()
{
    std::erase(game().physics()._bullet->springs, this);
}

// Gives the bodies one impulse along the line between the anchors instead of a force over the
// step. Runs before Bullet's step, and springs that come later see the speeds it leaves.
void SpringJoint::Solve(Body& own, float step) const
{
    btRigidBody& a = *own._solid->rigid;
    const Body* const other = connectedBody.get();
    btRigidBody* const b = other && other->_solid && other->_solid->rigid ? other->_solid->rigid.get() : nullptr;
    const Vector3 from = own.object().ToWorldPoint(anchor);
    // Without another body the anchor is a fixed point in the world.
    const Vector3 to = other ? other->object().ToWorldPoint(connectedAnchor) : connectedAnchor;
    const float distance = Distance(from, to);
    // Slack between the two limits: with 1 and 2, a distance of 2.5 gives 0.5, 0.8 gives -0.2 and
    // 1.5 gives 0.
    const float stretch = distance > maxDistance ? distance - maxDistance : std::min(distance - minDistance, 0.0f);
    if (stretch == 0 || distance < 1e-5f)
        return;
    const btVector3 axis = ToBullet((to - from) / distance);
    const btVector3 arm = ToBullet(from) - a.getWorldTransform().getOrigin();
    const btVector3 otherArm = b ? ToBullet(to) - b->getWorldTransform().getOrigin() : btVector3(0, 0, 0);
    // How fast the anchors close in on each other; negative when they part.
    const float speed = a.getVelocityInLocalPoint(arm).dot(axis) -
                        (b ? b->getVelocityInLocalPoint(otherArm).dot(axis) : 0.0f);
    // Solved for the end of the step: an explicit spring would explode with light bodies.
    const float softness = step * (damper + step * spring);
    if (softness <= 0)
        return;
    // The speed along the axis that an impulse of 1 brings, turning included, both sides summed. A
    // kinematic partner adds nothing, as it does not give way.
    const float lightness = a.computeImpulseDenominator(a.getWorldTransform().getOrigin() + arm, axis) * massScale +
                            (b && !b->isStaticOrKinematicObject()
                                 ? b->computeImpulseDenominator(b->getWorldTransform().getOrigin() + otherArm, axis)
                                 : 0.0f);
    // With a step of 0.02, spring 100 and damper 5, softness is 0.14. Stretched by 0.5, at rest
    // and with lightness 1, the impulse is 7.14 / 8.14 = 0.877, less than the 1 that stretch times
    // spring times step would give.
    const float impulse = (stretch * step * spring / softness - speed) / (lightness + 1 / softness);
    a.activate(true);
    a.applyImpulse(axis * (impulse * massScale), arm);
    if (b && !b->isStaticOrKinematicObject())
        b->applyImpulse(axis * -impulse, otherArm);
}

// ---- Steps --------------------------------------------------------------------------------------------------

void Physics::Step(float seconds)
{
    // The order matters: Update gives the solids their rigid bodies, which BeforeStep uses
    // unchecked, and the listeners come last, when all poses are written and handlers may change
    // the scene.
    Update();
    BeforeStep(seconds);
    // With 0 substeps Bullet takes one step of just this length and keeps no rest of time for
    // later.
    _bullet->world.stepSimulation(seconds, 0);
    AfterStep(seconds);
    ReportContacts();
    ReportVolumes();
}

void Physics::BeforeStep(float seconds)
{
    for (Solid* const solid : _bullet->bodies)
    {
        btRigidBody& rigid = *solid->rigid;
        if (solid->moves)
        {
            // Only the new transform: the library takes the velocity from the difference.
            rigid.setWorldTransform(ToBullet(solid->target * solid->centerOfMass));
            // A dynamic body jumps there without speed, and gravity is left out below so that it
            // gains none from it.
            if (solid->dynamic())
            {
                rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
                rigid.setLinearVelocity({0, 0, 0});
                rigid.setAngularVelocity({0, 0, 0});
                rigid.activate(true);
            }
        }
        if (!solid->dynamic() || !rigid.isActive())
            continue;
        const Body& body = *solid->body;
        if (body._usesGravity && !solid->moves)
            rigid.applyCentralForce(ToBullet(_gravity * body._mass));
        // Drag 0.5 at a step of 0.02 leaves 0.99 of the speed. The lower limit keeps strong drag
        // from turning the movement round.
        if (body._drag > 0)
            rigid.setLinearVelocity(rigid.getLinearVelocity() * std::max(1 - body._drag * seconds, 0.0f));
        if (body._angularDrag > 0)
            rigid.setAngularVelocity(rigid.getAngularVelocity() * std::max(1 - body._angularDrag * seconds, 0.0f));
    }
    for (const SpringJoint* const spring : _bullet->springs)
    {
        if (Body* const own = spring->object().FindUp<Body>().get(); own && own->_solid && !own->_kinematic)
            spring->Solve(*own, seconds);
    }
    // A round of its own, since a spring can change the speeds of bodies anywhere in the list.
    for (Solid* const solid : _bullet->bodies)
    {
        solid->velocityBefore = FromBullet(solid->rigid->getLinearVelocity());
        solid->angularVelocityBefore = FromBullet(solid->rigid->getAngularVelocity());
    }
}

void Physics::AfterStep(float seconds)
{
    for (Solid* const solid : _bullet->bodies)
    {
        btRigidBody& rigid = *solid->rigid;
        // Contacts may have pushed a dynamic body off, so it is put on its target again. For a
        // kinematic one the speed comes from the way: 0.1 metres in 0.02 seconds are 5 metres a
        // second. That needs the old pose, which must be overwritten only afterwards.
        if (solid->moves)
        {
            solid->moves = false;
            if (solid->dynamic())
                rigid.setWorldTransform(ToBullet(solid->target * solid->centerOfMass));
            else
                solid->velocityBefore = (solid->target.position - solid->pose.position) / seconds;
            solid->pose = solid->target;
            solid->object.SetPose(solid->target.position, solid->target.rotation);
        }
        else if (solid->dynamic() && rigid.isActive())
        {
            // Back from the centre of mass to the object itself. The pose is remembered too, so
            // that the next Update does not take this for a move from outside. Sleeping bodies are
            // skipped.
            solid->pose = FromBullet(rigid.getWorldTransform()) * solid->centerOfMass.inverse();
            solid->object.SetPose(solid->pose.position, solid->pose.rotation);
        }
    }
}

// Goes through Bullet's contact points and brings the table of touches up to date, then tells
// begun, lasting and ended touches apart by their step numbers, and only then calls the listeners.
void Physics::ReportContacts()
{
    Bullet& bullet = *_bullet;
    const unsigned step = ++bullet.step;
    const auto hears = [](const Solid& solid) { return solid.object.Has<ContactListener>(); };
    const auto velocityOf = [](const Solid& solid) {
        return solid.body ? solid.velocityBefore : solid.parts.front().collider->ownVelocity();
    };
    for (int i = 0; i < bullet.dispatcher.getNumManifolds(); ++i)
    {
        const btPersistentManifold& manifold = *bullet.dispatcher.getManifoldByIndexInternal(i);
        const btManifoldPoint* deepest = nullptr;
        btVector3 impulse(0, 0, 0);
        for (int j = 0; j < manifold.getNumContacts(); ++j)
        {
            const btManifoldPoint& point = manifold.getContactPoint(j);
            // Bullet also keeps points that are still a little apart; they count as touching only
            // within 5 millimetres.
            if (point.getDistance() > TouchDistance)
                continue;
            // The impulses of all touching points are summed, while place and normal come from the
            // deepest one.
            impulse += point.m_normalWorldOnB * point.m_appliedImpulse;
            if (!deepest || point.getDistance() < deepest->getDistance())
                deepest = &point;
        }
        if (!deepest)
            continue;
        Solid& a = SolidOf(manifold.getBody0());
        Solid& b = SolidOf(manifold.getBody1());
        const auto idOfA = std::uint64_t(a.party().life().id());
        const auto idOfB = std::uint64_t(b.party().life().id());
        // The smaller id goes into the upper half, so 7 with 3 and 3 with 7 share one key. Ids
        // must fit into 32 bits for that.
        const std::uint64_t key = std::min(idOfA, idOfB) << 32 | std::max(idOfA, idOfB);
        const auto [entry, isNew] = bullet.touches.try_emplace(key);
        Bullet::Touch& touch = entry->second;
        // Whether a side listens is asked once, as the touch begins.
        if (isNew)
            touch = {&a, &b, a.party().life(), b.party().life(), {}, {}, hears(a), hears(b), 0, true};
        touch.step = step;
        // The step was noted all the same, so the touch goes on; only the details are spared.
        if (!touch.heardByA && !touch.heardByB)
            continue;
        Collider& colliderOfA = a.colliderAt(deepest->m_index0);
        Collider& colliderOfB = b.colliderAt(deepest->m_index1);
        Contact contact{&colliderOfA, &colliderOfB, b.body, &b.object, FromBullet(deepest->getPositionWorldOnB()),
                        FromBullet(deepest->m_normalWorldOnB), FromBullet(impulse), velocityOf(a), velocityOf(b)};
        // The same contact as the other side sees it: parties swapped, normal and impulse turned
        // round.
        Contact mirrored{&colliderOfB, &colliderOfA, a.body, &a.object, contact.point,
                         -contact.normal, -contact.impulse, contact.otherVelocity, contact.ownVelocity};
        // The library may name the sides the other way round than the first time.
        const bool same = touch.a == &a;
        touch.contactOfA = same ? contact : mirrored;
        touch.contactOfB = same ? mirrored : contact;
    }

    // Handlers may change anything: walk a copy of what there is to say.
    struct Report
    {
        Handle<Object> listener;
        Life own;
        Life other;
        Contact contact;
        void (ContactListener::*call)(const Contact&);
    };
    std::vector<Report> reports;
    for (auto entry = bullet.touches.begin(); entry != bullet.touches.end();)
    {
        Bullet::Touch& touch = entry->second;
        // Not renewed in this step. The pointers to both solids still hold, because ~Solid removes
        // its touches from the table.
        const bool ended = touch.step != step;
        const auto call = ended         ? &ContactListener::OnContactEnd
                          : touch.isNew ? &ContactListener::OnContactBegin
                                        : &ContactListener::OnContactStay;
        // Sleeping bodies keep their touch without a manifold.
        const bool asleep = ended && touch.a->rigid && touch.b->rigid && !touch.a->rigid->isActive() &&
                            !touch.b->rigid->isActive();
        if (!asleep && touch.heardByA)
            reports.push_back({touch.a->object, touch.lifeOfA, touch.lifeOfB, touch.contactOfA, call});
        if (!asleep && touch.heardByB)
            reports.push_back({touch.b->object, touch.lifeOfB, touch.lifeOfA, touch.contactOfB, call});
        touch.isNew = false;
        // A sleeping pair stays in the table, so waking up does not count as a new touch.
        if (ended && !asleep)
            entry = bullet.touches.erase(entry);
        else
            ++entry;
    }
    for (const Report& report : reports)
    {
        const Object* const object = report.listener.get();
        // An earlier handler may have switched off the listener or ended the life of either side.
        if (!object || !object->active() || !report.own.alive() || !report.other.alive())
            continue;
        // The count is read anew each time, since a handler may add or remove components. An
        // exception from one listener goes to the log, and the others are still called.
        for (int i = 0; i < object->componentCount(); ++i)
        {
            Component& component = object->component(i);
            ContactListener* const listener = dynamic_cast<ContactListener*>(&component);
            if (!listener || !component.activeAndEnabled())
                continue;
            try
            {
                (listener->*report.call)(report.contact);
            }
            catch (...)
            {
                _game.log().Uncaught(std::current_exception(), "contact of " + object->name());
            }
            // A handler may destroy its own object, whose components must not be touched after
            // that.
            if (!report.listener)
                break;
        }
    }
}

namespace
{

/// Whether two forms overlap.
struct OverlapTest : btCollisionWorld::ContactResultCallback
{
    bool overlaps = false;
    int part = 0;

    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                             const btCollisionObjectWrapper*, int, int index) override
    {
        if (point.getDistance() <= 0 && !overlaps)
        {
            overlaps = true;
            part = index;
        }
        return 0;
    }
};

// Gathers possible visitors by their bounds: bodies and characters whose mask takes in the
// volume's layer. Scenery is no visitor, and neither is the body on which the volume itself hangs.
struct VisitorSearch : btBroadphaseAabbCallback
{
    const Solid& volume;
    std::vector<Solid*>& found;

    VisitorSearch(const Solid& searching, std::vector<Solid*>& into) : volume(searching), found(into) {}
    bool process(const btBroadphaseProxy* proxy) override
    {
        Solid& solid = SolidOf(proxy);
        const bool isOwn = solid.body && solid.body == volume.parts.front().collider->body();
        if ((solid.body || solid.character) && !isOwn &&
            (proxy->m_collisionFilterMask & int(1u << volume.object.layer())))
            found.push_back(&solid);
        return true;
    }
};

} // namespace

// Compares who overlaps now with who was inside before, and calls listeners only after all volumes
// are done, because a handler may change the lists.
void Physics::ReportVolumes()
{
    Bullet& bullet = *_bullet;
    struct Report
    {
        Handle<Object> listener;
        Handle<Component> party;
        Visitor visitor;
        bool enters;
    };
    static thread_local std::vector<Solid*> near;
    std::vector<Report> reports;
    for (Solid* const volume : bullet.triggers)
    {
        if (!volume->inWorld)
            continue;
        near.clear();
        VisitorSearch search(*volume, near);
        btVector3 low;
        btVector3 high;
        volume->rigid->getAabb(low, high);
        bullet.broadphase.aabbTest(low, high, search);
        // Those who were inside stay if they are near and still overlap. Each one found is struck
        // from near, so that what is left there afterwards can only be new.
        for (std::size_t i = 0; i < volume->inside.size();)
        {
            Solid::Inside& inside = volume->inside[i];
            const Component* const party = inside.party.get();
            bool gone = !party || !party->activeAndEnabled();
            const auto still = gone ? near.end() : std::ranges::find_if(near, [&](const Solid* solid) {
                return &solid->party() == party;
            });
            bool stays = false;
            if (still != near.end())
            {
                OverlapTest test;
                bullet.world.contactPairTest(volume->rigid.get(), (*still)->rigid.get(), test);
                stays = test.overlaps;
                near.erase(still);
            }
            if (stays)
            {
                ++i;
                continue;
            }
            // Who was destroyed, was switched off or no longer detects collisions leaves without a
            // report.
            gone = gone || (inside.visitor.body && !inside.visitor.body->detectsCollisions());
            if (!gone)
                reports.push_back({volume->object, inside.party, inside.visitor, false});
            // The next one moves up into this place, so the index stays.
            volume->inside.erase(volume->inside.begin() + std::ptrdiff_t(i));
        }
        for (Solid* const solid : near)
        {
            OverlapTest test;
            bullet.world.contactPairTest(volume->rigid.get(), solid->rigid.get(), test);
            if (!test.overlaps)
                continue;
            const Visitor visitor{&solid->colliderAt(test.part), solid->body, &solid->object};
            volume->inside.push_back({solid->party().life().id(), solid->party(), visitor});
            reports.push_back({volume->object, solid->party(), visitor, true});
        }
    }
    for (const Report& report : reports)
    {
        const Object* const object = report.listener.get();
        // Asked again at the time of the call, as handlers before this one may have changed it.
        const bool seen = report.party && report.party->activeAndEnabled() &&
                          (!report.visitor.body || report.visitor.body->detectsCollisions());
        if (!object || !object->active() || !seen)
            continue;
        for (int i = 0; i < object->componentCount() && report.listener; ++i)
        {
            Component& component = object->component(i);
            VolumeListener* const listener = dynamic_cast<VolumeListener*>(&component);
            if (!listener || !component.activeAndEnabled())
                continue;
            try
            {
                if (report.enters)
                    listener->OnVolumeEnter(report.visitor);
                else
                    listener->OnVolumeExit(report.visitor);
            }
            catch (...)
            {
                _game.log().Uncaught(std::current_exception(), "volume of " + object->name());
            }
        }
    }
}

// ---- Queries ------------------------------------------------------------------------------------------------

namespace
{

// The distance is still a share of the path here; the queries multiply it by the length at the
// end.
RayHit MakeHit(const Solid& solid, int part, Vector3 point, Vector3 normal, float distance)
{
    return {point, normal, distance, &solid.colliderAt(part), solid.body, &solid.object};
}

/// A start inside a form is no hit, one on its surface is.
bool StartsInside(const Collider& collider, Vector3 origin, float radius)
{
    // Inside a solid form ClosestPoint gives the point back, so the distance is 0. With a radius,
    // up to a millimetre of overlap still passes as touching.
    const float distance = Distance(collider.ClosestPoint(origin), origin);
    return radius > 0 ? distance < radius - 0.001f : distance < 1e-4f && collider.bounds().Contains(origin);
}

struct RayTest : btCollisionWorld::RayResultCallback
{
    Vector3 origin;
    Vector3 path;
    int mask;
    const btCollisionObject* only = nullptr;
    RayHit hit;
    /// Set to gather all hits instead of the nearest.
    std::span<RayHit> all;
    int count = 0;

    RayTest(Vector3 from, Vector3 along, int layers) : origin(from), path(along), mask(layers) { m_flags = 0; }

    bool needsCollision(btBroadphaseProxy* proxy) const override
    {
        // Only the layer of what is hit counts; with whom it collides does not matter to a ray.
        return (proxy->m_collisionFilterGroup & mask) != 0;
    }

    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool normalInWorldSpace) override
    {
        const Solid& solid = SolidOf(result.m_collisionObject);
        // Bullet gives the part of a compound in this field, but the triangle for a single mesh;
        // only the first is wanted.
        const int part = result.m_localShapeInfo && solid.parts.size() > 1 ? result.m_localShapeInfo->m_triangleIndex : 0;
        if (result.m_hitFraction <= 0 && StartsInside(solid.colliderAt(part), origin, 0))
            return m_closestHitFraction;
        const btVector3 normal =
            normalInWorldSpace ? result.m_hitNormalLocal
                               : result.m_collisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
        const RayHit found = MakeHit(solid, part, origin + path * result.m_hitFraction, FromBullet(normal),
                                     result.m_hitFraction);
        if (all.empty())
        {
            m_closestHitFraction = result.m_hitFraction;
            hit = found;
            return m_closestHitFraction;
        }
        // Sorted in place; once full, only nearer hits matter.
        int place = count;
        while (place > 0 && all[std::size_t(place - 1)].distance > found.distance)
            --place;
        if (place == int(all.size()))
            return m_closestHitFraction;
        // With room for two and 0.2 and 0.5 held, a hit at 0.3 pushes out 0.5, and from then on
        // Bullet searches no farther than 0.3.
        count = std::min(count + 1, int(all.size()));
        for (int i = count - 1; i > place; --i)
            all[std::size_t(i)] = all[std::size_t(i - 1)];
        all[std::size_t(place)] = found;
        if (count == int(all.size()))
            m_closestHitFraction = all.back().distance;
        return m_closestHitFraction;
    }
};

/// For the library a sweep touches what it passes within a millimetre; the rest is for rounding.
constexpr float SweepReach = 0.0015f;

struct SweepTest : btCollisionWorld::ConvexResultCallback
{
    Vector3 origin;
    Vector3 path;
    int mask;
    float radius;
    float halfHeight;
    const Collider* ignored;
    /// Around all that the sweep can touch.
    btVector3 low;
    btVector3 high;
    RayHit hit;

    SweepTest(Vector3 from, Vector3 along, int layers, float sphere, float half, const Collider* skipped)
        : origin(from), path(along), mask(layers), radius(sphere), halfHeight(half), ignored(skipped)
    {
        const float reach = radius + SweepReach;
        const btVector3 extent(reach, halfHeight + reach, reach);
        const btVector3 start = ToBullet(origin);
        const btVector3 end = ToBullet(origin + path);
        low = start - extent;
        low.setMin(end - extent);
        high = start + extent;
        high.setMax(end + extent);
    }
    bool needsCollision(btBroadphaseProxy* proxy) const override { return CanTouch(proxy); }
    /// The exact test is dear, and the broad phase's bounds are so wide that the ground reaches all who walk on it.
    bool CanTouch(const btBroadphaseProxy* proxy) const
    {
        if (!(proxy->m_collisionFilterGroup & mask))
            return false;
        const Solid& solid = SolidOf(proxy);
        if (ignored && solid.parts.front().collider == ignored)
            return false;
        btVector3 solidLow;
        btVector3 solidHigh;
        // Bounds straight from the shape, without the extra width that the broad phase adds to its
        // own.
        solid.rigid->getCollisionShape()->getAabb(solid.rigid->getWorldTransform(), solidLow, solidHigh);
        return TestAabbAgainstAabb2(low, high, solidLow, solidHigh) && !(solid.character && Passes(solid));
    }
    /// In a crowd the bounds overlap long before the round capsules in them touch.
    bool Passes(const Solid& character) const
    {
        // Seen from above, the path is a line and the character a circle. If they stay apart
        // there, heights do not matter: two radii of 0.3 must be more than 0.6015 metres apart.
        // The cast below needs a character's shape to be a capsule.
        const btTransform& place = character.rigid->getWorldTransform();
        const bool isUpright = place.getBasis()[1].y() == 1;
        if (!isUpright)
            return false;
        const auto& capsule = static_cast<const btCapsuleShape&>(*character.rigid->getCollisionShape());
        const Vector3 between = FromBullet(place.getOrigin()) - origin;
        const Vector3 aside{between.x, 0, between.z};
        const Vector3 across{path.x, 0, path.z};
        const float length = LengthSquared(across);
        const Vector3 nearest = length > 0 ? across * Clamp01(Dot(aside, across) / length) : Vector3::Zero;
        return Distance(aside, nearest) > radius + capsule.getRadius() + SweepReach;
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool normalInWorldSpace) override
    {
        const Solid& solid = SolidOf(result.m_hitCollisionObject);
        const int part = result.m_localShapeInfo && solid.parts.size() > 1 ? result.m_localShapeInfo->m_triangleIndex : 0;
        const Vector3 normal = FromBullet(
            normalInWorldSpace ? result.m_hitNormalLocal
                               : result.m_hitCollisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal);
        // Moving away from what one touches is no hit.
        if (result.m_hitFraction <= 0 && Dot(normal, path) >= 0)
            return m_closestHitFraction;
        const Collider& collider = solid.colliderAt(part);
        if (result.m_hitFraction <= 0 && halfHeight == 0 && StartsInside(collider, origin, radius))
            return m_closestHitFraction;
        m_closestHitFraction = result.m_hitFraction;
        hit = MakeHit(solid, part, FromBullet(result.m_hitPointLocal), normal, result.m_hitFraction);
        return m_closestHitFraction;
    }
};

/// Tries all that is near: for the short way of a step that costs less than to follow the path.
struct ShortSweep : btBroadphaseAabbCallback
{
    const btConvexShape& shape;
    btTransform from;
    btTransform to;
    SweepTest& test;

    ShortSweep(const btConvexShape& moving, SweepTest& result)
        : shape(moving), from(btQuaternion::getIdentity(), ToBullet(result.origin)),
          to(btQuaternion::getIdentity(), ToBullet(result.origin + result.path)), test(result)
    {
    }
    bool process(const btBroadphaseProxy* proxy) override
    {
        // All candidates share one SweepTest, so a later one counts only if it is hit sooner than
        // the best so far.
        btRigidBody& rigid = *SolidOf(proxy).rigid;
        if (test.CanTouch(proxy))
            btCollisionWorld::objectQuerySingle(&shape, from, to, &rigid, rigid.getCollisionShape(),
                                                rigid.getWorldTransform(), test, 0);
        return true;
    }
};

} // namespace

RayHit Physics::Ray(Vector3 origin, Vector3 direction, float length, int mask, Triggers triggers)
{
    Update();
    const Vector3 path = Normalized(direction) * length;
    RayTest test(origin, path, mask);
    _bullet->world.rayTest(ToBullet(origin), ToBullet(origin + path), test);
    // The same test goes on, so a volume wins only if it is nearer than what the first world gave.
    if (triggers == Triggers::Included)
        _bullet->volumes.rayTest(ToBullet(origin), ToBullet(origin + path), test);
    // A share of 0.25 on a ray of 20 metres becomes 5.
    test.hit.distance *= length;
    return test.hit;
}

RayHit Physics::Ray(Vector3 origin, Vector3 direction, float length)
{
    return Ray(origin, direction, length, _bullet->rayMask);
}

RayHit Physics::Ray(const Collider& collider, Vector3 origin, Vector3 direction, float length)
{
    Update();
    const Solid* const solid = collider._solid;
    if (!solid)
        return {};
    const Vector3 path = Normalized(direction) * length;
    const Part& part = *std::ranges::find(solid->parts, &collider, &Part::collider);
    // Only this one part is tested, at its own place and whatever its layer.
    const btTransform place = ToBullet(PoseOf(solid->object) * part.local);
    RayTest test(origin, path, -1);
    btCollisionWorld::rayTestSingle(btTransform(btQuaternion::getIdentity(), ToBullet(origin)),
                                    btTransform(btQuaternion::getIdentity(), ToBullet(origin + path)),
                                    solid->rigid.get(), part.shape.get(), place, test);
    // The test knows just the solid and could name another of its colliders.
    if (test.hit)
        test.hit.collider = const_cast<Collider*>(&collider);
    test.hit.distance *= length;
    return test.hit;
}

int Physics::RayAll(Vector3 origin, Vector3 direction, float length, int mask, std::span<RayHit> hits,
                    Triggers triggers)
{
    // An empty span would switch RayTest to its other way of working, the nearest hit.
    if (hits.empty())
        return 0;
    Update();
    const Vector3 path = Normalized(direction) * length;
    RayTest test(origin, path, mask);
    test.all = hits;
    _bullet->world.rayTest(ToBullet(origin), ToBullet(origin + path), test);
    if (triggers == Triggers::Included)
        _bullet->volumes.rayTest(ToBullet(origin), ToBullet(origin + path), test);
    // They are already sorted, nearest first, over both worlds.
    for (RayHit& hit : hits.first(std::size_t(test.count)))
        hit.distance *= length;
    return test.count;
}

bool Physics::LineBlocked(Vector3 from, Vector3 to, int mask)
{
    return bool(Ray(from, to - from, Distance(from, to), mask));
}

RayHit Physics::SphereCast(Vector3 origin, float radius, Vector3 direction, float length, int mask, Triggers triggers)
{
    Update();
    const Vector3 path = Normalized(direction) * length;
    const btSphereShape sphere(radius);
    const btTransform from(btQuaternion::getIdentity(), ToBullet(origin));
    const btTransform to(btQuaternion::getIdentity(), ToBullet(origin + path));
    SweepTest test(origin, path, mask, radius, 0, nullptr);
    _bullet->world.convexSweepTest(&sphere, from, to, test);
    if (triggers == Triggers::Included)
        _bullet->volumes.convexSweepTest(&sphere, from, to, test);
    test.hit.distance *= length;
    return test.hit;
}

RayHit Physics::CapsuleCast(Vector3 center, float radius, float height, Vector3 direction, float length, int mask,
                            const Collider* ignored)
{
    Update();
    const Vector3 path = Normalized(direction) * length;
    const float straight = std::max(height - 2 * radius, 0.0f);
    const btCapsuleShape capsule(radius, straight);
    SweepTest test(center, path, mask, radius, straight / 2, ignored);
    ShortSweep sweep(capsule, test);
    // Only what the box around the sweep meets is tried, and volumes are not looked at.
    _bullet->broadphase.aabbTest(test.low, test.high, sweep);
    test.hit.distance *= length;
    return test.hit;
}

int Physics::OverlapSphere(Vector3 center, float radius, int mask, std::span<Collider*> touching, Triggers triggers)
{
    Update();
    struct Search : btBroadphaseAabbCallback
    {
        Vector3 center;
        float radius;
        int mask;
        std::span<Collider*> touching;
        int count = 0;

        bool process(const btBroadphaseProxy* proxy) override
        {
            if (!(proxy->m_collisionFilterGroup & mask))
                return true;
            for (const Part& part : SolidOf(proxy).parts)
            {
                // Part by part, so a body may give several colliders. Inside a solid form the
                // closest point is the centre itself, so a sphere wholly within one counts too.
                if (Distance(part.collider->ClosestPoint(center), center) <= radius)
                    Add(part.collider);
            }
            return true;
        }
        void Add(Collider* collider)
        {
            // In order of creation, the oldest when there are too many.
            int place = count;
            // The tree visits in no settled order, and sorting by id makes up for that. With room
            // for two and ids 4 and 9 held, 6 pushes out 9, while 12 is left out.
            while (place > 0 && touching[std::size_t(place - 1)]->life().id() > collider->life().id())
                --place;
            if (place == int(touching.size()))
                return;
            count = std::min(count + 1, int(touching.size()));
            for (int i = count - 1; i > place; --i)
                touching[std::size_t(i)] = touching[std::size_t(i - 1)];
            touching[std::size_t(place)] = collider;
        }
    } search;
    search.center = center;
    search.radius = radius;
    search.mask = mask;
    search.touching = touching;
    const btVector3 extent(radius, radius, radius);
    _bullet->broadphase.aabbTest(ToBullet(center) - extent, ToBullet(center) + extent, search);
    if (triggers == Triggers::Included)
        _bullet->volumeBroadphase.aabbTest(ToBullet(center) - extent, ToBullet(center) + extent, search);
    return search.count;
}

// Tells how far and which way an upright capsule has to move to get out of the deepest overlap;
// zero if there is none. One call deals with one overlap, so who is stuck in a corner has to ask
// again from the new place.
Vector3 Physics::Penetration(Vector3 center, float radius, float height, int mask, const Collider* ignored,
                             Scenery scenery)
{
    Update();
    struct Test : btCollisionWorld::ContactResultCallback
    {
        const btCollisionObject* self = nullptr;
        const Collider* ignored = nullptr;
        int mask = 0;
        bool skipsScenery = false;
        Vector3 out;
        float depth = 0;

        bool needsCollision(btBroadphaseProxy* proxy) const override
        {
            const Solid& solid = SolidOf(proxy);
            const bool isScenery = !solid.body && !solid.character;
            return (proxy->m_collisionFilterGroup & mask) != 0 && !solid.dynamic() && !(isScenery && skipsScenery) &&
                   (!ignored || solid.parts.front().collider != ignored);
        }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                                 const btCollisionObjectWrapper*, int, int) override
        {
            // Bullet gives an overlap as a negative distance. Starting from 0 leaves out mere
            // nearness, and only something deeper replaces what was found.
            if (point.getDistance() < depth)
            {
                depth = point.getDistance();
                const Vector3 normal = FromBullet(point.m_normalWorldOnB);
                // The normal points from the second side to the first. If the capsule is the
                // second it is turned round, so that a distance of -0.05 becomes a way of 0.05
                // metres out of the obstacle.
                out = (a->getCollisionObject() == self ? normal : -normal) * -depth;
            }
            return 0;
        }
    } test;
    btCapsuleShape capsule(radius, std::max(height - 2 * radius, 0.0f));
    // Lives only for this test and is not put into the world, so it needs no Solid behind it.
    btCollisionObject probe;
    probe.setCollisionShape(&capsule);
    probe.setWorldTransform(btTransform(btQuaternion::getIdentity(), ToBullet(center)));
    test.self = &probe;
    test.ignored = ignored;
    test.mask = mask;
    test.skipsScenery = scenery == Scenery::Skipped;
    _bullet->world.contactTest(&probe, test);
    return test.out;
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT(Body, Component)
{
    // These name the members themselves and not the setters, so nothing here marks a solid stale.
    // Mass, centre of mass and the switches for kinematic, collisions and continuous count from
    // the next Rebuild; drag and gravity are read at each step.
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

REFLECT(BoxCollider, Component)
{
    FIELDS(BoxCollider, center, size)
    type.Field("trigger", &BoxCollider::_trigger);
}

REFLECT(SphereCollider, Component)
{
    FIELDS(SphereCollider, center, radius)
    type.Field("trigger", &SphereCollider::_trigger);
}

REFLECT(CapsuleCollider, Component)
{
    FIELDS(CapsuleCollider, center, radius, height)
    type.Field("trigger", &CapsuleCollider::_trigger);
}

REFLECT(MeshCollider, Component)
{
    FIELDS(MeshCollider, mesh, convex)
    type.Field("trigger", &MeshCollider::_trigger);
}

REFLECT(SpringJoint, Component)
{
    // connectedBody may stay empty, in which case Solve takes connectedAnchor as a point in the
    // world.
    FIELDS(SpringJoint, anchor, connectedAnchor, minDistance, maxDistance, spring, damper, massScale)
    type.Field("connectedBody", &SpringJoint::connectedBody).Optional();
}

} // namespace platform
