/*
 * Answers rays, sweeps and overlap questions against Bullet's collision objects and turns what it
 * finds into colliders and bodies. Rays walk the broad phase's trees through VisitForms and end in
 * RayTest, with plain boxes solved here and other shapes by the library; sweeps end in SweepTest,
 * and the two overlap queries bring callbacks of their own. During a ray or sweep,
 * m_closestHitFraction is the shared limit beyond which nothing counts. Hits carry a fraction of
 * the path until the public method scales it by the length. Each query calls Update, itself or
 * through another query, before it reads the trees.
 */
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
    // A sphere must reach more than a millimetre past the closest point: with radius 0.5, a
    // distance of 0.4995 still counts as touching, 0.49 as inside. For a bare point the collider's
    // bounds must contain it as well.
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

    // Replaces the library's two-way filter: only the form's group is held against the mask, and
    // the ray has no group of its own.
    bool needsCollision(btBroadphaseProxy* proxy) const override
    {
        return (proxy->m_collisionFilterGroup & mask) != 0 && !(ignored && SolidOf(proxy).body == ignored);
    }

    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool normalInWorldSpace) override
    {
        Solid& solid = SolidOf(result.m_collisionObject);
        solid.PlaceObject();
        // For a compound the library puts the child's number into m_triangleIndex. With a single
        // part the same field can be the number of a mesh triangle, so it must not be taken for a
        // part.
        const int part =
            result.m_localShapeInfo && solid.parts.size() > 1 ? result.m_localShapeInfo->m_triangleIndex : 0;
        // Returning the limit unchanged lets the search go on as if this form had not been met.
        if (result.m_hitFraction <= 0 && StartsInside(solid.colliderAt(part), origin, 0))
            return m_closestHitFraction;
        // The normal may come along the object's own axes. It is a direction, so it is only
        // rotated, not moved.
        const btVector3 normal =
            normalInWorldSpace ? result.m_hitNormalLocal
                               : result.m_collisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
        const RayHit found =
            MakeHit(solid, part, origin + path * result.m_hitFraction, FromBullet(normal), result.m_hitFraction);
        // An empty span means that only the nearest hit is wanted. It is stored without comparing,
        // which relies on TestBox and the library reporting nothing beyond the limit.
        if (all.empty())
        {
            m_closestHitFraction = result.m_hitFraction;
            hit = found;
            return m_closestHitFraction;
        }
        // Sorted in place; once full, only nearer hits matter.
        int place = count;
        // With room for three and 0.2, 0.5, 0.9 stored, a hit at 0.3 gets place 1: 0.5 moves to
        // the end, 0.9 drops out and the limit becomes 0.5. Equal distances keep the order in
        // which they were found.
        while (place > 0 && all[std::size_t(place - 1)].distance > found.distance)
            --place;
        if (place == int(all.size()))
            return m_closestHitFraction;
        count = std::min(count + 1, int(all.size()));
        for (int i = count - 1; i > place; --i)
            all[std::size_t(i)] = all[std::size_t(i - 1)];
        all[std::size_t(place)] = found;
        // The limit must not shrink before the span is full, or farther hits that still have room
        // would be lost.
        if (count == int(all.size()))
            m_closestHitFraction = all.back().distance;
        return m_closestHitFraction;
    }
};

/// A line between two points, ready to be asked about boxes along the axes.
class Line
{
public:
    Line(Vector3 from, Vector3 path)
        : _middle(from * 2 + path), _way(path), _reach(Magnitude(path)), _isLong(LengthSquared(path) > Short * Short)
    {
        const Vector3 to = from + path;
        // The fourth lane is padding in btVector3 and may hold anything. Infinite bounds keep it
        // from ever counting as apart.
        _low = Four{std::min(from.x, to.x), std::min(from.y, to.y), std::min(from.z, to.z), -INFINITY};
        _high = Four{std::max(from.x, to.x), std::max(from.y, to.y), std::max(from.z, to.z), INFINITY};
    }
    // A yes may be wrong and only costs a closer test, but a no drops a whole branch of the tree,
    // so it must be certain. Touching counts as meeting.
    bool Meets(const btVector3& low, const btVector3& high) const
    {
        const auto apart = (Load(low) > _high) | (Load(high) < _low);
        return !__builtin_reduce_or(apart) && (!_isLong || !Passes(low, high));
    }

private:
    using Four = float __attribute__((ext_vector_type(4)));
    /// Metres. Shorter ones have such small bounds that it would not pay to look closer.
    static constexpr float Short = 4;

    // Relies on btVector3 being four floats aligned to 16 bytes.
    static Four Load(const btVector3& vector) { return *reinterpret_cast<const Four*>(vector.m_floats); }
    /// Beside a box that its bounds meet.
    bool Passes(const btVector3& low, const btVector3& high) const
    {
        // All of it doubled. Rounding must not open the seam between two boxes.
        const Vector3 size = FromBullet(high - low) + Vector3(0.01f, 0.01f, 0.01f);
        // Looks for a gap along the cross product of the path with each axis. From 0 along (10,
        // 10, 0), a box from (7, 1, -1) to (9, 3, 1) lies within the line's bounds; aside.z is 10
        // * -6 - 10 * 6 = -120, and 120 exceeds 2.01 * 10 + 2.01 * 10 = 40.2, so the line passes
        // it.
        const Vector3 aside = Cross(_way, FromBullet(high + low) - _middle);
        return std::fabs(aside.x) > size.y * _reach.z + size.z * _reach.y ||
               std::fabs(aside.y) > size.x * _reach.z + size.z * _reach.x ||
               std::fabs(aside.z) > size.x * _reach.y + size.y * _reach.x;
    }

    Four _low;
    Four _high;
    // Twice the midpoint, to go with the sum of a box's two corners.
    Vector3 _middle;
    Vector3 _way;
    Vector3 _reach;
    bool _isLong;
};

/// The library closes in on every form step by step; most are boxes, whose sides are found at once.
void TestBox(const btBoxShape& box, btCollisionObject& object, RayTest& test)
{
    // Metres: nothing slips through the seam between two boxes, whichever way their edges were rounded.
    constexpr float Seam = 0.001f;
    const btTransform& place = object.getWorldTransform();
    const btVector3 half = box.getHalfExtentsWithMargin();
    const btVector3 start = place.invXform(ToBullet(test.origin));
    // A vector times the basis applies the inverse rotation, which brings the path into the box's
    // axes. It is not normalized, so all shares below remain fractions of the whole path.
    const btVector3 way = ToBullet(test.path) * place.getBasis();
    float enters = -INFINITY;
    float leaves = INFINITY;
    int side = 0;
    for (int axis = 0; axis < 3; ++axis)
    {
        const float wide = half[axis] + Seam;
        // Running parallel to this pair of sides, the line never crosses them: it either misses
        // the box or is not limited by them. This also avoids dividing by 0.
        if (way[axis] == 0)
        {
            if (std::fabs(start[axis]) > wide)
                return;
            continue;
        }
        // Takes the sign of the path, so that -extent is the side entered first whichever way the
        // line runs.
        const float extent = std::copysign(wide, way[axis]);
        // The line is within the box only once it has entered between all three pairs of sides, so
        // the latest entry names the side that is hit.
        if (const float near = (-extent - start[axis]) / way[axis]; near > enters)
        {
            enters = near;
            side = axis;
        }
        leaves = std::min(leaves, (extent - start[axis]) / way[axis]);
    }
    if (enters > leaves)
        return;
    const float sign = way[side] > 0 ? -1.0f : 1.0f;
    // The seam widens only the test for a hit; the distance is taken to the real side. With half
    // 1, start -5 and way 10, the line enters at 0.3999 and leaves at 0.6001, but the share is (-1
    // + 5) / 10 = 0.4.
    const float share = (sign * half[side] - start[side]) / way[side];
    // Less than 0 for a start inside.
    if (share < 0 || share > test.m_closestHitFraction)
        return;
    // The basis column is the box's axis in world space, so the normal needs no more turning.
    // Without shape info the callback picks part 0.
    btCollisionWorld::LocalRayResult result(&object, nullptr, place.getBasis().getColumn(side) * sign, share);
    test.addSingleResult(result, true);
}

// Asks no filter, so callers must have called needsCollision. Only an object whose whole shape is
// a box takes the short way; boxes within a compound go to the library.
void TestForm(const btBroadphaseProxy& proxy, RayTest& test)
{
    btCollisionObject& object = *static_cast<btCollisionObject*>(proxy.m_clientObject);
    if (object.getCollisionShape()->getShapeType() == BOX_SHAPE_PROXYTYPE)
        return TestBox(static_cast<const btBoxShape&>(*object.getCollisionShape()), object, test);
    const btQuaternion straight = btQuaternion::getIdentity();
    btCollisionWorld::rayTestSingle(btTransform(straight, ToBullet(test.origin)),
                                    btTransform(straight, ToBullet(test.origin + test.path)), &object,
                                    object.getCollisionShape(), object.getWorldTransform(), test);
}

/// Goes through the library's trees by itself, and turns away from branches that do not meet what is asked about.
template <class Meets, class Visit> void VisitForms(const btDbvtBroadphase& among, const Meets& meets, const Visit& visit)
{
    // The stack keeps its memory between calls on a thread. For that reason `visit` must not start
    // the same kind of walk again, as it would overwrite the nodes still waiting here.
    static thread_local std::vector<const btDbvtNode*> open(64);
    for (const btDbvt& tree : among.m_sets)
    {
        std::size_t count = 0;
        if (tree.m_root)
            open[count++] = tree.m_root;
        while (count > 0)
        {
            const btDbvtNode& node = *open[--count];
            // Asked when a node is taken off the stack, not when it is put there, so a line
            // shortened in the meantime also rules out branches already waiting.
            if (!meets(node.volume.Mins(), node.volume.Maxs()))
                continue;
            if (node.isinternal())
            {
                if (count + 2 > open.size())
                    open.resize(2 * open.size());
                open[count++] = node.childs[0];
                open[count++] = node.childs[1];
                continue;
            }
            btBroadphaseProxy& proxy = *static_cast<btBroadphaseProxy*>(node.data);
            // The tree's bounds are wider, so that it need not change with every move.
            if (meets(proxy.m_aabbMin, proxy.m_aabbMax))
                visit(proxy);
        }
    }
}

void Cast(const btDbvtBroadphase& among, RayTest& test)
{
    // Starts from the limit that an earlier Cast with the same test left behind, so triggers are
    // only sought in front of the solid hit.
    float share = test.m_closestHitFraction;
    Line line(test.origin, test.path * share);
    const auto meets = [&](const btVector3& low, const btVector3& high) { return line.Meets(low, high); };
    VisitForms(among, meets, [&](btBroadphaseProxy& proxy) {
        if (!test.needsCollision(&proxy))
            return;
        TestForm(proxy, test);
        // Only the line for the trees gets shorter: after a hit at 0.25 of 100 metres it covers
        // 25. The test keeps its full path, or later fractions could not be compared with earlier
        // ones.
        if (test.m_closestHitFraction < share)
        {
            // Nothing behind a hit matters.
            share = test.m_closestHitFraction;
            line = Line(test.origin, test.path * share);
        }
    });
}

/// For the library a sweep touches what it passes within a millimetre; the rest is for rounding.
constexpr float SweepReach = 0.0015f;

struct SweepTest : btCollisionWorld::ConvexResultCallback
{
    Vector3 origin;
    Vector3 path;
    int mask;
    float radius;
    // Half of the straight part between the caps, 0 for a sphere.
    float halfHeight;
    // Skips the solid whose first part is this collider; `passed` names a solid directly.
    const Collider* ignored;
    const Solid* passed = nullptr;
    /// Around all that the sweep can touch.
    btVector3 low;
    btVector3 high;
    RayHit hit;

    SweepTest(Vector3 from, Vector3 along, int layers, float sphere, float half, const Collider* skipped)
        : origin(from), path(along), mask(layers), radius(sphere), halfHeight(half), ignored(skipped)
    {
        // The moving shape stands upright, so only y gets the straight part. A capsule of radius
        // 0.3 and height 1.8 has a halfHeight of 0.6 and reaches 0.9015 up and down.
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
        // The cheap checks come first. Passes casts the shape to a capsule without asking, so it
        // may only be called for characters.
        return TestAabbAgainstAabb2(low, high, solidLow, solidHigh) && !(solid.character && Passes(solid));
    }
    /// In a crowd the bounds overlap long before the round capsules in them touch.
    bool Passes(const Solid& character) const
    {
        const btTransform& place = character.rigid->getWorldTransform();
        // Exactly 1 only without any tilt. Anything else is left to the exact test, since the flat
        // comparison below holds for upright capsules alone.
        const bool isUpright = place.getBasis()[1].y() == 1;
        if (!isUpright)
            return false;
        const auto& capsule = static_cast<const btCapsuleShape&>(*character.rigid->getCollisionShape());
        const Vector3 between = FromBullet(place.getOrigin()) - origin;
        const Vector3 aside = Flat(between);
        const Vector3 across = Flat(path);
        const float length = LengthSquared(across);
        // The point of the path closest to the character, seen from above, or the start if the
        // path has no flat part. With a path of 2 along x, a character 1 ahead and 0.9 aside and
        // both radii 0.4, 0.9 exceeds 0.8015 and it is passed. Height is left out, which can only
        // let too many through.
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
        // StartsInside measures from a single point, which fits a sphere but not a capsule. A
        // capsule that starts inside a form and moves further in is therefore stopped at 0.
        if (result.m_hitFraction <= 0 && halfHeight == 0 && StartsInside(collider, origin, radius))
            return m_closestHitFraction;
        m_closestHitFraction = result.m_hitFraction;
        // Despite its name the library's hit point is in world space here.
        hit = MakeHit(solid, part, FromBullet(result.m_hitPointLocal), normal, result.m_hitFraction);
        return m_closestHitFraction;
    }
};

/// Tries all that is near: for the short way of a step that costs less than to follow the path.
struct ShortSweep : btBroadphaseAabbCallback
{
    // Held by reference, like `test`: both must outlive the sweep. The transforms are fixed at
    // construction, so the test's origin and path must be set before.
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
        // objectQuerySingle does not filter, so it must be done here. It does heed the test's
        // limit, so a later form replaces the hit only if it is nearer.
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
    // The direction may have any length but 0: (0, 0, 5) with a length of 20 gives the path (0, 0,
    // 20), and a hit at 0.25 becomes 5 metres.
    const Vector3 path = Normalized(direction) * length;
    RayTest test(origin, path, mask);
    Cast(_bullet->broadphase, test);
    if (triggers == Triggers::Included)
        Cast(_bullet->volumeBroadphase, test);
    test.hit.distance *= length;
    return test.hit;
}

RayHit Physics::Ray(Vector3 origin, Vector3 direction, float length)
{
    return Ray(origin, direction, length, _bullet->rayMask);
}

// Leaves out every solid that belongs to the body, and does not look among the triggers.
RayHit Physics::Ray(Vector3 origin, Vector3 direction, float length, int mask, const Body& ignored)
{
    Update();
    const Vector3 path = Normalized(direction) * length;
    RayTest test(origin, path, mask);
    test.ignored = &ignored;
    Cast(_bullet->broadphase, test);
    test.hit.distance *= length;
    return test.hit;
}

// Walks the trees once for all rays together and then tries each ray on what was gathered, which
// pays when the rays are close to each other. `hits` must have room for as many entries as `rays`;
// a ray that meets nothing gets an empty hit.
void Physics::Rays(std::span<const Segment> rays, int mask, const Body& ignored, std::span<RayHit> hits)
{
    Update();
    // Inside out at first, so the first end sets both corners. Without rays it stays so and meets
    // nothing.
    btVector3 low(INFINITY, INFINITY, INFINITY);
    btVector3 high = -low;
    for (const Segment& ray : rays)
    {
        for (const Vector3 end : {ray.from, ray.from + ray.path})
        {
            low.setMin(ToBullet(end));
            high.setMax(ToBullet(end));
        }
    }
    // Only the memory is kept between calls. The pointers are gathered anew each time, as proxies
    // can be gone by the next call.
    static thread_local std::vector<btBroadphaseProxy*> near;
    near.clear();
    RayTest test({}, {}, mask);
    test.ignored = &ignored;
    const auto meets = [&](const btVector3& itsLow, const btVector3& itsHigh) {
        return TestAabbAgainstAabb2(low, high, itsLow, itsHigh);
    };
    VisitForms(_bullet->broadphase, meets, [&](btBroadphaseProxy& proxy) {
        if (test.needsCollision(&proxy))
            near.push_back(&proxy);
    });
    for (std::size_t i = 0; i < rays.size(); ++i)
    {
        test.origin = rays[i].from;
        test.path = rays[i].path;
        // One test serves all rays, so the limit must be set back, or the last ray's hit would
        // hide farther ones of this ray.
        test.m_closestHitFraction = 1;
        test.hit = {};
        const Line line(test.origin, test.path);
        for (btBroadphaseProxy* const proxy : near)
        {
            if (line.Meets(proxy->m_aabbMin, proxy->m_aabbMax))
                TestForm(*proxy, test);
        }
        hits[i] = test.hit;
        // A segment's path is used as it is, not normalized, so its own length is the scale.
        hits[i].distance *= Length(test.path);
    }
}

RayHit Physics::Ray(const Collider& collider, Vector3 origin, Vector3 direction, float length)
{
    Update();
    Solid* const solid = collider._solid;
    if (!solid)
        return {};
    solid->PlaceObject();
    const Vector3 path = Normalized(direction) * length;
    // Taken without a check: a collider that points to a solid must be among its parts.
    const Part& part = *std::ranges::find(solid->parts, &collider, &Part::collider);
    // The part's shape is tried alone rather than the whole solid's, so it needs the part's own
    // place in the world.
    const btTransform place = ToBullet(PoseOf(solid->object) * part.local);
    RayTest test(origin, path, -1);
    btCollisionWorld::rayTestSingle(btTransform(btQuaternion::getIdentity(), ToBullet(origin)),
                                    btTransform(btQuaternion::getIdentity(), ToBullet(origin + path)),
                                    solid->rigid.get(), part.shape.get(), place, test);
    // The callback cannot tell which part was tried, so the collider it named is replaced by the
    // one asked about.
    if (test.hit)
        test.hit.collider = const_cast<Collider*>(&collider);
    test.hit.distance *= length;
    return test.hit;
}

int Physics::RayAll(Vector3 origin, Vector3 direction, float length, int mask, std::span<RayHit> hits,
                    Triggers triggers)
{
    // RayTest would take an empty span as a wish for the nearest hit only.
    if (hits.empty())
        return 0;
    Update();
    const Vector3 path = Normalized(direction) * length;
    RayTest test(origin, path, mask);
    test.all = hits;
    Cast(_bullet->broadphase, test);
    if (triggers == Triggers::Included)
        Cast(_bullet->volumeBroadphase, test);
    // Entries past the count are not touched and keep what the caller had in them.
    for (RayHit& hit : hits.first(std::size_t(test.count)))
        hit.distance *= length;
    return test.count;
}

// A form that `from` lies inside does not block the line.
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
    // One test goes through both worlds, so the nearer of solid and trigger wins. The halfHeight
    // of 0 marks it as a sphere.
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
    // `height` includes both caps, while the library wants only the part between them: 1.8 with a
    // radius of 0.3 leaves 1.2. A height below the diameter ends up as a sphere.
    const float straight = std::max(height - 2 * radius, 0.0f);
    const btCapsuleShape capsule(radius, straight);
    SweepTest test(center, path, mask, radius, straight / 2, ignored);
    test.passed = passed ? passed->_solid : nullptr;
    ShortSweep sweep(capsule, test);
    // One box around the whole way from start to end. On a long slanting cast it takes in much
    // that is nowhere near the path.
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
            // Meeting the sphere's box is not enough, so each part is measured by itself. One
            // solid can add several colliders.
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
            // Makes the result independent of the order in which the tree is walked. With room for
            // two and ids 3 and 7 stored, id 5 gets place 1 and 7 drops out.
            while (place > 0 && touching[std::size_t(place - 1)]->life().id() > collider->life().id())
                --place;
            // Also ends it for an empty span, where the place and the size are both 0.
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
        // Negative once something overlaps. Starting at 0 leaves out contacts that merely touch or
        // still have a gap.
        float depth = 0;

        bool needsCollision(btBroadphaseProxy* proxy) const override
        {
            const Solid& solid = SolidOf(proxy);
            // Scenery has neither a body nor a character. A query looks either at that or at the
            // rest, and dynamic solids are left out of both.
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
            // The library may pass the probe as either object, and its normal points from b to a.
            // Turned where needed, it leads the probe out: a distance of -0.05 with the normal (0,
            // 1, 0) and the probe first gives (0, 0.05, 0).
            const bool isFirst = a->getCollisionObject() == self;
            const Solid& solid = SolidOf((isFirst ? b : a)->getCollisionObject());
            deepest = {(isFirst ? normal : -normal) * -depth, &solid.colliderAt(isFirst ? indexOfB : indexOfA)};
            return 0;
        }
    } test;
    btCapsuleShape capsule(radius, std::max(height - 2 * radius, 0.0f));
    // Lives only for this call and is not added to the world. `self` must point to it before the
    // test, as the callback tells the two sides apart by it.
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
