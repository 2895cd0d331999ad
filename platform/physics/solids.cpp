#include "platform/physics/bullet_world.h"

namespace platform
{

void detail::DeleteSolid(Solid* solid) { delete solid; }

detail::Solid::~Solid()
{
    Remove();
    for (Part& part : parts)
    {
        part.collider->_solid = nullptr;
        compound.removeChildShape(part.shape.get());
    }
    std::erase(world.bodies, this);
    std::erase(world.triggers, this);
    std::erase(world.stale, this);
    for (Physics::Bullet::Touches* const touches : {&world.touches, &world.partTouches})
        std::erase_if(*touches, [this](const auto& entry) { return entry.second.a == this || entry.second.b == this; });
}

void detail::Solid::Remove()
{
    for (Physics::Bullet::Limb& limb : world.limbs)
    {
        if (limb.constraint &&
            (&limb.constraint->getRigidBodyA() == rigid.get() || &limb.constraint->getRigidBodyB() == rigid.get()))
            world.Disconnect(limb);
    }
    if (!inWorld)
        return;
    inWorld = false;
    if (trigger)
        world.volumes.removeCollisionObject(rigid.get());
    else
        world.world.removeRigidBody(rigid.get());
}

void detail::Solid::Insert()
{
    const int layer = object.layer();
    const int group = int(1u << layer);
    inWorld = true;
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
    const float round = std::max(size.x, size.z);
    std::unique_ptr<btCollisionShape> shape;
    switch (form.kind)
    {
    case Kind::Box:
        shape = std::make_unique<btBoxShape>(ToBullet(Scale(Magnitude(form.size), size) / 2));
        shape->setMargin(Margin);
        break;
    case Kind::Sphere: shape = std::make_unique<btSphereShape>(form.radius * std::max(round, size.y)); break;
    case Kind::Capsule:
        shape = std::make_unique<btCapsuleShape>(form.radius * round,
                                                 std::max(form.height * size.y - 2 * form.radius * round, 0.0f));
        break;
    case Kind::ConvexMesh:
    {
        auto hull = std::make_unique<btConvexHullShape>();
        for (const Vertex& vertex : form.mesh->vertices())
            hull->addPoint(ToBullet(Scale(vertex.position, scale)), false);
        hull->recalcLocalAabb();
        hull->setMargin(Margin);
        shape = std::move(hull);
        break;
    }
    case Kind::TriangleMesh:
        shape = std::make_unique<btScaledBvhTriangleMeshShape>(TrianglesOf(*form.mesh), ToBullet(scale));
        break;
    }
    return shape;
}

// ---- Physics: keeping up with the scene ---------------------------------------------------------------------

namespace
{

/// Whoever moves gets so much wider bounds in the library's trees (m), and his pairs are looked for again only when he has
/// left them.
constexpr float BoundsMargin = 0.5f;

/// The library knows one friction for a body; colliders have their own.
bool MixFriction(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int indexOfA,
                 const btCollisionObjectWrapper* b, int, int indexOfB)
{
    point.m_combinedFriction = SolidOf(a->getCollisionObject()).colliderAt(indexOfA).friction() *
                               SolidOf(b->getCollisionObject()).colliderAt(indexOfB).friction();
    return true;
}

} // namespace

Physics::Physics(Game& game) : _game(game), _bullet(std::make_unique<Bullet>(game))
{
    gContactAddedCallback = &MixFriction;
    gDbvtMargin = BoundsMargin;
}
Physics::~Physics() = default;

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
            if (Body* const body = component.As<Body>())
                Place(*body);
            else if (Collider* const collider = component.As<Collider>())
                Place(*collider);
        }
    });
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
    if (pose == solid.shown || solid.stale)
        return;
    solid.SetPose(pose);
    if (solid.inWorld)
        _bullet->world.updateSingleAabb(solid.rigid.get());
    if (solid.dynamic())
        solid.rigid->activate(true);
}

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

    // Ends that are still to be told name another part of the body in its place.
    Collider* const heir = solid->parts.empty() ? nullptr : solid->parts.front().collider;
    const auto replace = [&](Collider*& named) {
        if (named == &collider)
            named = heir;
    };
    std::erase_if(_bullet->partTouches, [&](const auto& entry) { return entry.second.contactOfA.own == &collider; });
    for (Bullet::Touches* const touches : {&_bullet->touches, &_bullet->partTouches})
    {
        for (auto& [ids, touch] : *touches)
        {
            for (Contact* const contact : {&touch.contactOfA, &touch.contactOfB})
            {
                replace(contact->own);
                replace(contact->other);
            }
        }
    }
    for (Solid* const trigger : _bullet->triggers)
    {
        for (Solid::Inside& inside : trigger->inside)
            replace(inside.visitor.collider);
    }
}

void Physics::Place(Collider& collider)
{
    const Object& object = collider.object();
    const Vector3 scale = object.scale();
    Body* const body = collider.body();
    const bool belongs = collider.activeAndEnabled() && scale.x != 0 && scale.y != 0 && scale.z != 0;
    const bool isOwn = !body || collider._trigger || collider.isCharacter();
    if (!belongs || (!isOwn && !body->_solid))
        return Take(collider);

    const ColliderShape form = collider.shape();
    if (form.kind >= ColliderShape::Kind::ConvexMesh && (!form.mesh || form.mesh->indices().empty()))
        return Take(collider);
    Solid* const home = isOwn ? collider._own.get() : body->_solid.get();
    if (collider._solid && collider._solid != home)
        Take(collider);
    const Object& carrier = isOwn ? object : body->object();
    const Pose center{Scale(form.center, scale), {}};
    const Pose local = &carrier == &object ? center : PoseOf(carrier).inverse() * PoseOf(object) * center;
    if (collider._solid)
    {
        Part& part = *std::ranges::find(collider._solid->parts, &collider, &Part::collider);
        // Far from the world's origin poses are rounded; a body that is built anew in every step never rests.
        const float rounding = 1e-5f + Length(carrier.position()) * 1e-6f;
        const bool hasStayed =
            Distance(part.local.position, local.position) < rounding && part.local.IsTurnedLike(local);
        if (part.scale == scale && hasStayed)
        {
            const Pose pose = PoseOf(object);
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

btCollisionShape& Physics::Bullet::Assemble(Solid& solid)
{
    while (solid.compound.getNumChildShapes() > 0)
        solid.compound.removeChildShapeByIndex(0);
    const bool hasOwnCenter = solid.body && solid.body->_hasCenterOfMass;
    // A single form needs no compound around it: cheaper, and only such a body can be swept.
    if (solid.parts.size() == 1 && !hasOwnCenter)
    {
        solid.centerOfMass = solid.parts.front().local;
        return *solid.parts.front().shape;
    }
    Vector3 center;
    for (const Part& part : solid.parts)
        center += part.local.position / float(solid.parts.size());
    if (hasOwnCenter)
        center = Scale(solid.body->_centerOfMass, solid.object.scale());
    solid.centerOfMass = {center, {}};
    for (const Part& part : solid.parts)
        solid.compound.addChildShape(ToBullet(solid.centerOfMass.inverse() * part.local), part.shape.get());
    return solid.compound;
}

void Physics::Bullet::MakeRigid(Solid& solid, btCollisionShape& shape)
{
    const float mass = solid.dynamic() ? std::max(solid.body->_mass, 1e-4f) : 0;
    btVector3 inertia(0, 0, 0);
    if (mass > 0 && !solid.parts.empty())
        shape.calculateLocalInertia(mass, inertia);
    btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, &shape, inertia);
    info.m_friction = solid.parts.empty() ? Collider::UsualFriction : solid.parts.front().collider->friction();
    solid.rigid = std::make_unique<btRigidBody>(info);
    btRigidBody& rigid = *solid.rigid;
    rigid.setUserPointer(&solid);
    const auto differs = [&](const Part& part) { return part.collider->friction() != info.m_friction; };
    if (std::ranges::any_of(solid.parts, differs))
        rigid.setCollisionFlags(rigid.getCollisionFlags() | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
    if (solid.trigger)
        rigid.setCollisionFlags(rigid.getCollisionFlags() | btCollisionObject::CF_NO_CONTACT_RESPONSE);
    if (solid.character || (solid.body && solid.body->_kinematic))
    {
        rigid.setCollisionFlags(rigid.getCollisionFlags() | btCollisionObject::CF_KINEMATIC_OBJECT);
        rigid.setActivationState(DISABLE_DEACTIVATION);
    }
    if (solid.dynamic() && solid.body->_continuous)
    {
        btVector3 middle;
        btScalar radius = 0;
        shape.getBoundingSphere(middle, radius);
        rigid.setCcdMotionThreshold(std::max(radius / 2, 0.001f));
        rigid.setCcdSweptSphereRadius(std::max(radius / 2, 0.001f));
    }
}

void Physics::Rebuild(Solid& solid)
{
    solid.Remove();
    solid.PlaceObject();
    solid.stale = false;
    btVector3 velocity(0, 0, 0);
    btVector3 angularVelocity(0, 0, 0);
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
    _bullet->MakeRigid(solid, _bullet->Assemble(solid));
    if (solid.dynamic())
    {
        solid.rigid->setLinearVelocity(velocity);
        solid.rigid->setAngularVelocity(angularVelocity);
    }
    // Seen between two steps it is not where it is.
    if (solid.moved && PoseOf(solid.object) == solid.shown)
        solid.PlaceRigid(solid.pose);
    else
        solid.SetPose(PoseOf(solid.object));
    if (!solid.parts.empty() && (!solid.body || solid.body->_detectsCollisions))
        solid.Insert();
    else if (solid.dynamic())
    {
        // Nothing to touch with, but it still falls and flies.
        _bullet->world.addRigidBody(solid.rigid.get(), 0, 0);
        solid.inWorld = true;
    }
}

} // namespace platform
