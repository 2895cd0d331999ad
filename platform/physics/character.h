#pragma once

#include "platform/physics/physics.h"

namespace platform
{

/// A capsule, centred on its object, that walks: it slides along what it meets, climbs steps, refuses steep slopes and
/// always keeps its skin's width free between itself and every surface. It pushes no body. What the game moves into it
/// pushes it away, but never into scenery: then aside.
class CharacterController : public Collider
{
    REFLECTED(CharacterController)
public:
    float height() const { return _height; }
    /// The centre stays.
    void SetHeight(float height);
    float radius() const { return _radius; }
    float skinWidth() const { return _skinWidth; }
    float slopeLimit() const { return _slopeLimit; }
    float stepHeight() const { return _stepHeight; }
    /// Displacement of the last move over its frame's time.
    Vector3 velocity() const { return _velocity; }

    /// Leaves any overlap first. Called from frame hooks.
    void Move(Vector3 displacement);
    /// Goes along with what it stands on, which may have moved into it already.
    void Carry(Vector3 displacement);

    ColliderShape shape() const override { return {ColliderShape::Kind::Capsule, {}, {}, _radius, _height}; }

protected:
    bool isCharacter() const override { return true; }
    Vector3 ownVelocity() const override { return _velocity; }

private:
    /// Where the capsule, skin included, comes to when it slides along what it meets.
    Vector3 Slide(Vector3 from, Vector3 displacement, bool& blocked) const;
    bool TryStep(Vector3 from, Vector3 sideways, Vector3& to) const;
    /// Where it no longer overlaps anything.
    Vector3 Leave(Vector3 position, bool& pressed) const;
    /// The shortest free way out from between a thing and the scenery; zero without one.
    Vector3 Aside(Vector3 position, const Collider& thing) const;
    Overlap DeepestOverlap(Vector3 position, Overlap::With with) const;
    RayHit Cast(Vector3 from, Vector3 displacement, const Collider* passed = nullptr) const;
    bool IsSteep(Vector3 normal) const;
    int mask() const;

    float _height = 2;
    float _radius = 0.5f;
    float _skinWidth = 0.03f;
    /// Degrees.
    float _slopeLimit = 45;
    float _stepHeight = 0.3f;
    Vector3 _velocity;
    /// Since the last move.
    Vector3 _carried;
    /// Where the last move ended; elsewhere the capsule may stand in scenery.
    Vector3 _freePosition{INFINITY, 0, 0};
    float _freeHeight = 0;
};

} // namespace platform
