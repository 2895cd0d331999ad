#include "platform/physics/bullet_world.h"

namespace platform
{

namespace
{

int HighestOf(btCollisionObject* const* objects, int count, int SolverSettings::* number)
{
    int highest = SolverSettings{}.*number;
    for (int i = 0; i < count; ++i)
    {
        if (const Body* const body = SolidOf(objects[i]).body)
            highest = std::max(highest, body->solver().*number);
    }
    return highest;
}

} // namespace

btScalar Solver::solveGroupCacheFriendlyIterations(Objects bodies, int count, Manifolds manifolds, int manifoldCount,
                                                   Constraints constraints, int constraintCount,
                                                   const btContactSolverInfo& info, btIDebugDraw* drawer)
{
    btContactSolverInfo own = info;
    own.m_numIterations = HighestOf(bodies, count, &SolverSettings::velocityIterations);
    return btSequentialImpulseConstraintSolver::solveGroupCacheFriendlyIterations(
        bodies, count, manifolds, manifoldCount, constraints, constraintCount, own, drawer);
}

void Solver::solveGroupCacheFriendlySplitImpulseIterations(Objects bodies, int count, Manifolds manifolds,
                                                           int manifoldCount, Constraints constraints,
                                                           int constraintCount, const btContactSolverInfo& info,
                                                           btIDebugDraw* drawer)
{
    btContactSolverInfo own = info;
    own.m_numIterations = HighestOf(bodies, count, &SolverSettings::iterations);
    btSequentialImpulseConstraintSolver::solveGroupCacheFriendlySplitImpulseIterations(
        bodies, count, manifolds, manifoldCount, constraints, constraintCount, own, drawer);
}

btScalar Solver::solveGroupCacheFriendlyFinish(Objects bodies, int count, const btContactSolverInfo& info)
{
    for (int i = 0; i < m_tmpSolverBodyPool.size(); ++i)
    {
        btSolverBody& solved = m_tmpSolverBodyPool[i];
        const Body* const body = solved.m_originalBody ? SolidOf(solved.m_originalBody).body : nullptr;
        const btScalar speed = solved.m_pushVelocity.length();
        if (body && speed > body->solver().pushSpeed)
        {
            const btScalar share = body->solver().pushSpeed / speed;
            solved.m_pushVelocity *= share;
            solved.m_turnVelocity *= share;
        }
    }
    return btSequentialImpulseConstraintSolver::solveGroupCacheFriendlyFinish(bodies, count, info);
}

void DynamicWorld::updateAabbs()
{
    // The library's tree of what rests takes whoever misses a step, which costs both ways. Between two frames figures miss
    // some.
    constexpr int StepsToRest = 4;
    for (Solid* const solid : _bodies)
    {
        if (solid->dynamic() ? solid->rigid->isActive() : solid->moves)
            solid->stepsToRest = StepsToRest;
        // What the game has placed is up to date.
        if (solid->stepsToRest == 0 || !solid->inWorld)
            continue;
        --solid->stepsToRest;
        updateSingleAabb(solid->rigid.get());
    }
}

void DynamicWorld::saveKinematicState(btScalar step)
{
    for (const Solid* const solid : _bodies)
    {
        btRigidBody& rigid = *solid->rigid;
        const bool rests = !solid->moves && rigid.getLinearVelocity().isZero() && rigid.getAngularVelocity().isZero();
        if (solid->dynamic() || !solid->inWorld || rests)
            continue;
        if (solid->body->figure() == 0)
        {
            rigid.saveKinematicState(step);
            continue;
        }
        rigid.setLinearVelocity(
            (rigid.getWorldTransform().getOrigin() - rigid.getInterpolationWorldTransform().getOrigin()) / step);
        rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
    }
}

void Physics::Step(float seconds)
{
    Update();
    BeforeStep(seconds);
    _bullet->world.stepSimulation(seconds, 0);
    AfterStep(seconds);
    ReportContacts();
    ReportVolumes();
}

void Physics::BeginSteps()
{
    for (Solid* const solid : _bullet->bodies)
    {
        if (!solid->moved || solid->shown == solid->pose || !(PoseOf(solid->object) == solid->shown))
            continue;
        solid->shown = solid->pose;
        solid->object.SetPose(solid->pose.position, solid->pose.rotation);
    }
}

void Physics::Show(float share)
{
    for (Solid* const solid : _bullet->bodies)
    {
        // What the game has placed since the step stays there.
        if (!solid->moved || (share >= 1 && solid->shown == solid->pose) || !(PoseOf(solid->object) == solid->shown))
            continue;
        solid->shown = Lerp(solid->poseBefore, solid->pose, share);
        solid->object.SetPose(solid->shown.position, solid->shown.rotation);
    }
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
    for (Bullet::Limb& limb : _bullet->limbs)
        _bullet->Solve(limb);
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
        solid->moved = solid->moves || (solid->dynamic() && rigid.isActive());
        if (!solid->moved)
            continue;
        solid->poseBefore = solid->pose;
        if (solid->moves)
        {
            solid->moves = false;
            if (solid->dynamic())
                rigid.setWorldTransform(ToBullet(solid->target * solid->centerOfMass));
            else
                solid->velocityBefore = (solid->target.position - solid->pose.position) / seconds;
            solid->pose = solid->target;
            // The parts that a figure carries along are placed when somebody finds them.
            if (!solid->dynamic() && solid->body->figure() != 0)
            {
                solid->late = true;
                solid->moved = false;
                continue;
            }
        }
        else
        {
            solid->pose = FromBullet(rigid.getWorldTransform()) * solid->centerOfMass.inverse();
        }
        solid->shown = solid->pose;
        solid->object.SetPose(solid->pose.position, solid->pose.rotation);
    }
}

void Physics::Bullet::TouchPart(Solid& own, Solid& other, const Contact& contact)
{
    const Life& life = contact.own->life();
    const Life& lifeOfOther = other.party().life();
    const auto [entry, isNew] =
        partTouches.try_emplace(std::uint64_t(life.id()) << 32 | std::uint64_t(lifeOfOther.id()));
    Touch& touch = entry->second;
    if (isNew)
        touch = {&own, &other, life, lifeOfOther, {}, {}, contact.own->object().Has<ContactListener>(), false, 0, true};
    touch.step = step;
    touch.contactOfA = contact;
}

void Physics::Bullet::Gather(Touches& among)
{
    const bool ofParts = &among == &partTouches;
    for (auto entry = among.begin(); entry != among.end();)
    {
        Touch& touch = entry->second;
        const bool ended = touch.step != step;
        const auto call = ended         ? &ContactListener::OnContactEnd
                          : touch.isNew ? &ContactListener::OnContactBegin
                                        : &ContactListener::OnContactStay;
        // Sleeping bodies keep their touch without a manifold.
        const bool asleep =
            ended && touch.a->rigid && touch.b->rigid && !touch.a->rigid->isActive() && !touch.b->rigid->isActive();
        if (!asleep && touch.heardByA)
            reports.push_back({ofParts ? touch.contactOfA.own->object() : touch.a->object, touch.lifeOfA, touch.lifeOfB,
                               touch.contactOfA, call});
        if (!asleep && touch.heardByB)
            reports.push_back({touch.b->object, touch.lifeOfB, touch.lifeOfA, touch.contactOfB, call});
        touch.isNew = false;
        if (ended && !asleep)
            entry = among.erase(entry);
        else
            ++entry;
    }
}

void Physics::Bullet::Touched(Solid& a, Solid& b, const btManifoldPoint& point, Vector3 impulse)
{
    const auto hears = [](const Solid& solid) { return solid.object.Has<ContactListener>(); };
    const auto velocityOf = [](const Solid& solid) {
        return solid.body ? solid.velocityBefore : solid.parts.front().collider->ownVelocity();
    };
    const auto idOfA = std::uint64_t(a.party().life().id());
    const auto idOfB = std::uint64_t(b.party().life().id());
    const std::uint64_t key = std::min(idOfA, idOfB) << 32 | std::max(idOfA, idOfB);
    const auto [entry, isNew] = touches.try_emplace(key);
    Touch& touch = entry->second;
    if (isNew)
        touch = {&a, &b, a.party().life(), b.party().life(), {}, {}, hears(a), hears(b), 0, true};
    touch.step = step;
    Collider& colliderOfA = a.colliderAt(point.m_index0);
    Collider& colliderOfB = b.colliderAt(point.m_index1);
    const bool isPartOfA = &colliderOfA.object() != &a.object;
    const bool isPartOfB = &colliderOfB.object() != &b.object;
    if (!touch.heardByA && !touch.heardByB && !isPartOfA && !isPartOfB)
        return;
    a.PlaceObject();
    b.PlaceObject();
    const Contact contact{&colliderOfA,
                          &colliderOfB,
                          b.body,
                          &b.object,
                          FromBullet(point.getPositionWorldOnB()),
                          FromBullet(point.m_normalWorldOnB),
                          impulse,
                          velocityOf(a),
                          velocityOf(b)};
    const Contact mirrored{&colliderOfB,     &colliderOfA,          a.body,
                           &a.object,        contact.point,         -contact.normal,
                           -contact.impulse, contact.otherVelocity, contact.ownVelocity};
    // The library may name the sides the other way round than the first time.
    const bool same = touch.a == &a;
    touch.contactOfA = same ? contact : mirrored;
    touch.contactOfB = same ? mirrored : contact;
    if (isPartOfA)
        TouchPart(a, b, contact);
    if (isPartOfB)
        TouchPart(b, a, mirrored);
}

void Physics::Bullet::FindTouches()
{
    ++step;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i)
    {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        const btManifoldPoint* deepest = nullptr;
        btVector3 impulse(0, 0, 0);
        for (int j = 0; j < manifold.getNumContacts(); ++j)
        {
            const btManifoldPoint& point = manifold.getContactPoint(j);
            // Fast bodies are already pushed apart before they come so near, and a glancing blow ends there.
            if (point.getDistance() > TouchDistance && point.m_appliedImpulse <= 0)
                continue;
            impulse += point.m_normalWorldOnB * point.m_appliedImpulse;
            if (!deepest || point.getDistance() < deepest->getDistance())
                deepest = &point;
        }
        if (deepest)
            Touched(SolidOf(manifold.getBody0()), SolidOf(manifold.getBody1()), *deepest, FromBullet(impulse));
    }
    Gather(touches);
    Gather(partTouches);
}

namespace
{

/// Tells all listeners on the object, for as long as it exists. What fails in one is reported as of `what`.
template <class Listener, class Call>
void TellListeners(const Handle<Object>& listening, const char* what, Call call)
{
    const Object* const object = listening.get();
    if (!object || !object->active())
        return;
    for (int i = 0; i < object->componentCount(); ++i)
    {
        Component& component = object->component(i);
        Listener* const listener = component.As<Listener>();
        if (!listener || !component.activeAndEnabled())
            continue;
        try
        {
            call(*listener);
        }
        catch (...)
        {
            object->game().log().Uncaught(std::current_exception(), what + object->name());
        }
        if (!listening)
            break;
    }
}

} // namespace

void Physics::ReportContacts()
{
    _bullet->FindTouches();
    for (const Bullet::ContactReport& report : _bullet->reports)
    {
        if (report.own.alive() && report.other.alive())
            TellListeners<ContactListener>(report.listener, "contact of ",
                                           [&](ContactListener& listener) { (listener.*report.call)(report.contact); });
    }
    _bullet->reports.clear();
}

namespace
{

/// Whether two forms overlap.
struct OverlapTest : btCollisionWorld::ContactResultCallback
{
    bool overlaps = false;
    int part = 0;

    OverlapTest(const Solid& volume, const Solid& solid)
    {
        volume.world.world.contactPairTest(volume.rigid.get(), solid.rigid.get(), *this);
    }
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

struct VisitorSearch : btBroadphaseAabbCallback
{
    const Solid& volume;
    std::vector<Solid*>& found;

    VisitorSearch(const Solid& searching, std::vector<Solid*>& into) : volume(searching), found(into)
    {
        btVector3 low;
        btVector3 high;
        volume.rigid->getAabb(low, high);
        volume.world.broadphase.aabbTest(low, high, *this);
    }
    bool process(const btBroadphaseProxy* proxy) override
    {
        Solid& solid = SolidOf(proxy);
        const bool isOwn = solid.body && solid.body == volume.parts.front().collider->body();
        const bool isPart = solid.body && solid.body->figure() != 0;
        if ((solid.body || solid.character) && !isOwn && !isPart &&
            (proxy->m_collisionFilterMask & int(1u << volume.object.layer())))
            found.push_back(&solid);
        return true;
    }
};

/// Handlers may change anything: who has come and who has gone is written down first.
struct Visit
{
    Handle<Object> volume;
    Handle<Component> party;
    Visitor visitor;
    bool enters;

    bool IsSeen() const
    {
        return party && party->activeAndEnabled() && (!visitor.body || visitor.body->detectsCollisions());
    }
};

/// Who was inside and is no longer. Those who stay leave the list of who is near.
void FindLeaving(Solid& volume, std::vector<Solid*>& near, std::vector<Visit>& visits)
{
    std::erase_if(volume.inside, [&](const Solid::Inside& inside) {
        const Component* const party = inside.party.get();
        if (!party || !party->activeAndEnabled())
            return true;
        const auto solid = std::ranges::find_if(near, [&](const Solid* other) { return &other->party() == party; });
        if (solid != near.end())
        {
            const bool stays = OverlapTest(volume, **solid).overlaps;
            near.erase(solid);
            if (stays)
                return false;
        }
        const Visit visit{volume.object, inside.party, inside.visitor, false};
        if (visit.IsSeen())
            visits.push_back(visit);
        return true;
    });
}

void FindEntering(Solid& volume, std::span<Solid* const> near, std::vector<Visit>& visits)
{
    for (Solid* const solid : near)
    {
        const OverlapTest test(volume, *solid);
        if (!test.overlaps)
            continue;
        const Visitor visitor{&solid->colliderAt(test.part), solid->body, &solid->object};
        volume.inside.push_back({solid->party(), visitor});
        visits.push_back({volume.object, solid->party(), visitor, true});
    }
}

} // namespace

void Physics::ReportVolumes()
{
    static thread_local std::vector<Solid*> near;
    std::vector<Visit> visits;
    for (Solid* const volume : _bullet->triggers)
    {
        if (!volume->inWorld)
            continue;
        near.clear();
        VisitorSearch{*volume, near};
        FindLeaving(*volume, near, visits);
        FindEntering(*volume, near, visits);
    }
    for (const Visit& visit : visits)
    {
        if (visit.IsSeen())
            TellListeners<VolumeListener>(visit.volume, "volume of ", [&](VolumeListener& listener) {
                if (visit.enters)
                    listener.OnVolumeEnter(visit.visitor);
                else
                    listener.OnVolumeExit(visit.visitor);
            });
    }
}

} // namespace platform
