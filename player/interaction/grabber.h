#pragma once

#include "flow/damage/effect_name.h"
#include "platform/physics/physics.h"

namespace game
{

class PlayerHandler;
class PlayerMachine;

/// Holds a loose thing on a spring before the player's eyes, and throws it.
class Grabber : public Component
{
    REFLECTED(Grabber)
public:
    void Init(PlayerHandler& playerHandler, PlayerMachine& playerMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// Nothing fixed, and nobody alive.
    bool Allow(const Body& body) const;
    void Grab(Body& body, Vector3 point);
    bool IsGrabbed() const { return _isGrabbed; }
    bool HasGrabbed(const Object& object) const { return _isGrabbed && _body && &_body->object() == &object; }
    /// With a share of the full force; 0 lets go.
    void Throw(float forcePercent = 1);
    void AutoUnGrab() { Throw(0); }

    void EachFrame() override;
    void WhenDisabled() override { AutoUnGrab(); }

private:
    void DetachBody();
    Routine Push(Handle<Body> body, float forcePercent);

    EffectName _throwEffectName = EffectName::None;
    EffectEventEvent* _onEffectEvent = nullptr;
    // Metres, for the heaviest.
    float _minDistance = 2;
    float _maxDistance = 2.8f;
    /// What got stuck farther away than this is let go.
    float _lostDistance = 4.5f;
    /// Newtons for each kilogram, for one step.
    float _totalThrowForce = 600;
    /// Kilograms from which on a thing is held farthest away.
    float _maxMass = 15;
    float _springForce = 2000;
    float _damperForce = 500;
    float _springMaxDistance = 0.1f;
    float _springMassScale = 0.5f;
    float _drag = 2;
    float _angularDrag = 1;

    PlayerHandler* _playerHandler = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    Handle<Body> _anchor;
    Handle<Body> _body;
    Handle<SpringJoint> _joint;
    float _originalDrag = 0;
    float _originalAngularDrag = 0;
    bool _isGrabbed = false;
    Subscriptions _listeners;
};

} // namespace game
