#include "platform/physics/bullet_world.h"

namespace platform
{

namespace
{

RayHit MakeHit(const Solid& solid, int part, Vector3 point, Vector3 normal, float distance)
{
    return {point, normal, distance, &solid.colliderAt(part), solid.body, &solid.object};
}

/// A start inside a form is no hit, one on its surface is.
bool StartsInside(const Collider& collider, Vector3 origin, float radius)
{
    const float distance = Distance(collider.ClosestPoint(origin), origin);
    return radius > 0 ? distance < radius - 0.001f : distance < 1e-4f && collider.bounds().Contains(origin);
}

struct RayTest : btCollisionWorld::RayResultCallback
{
    Vector3 origin;
    Vector3 path;
    int mask;
    const Body* ignored = nullptr;
    RayHit hit;
    /// Set to gather all hits instead of the nearest.
    std::span<RayHit> all;
    int count = 0;

    RayTest(Vector3 from, Vector3 along, int layers) : origin(from), path(along), mask(layers) { m_flags = 0; }

    bool needsCollision(btBroadphaseProxy* proxy) const override
    {
        return (proxy->m_collisionFilterGroup & mask) != 0 && !(ignored && SolidOf(proxy).body == ignored);
    }

    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool normalInWorldSpace) override
    {
        Solid& solid = SolidOf(result.m_collisionObject);
        solid.PlaceObject();
        const int part =
            result.m_localShapeInfo && solid.parts.size() > 1 ? result.m_localShapeInfo->m_triangleIndex : 0;
        if (result.m_hitFraction <= 0 && StartsInside(solid.colliderAt(part), origin, 0))
            return m_closestHitFraction;
        const btVector3 normal =
            normalInWorldSpace ? result.m_hitNormalLocal
                               : result.m_collisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
        const RayHit found =
            MakeHit(solid, part, origin + path * result.m_hitFraction, FromBullet(normal), result.m_hitFraction);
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
    const Solid* passed = nullptr;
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
        if ((ignored && solid.parts.front().collider == ignored) || &solid == passed)
            return false;
        btVector3 solidLow;
        btVector3 solidHigh;
        solid.rigid->getCollisionShape()->getAabb(solid.rigid->getWorldTransform(), solidLow, solidHigh);
        return TestAabbAgainstAabb2(low, high, solidLow, solidHigh) && !(solid.character && Passes(solid));
    }
    /// In a crowd the bounds overlap long before the round capsules in them touch.
    bool Passes(const Solid& character) const
    {
        const btTransform& place = character.rigid->getWorldTransform();
        const bool isUpright = place.getBasis()[1].y() == 1;
        if (!isUpright)
            return false;
        const auto& capsule = static_cast<const btCapsuleShape&>(*character.rigid->getCollisionShape());
        const Vector3 between = FromBullet(place.getOrigin()) - origin;
        const Vector3 aside = Flat(between);
        const Vector3 across = Flat(path);
        const float length = LengthSquared(across);
        const Vector3 nearest = length > 0 ? across * Clamp01(Dot(aside, across) / length) : Vector3::Zero;
        return Distance(aside, nearest) > radius + capsule.getRadius() + SweepReach;
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool normalInWorldSpace) override
    {
        Solid& solid = SolidOf(result.m_hitCollisionObject);
        solid.PlaceObject();
        const int part =
            result.m_localShapeInfo && solid.parts.size() > 1 ? result.m_localShapeInfo->m_triangleIndex : 0;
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
    if (triggers == Triggers::Included)
        _bullet->volumes.rayTest(ToBullet(origin), ToBullet(origin + path), test);
    test.hit.distance *= length;
    return test.hit;
}

RayHit Physics::Ray(Vector3 origin, Vector3 direction, float length)
{
    return Ray(origin, direction, length, _bullet->rayMask);
}

RayHit Physics::Ray(Vector3 origin, Vector3 direction, float length, int mask, const Body& ignored)
{
    Update();
    const Vector3 path = Normalized(direction) * length;
    RayTest test(origin, path, mask);
    test.ignored = &ignored;
    _bullet->world.rayTest(ToBullet(origin), ToBullet(origin + path), test);
    test.hit.distance *= length;
    return test.hit;
}

RayHit Physics::Ray(const Collider& collider, Vector3 origin, Vector3 direction, float length)
{
    Update();
    Solid* const solid = collider._solid;
    if (!solid)
        return {};
    solid->PlaceObject();
    const Vector3 path = Normalized(direction) * length;
    const Part& part = *std::ranges::find(solid->parts, &collider, &Part::collider);
    const btTransform place = ToBullet(PoseOf(solid->object) * part.local);
    RayTest test(origin, path, -1);
    btCollisionWorld::rayTestSingle(btTransform(btQuaternion::getIdentity(), ToBullet(origin)),
                                    btTransform(btQuaternion::getIdentity(), ToBullet(origin + path)),
                                    solid->rigid.get(), part.shape.get(), place, test);
    if (test.hit)
        test.hit.collider = const_cast<Collider*>(&collider);
    test.hit.distance *= length;
    return test.hit;
}

int Physics::RayAll(Vector3 origin, Vector3 direction, float length, int mask, std::span<RayHit> hits,
                    Triggers triggers)
{
    if (hits.empty())
        return 0;
    Update();
    const Vector3 path = Normalized(direction) * length;
    RayTest test(origin, path, mask);
    test.all = hits;
    _bullet->world.rayTest(ToBullet(origin), ToBullet(origin + path), test);
    if (triggers == Triggers::Included)
        _bullet->volumes.rayTest(ToBullet(origin), ToBullet(origin + path), test);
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
                            const Collider* ignored, const Collider* passed)
{
    Update();
    const Vector3 path = Normalized(direction) * length;
    const float straight = std::max(height - 2 * radius, 0.0f);
    const btCapsuleShape capsule(radius, straight);
    SweepTest test(center, path, mask, radius, straight / 2, ignored);
    test.passed = passed ? passed->_solid : nullptr;
    ShortSweep sweep(capsule, test);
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
            Solid& solid = SolidOf(proxy);
            solid.PlaceObject();
            for (const Part& part : solid.parts)
            {
                if (Distance(part.collider->ClosestPoint(center), center) <= radius)
                    Add(part.collider);
            }
            return true;
        }
        void Add(Collider* collider)
        {
            // In order of creation, the oldest when there are too many.
            int place = count;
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

Overlap Physics::DeepestOverlap(Vector3 center, float radius, float height, int mask, const Collider* ignored,
                                Overlap::With with)
{
    Update();
    struct Test : btCollisionWorld::ContactResultCallback
    {
        const btCollisionObject* self = nullptr;
        const Collider* ignored = nullptr;
        int mask = 0;
        Overlap::With with = Overlap::With::Scenery;
        Overlap deepest;
        float depth = 0;

        bool needsCollision(btBroadphaseProxy* proxy) const override
        {
            const Solid& solid = SolidOf(proxy);
            const bool isScenery = !solid.body && !solid.character;
            return (proxy->m_collisionFilterGroup & mask) != 0 && !solid.dynamic() &&
                   isScenery == (with == Overlap::With::Scenery) &&
                   (!ignored || solid.parts.front().collider != ignored);
        }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int indexOfA,
                                 const btCollisionObjectWrapper* b, int, int indexOfB) override
        {
            if (point.getDistance() >= depth)
                return 0;
            depth = point.getDistance();
            const Vector3 normal = FromBullet(point.m_normalWorldOnB);
            const bool isFirst = a->getCollisionObject() == self;
            const Solid& solid = SolidOf((isFirst ? b : a)->getCollisionObject());
            deepest = {(isFirst ? normal : -normal) * -depth, &solid.colliderAt(isFirst ? indexOfB : indexOfA)};
            return 0;
        }
    } test;
    btCapsuleShape capsule(radius, std::max(height - 2 * radius, 0.0f));
    btCollisionObject probe;
    probe.setCollisionShape(&capsule);
    probe.setWorldTransform(btTransform(btQuaternion::getIdentity(), ToBullet(center)));
    test.self = &probe;
    test.ignored = ignored;
    test.mask = mask;
    test.with = with;
    _bullet->world.contactTest(&probe, test);
    return test.deepest;
}

} // namespace platform
