/*
 * Holds one body at a time on a spring joint tied to this object's own body, and lets it go with
 * or without a push. Grab changes the drag and adds the joint, and DetachBody undoes both. Each
 * release goes through Throw, whether the player throws, the selfie state begins, the body strays
 * or the component is disabled. The player handler owns the item from the grab until its release,
 * or until after the push.
 */
#include "player/interaction/grabber.h"

#include "flow/player_handler.h"
#include "platform/people/ragdoll.h"

namespace game
{

namespace
{

// Metres within which everything is held.
constexpr float HardMinDistance = 1.5f;
constexpr float HardMaxDistance = 3;

} // namespace

void Grabber::Init(PlayerHandler& playerHandler, PlayerMachine& playerMachine)
{
    _playerHandler = &playerHandler;
    _playerMachine = &playerMachine;
    _anchor = object().Find<Body>();
}

void Grabber::AddListeners()
{
    _listeners.Add(_playerMachine->walkingSelfieState().OnEnterStateEvent, this, &Grabber::AutoUnGrab);
}

bool Grabber::Allow(const Body& body) const
{
    const Handle<Ragdoll> ragdoll = body.object().FindUp<Ragdoll>();
    return !(ragdoll && ragdoll->state() == RagdollState::Alive) && !body.kinematic();
}

void Grabber::Grab(Body& body, Vector3 point)
{
    if (_isGrabbed)
        return;
    _isGrabbed = true;
    _body = body;
    const float weight = Clamp01(body.mass() / _maxMass);
    // The limits grow with the mass. At 15 kilograms they are 2 and 2.8, so a body touched 4
    // metres away is held at 2.8. At 7.5 they would be 1 and 1.4, and both are raised to 1.5.
    const float distance =
        Clamp(Distance(object().position(), point), Clamp(_minDistance * weight, HardMinDistance, HardMaxDistance),
              Clamp(_maxDistance * weight, HardMinDistance, HardMaxDistance));
    _anchor->SetMass(2 * body.mass());
    // Saved before the change, for DetachBody to put back.
    _originalDrag = body.drag();
    _originalAngularDrag = body.angularDrag();
    body.SetDrag(_drag);
    body.SetAngularDrag(_angularDrag);

    // One of its own: what hangs on the body by another joint stays there.
    SpringJoint& joint = body.object().Add<SpringJoint>();
    joint.connectedBody = _anchor;
    // The point lies ahead on the anchor's own axis, so the body swings along when the anchor
    // turns.
    joint.connectedAnchor = {0, 0, distance};
    joint.minDistance = 0;
    joint.maxDistance = _springMaxDistance;
    joint.spring = _springForce;
    joint.damper = _damperForce;
    joint.massScale = _springMassScale;
    _joint = joint;
    _playerHandler->OwnItem(body.object());
}

void Grabber::EachFrame()
{
    // Holds also for a body that was destroyed in the hand: its handle is empty, and the grab must
    // end all the same.
    if (_isGrabbed && !(_body && Distance(_body->object().position(), object().position()) < _lostDistance))
        AutoUnGrab();
}

void Grabber::DetachBody()
{
    _isGrabbed = false;
    if (_joint)
        game().world().Destroy(*_joint);
    if (_body)
    {
        _body->SetDrag(_originalDrag);
        _body->SetAngularDrag(_originalAngularDrag);
    }
}

void Grabber::Throw(float forcePercent)
{
    if (!_isGrabbed)
        return;
    DetachBody();
    // Emptied before the push, which has its own handle, so that a new grab can begin while the
    // routine still waits.
    const Handle<Body> body = std::exchange(_body, {});
    if (!body)
        return;
    // An inactive component starts no routine: ownership ends at once, and no force is applied.
    if (activeAndEnabled())
        StartRoutine(Push(body, forcePercent));
    else
        _playerHandler->UnOwnItem(body->object());
}

Routine Grabber::Push(Handle<Body> body, float forcePercent)
{
    co_await PhysicsStep();
    // The body may have been destroyed during the wait.
    if (!body)
        co_return;
    // At full force a body of 10 kilograms gets 6000. Letting go comes this way too, with a force
    // of 0: then only the ownership ends, and no effect is raised.
    body->AddForce(object().forward() * (body->mass() * _totalThrowForce * forcePercent));
    _playerHandler->UnOwnItem(body->object());
    if (forcePercent > 0 && _onEffectEvent)
        _onEffectEvent->Raise({_throwEffectName, body->object().position(), Quaternion(0, 0, 0, 0)});
}

REFLECT(Grabber, Component)
{
    type.Field("throwEffectName", &Grabber::_throwEffectName);
    type.Field("onEffectEvent", &Grabber::_onEffectEvent);
    type.Field("minDistance", &Grabber::_minDistance);
    type.Field("maxDistance", &Grabber::_maxDistance);
    type.Field("lostDistance", &Grabber::_lostDistance);
    type.Field("totalThrowForce", &Grabber::_totalThrowForce);
    type.Field("maxMass", &Grabber::_maxMass);
    type.Field("springForce", &Grabber::_springForce);
    type.Field("damperForce", &Grabber::_damperForce);
    type.Field("springMaxDistance", &Grabber::_springMaxDistance);
    type.Field("springMassScale", &Grabber::_springMassScale);
    type.Field("drag", &Grabber::_drag);
    type.Field("angularDrag", &Grabber::_angularDrag);
}

} // namespace game
