/*
 * Lets money fly to a passing player and picks it up on arrival. The detector calls TryPick once
 * an approach; the routine waits, moves the body in physics steps and ends in Reset, whose event
 * clears the detector's _detected, so that a player who is still near sets off another try.
 */
#include "player/detectors/money_auto_pick.h"

#include "flow/player_handler.h"
#include "platform/game.h"

namespace game
{

void MoneyAutoPick::WhenEnabled()
{
    _pickingStart = game().clock().time();
    _pickingDelay = game().random().Float(PickingDelayMin, PickingDelayMax);
}

void MoneyAutoPick::Reset()
{
    _isTrying = false;
    OnResetEvent.Raise();
}

void MoneyAutoPick::TryPick(const PlayerHandler& playerHandler)
{
    if (!_isTrying)
        StartRoutine(Picking(playerHandler));
}

Routine MoneyAutoPick::Picking(const PlayerHandler& playerHandler)
{
    _isTrying = true;
    const Clock& clock = game().clock();
    // Both waits must be over. Enabled at 10 s with a delay of 2 and met at 11 with a wait of 0.4,
    // it sets off at max(11.4, 12) = 12.
    const float start = std::max(clock.time() + game().random().Float(PickStartingDelayMin, PickStartingDelayMax),
                                 _pickingStart + _pickingDelay);
    const Handle<Object> player = playerHandler.GetMovingTransform();
    const Handle<Body> body = pickup->object().Find<Body>();
    while (_isTrying)
    {
        co_await PhysicsStep();
        // Asked after every step, since the player may take the wheel or either object may go
        // during the wait.
        if (!player || !body || playerHandler.IsDriver())
            break;
        if (clock.time() < start)
            continue;
        const Vector3 target = player->position() + player->forward() * ForwardOffset + Vector3{0, HeightOffset, 0};
        const Vector3 way = target - body->object().position();
        if (Length(way) <= PickupDistance)
        {
            pickup->Interact();
            break;
        }
        // With a step of 0.02 s this is 0.2 m, less than PickupDistance, so it cannot leap over
        // the target.
        body->MoveTo(body->object().position() + Normalized(way) * (MovingSpeed * clock.stepLength()));
    }
    Reset();
}

MoneyAutoPickDetector::MoneyAutoPickDetector(MoneyAutoPick& view, const PlayerHandler& playerHandler)
    : _pickerView(view), _playerHandler(playerHandler),
      _reset(view.OnResetEvent.Subscribe([this] { _detected = false; }))
{
}

bool MoneyAutoPickDetector::IsActive() const
{
    return _pickerView && !_playerHandler.IsDriver() && _pickerView->object().active();
}

void MoneyAutoPickDetector::PlayerDetected()
{
    if (_detected)
        return;
    _detected = true;
    _pickerView->TryPick(_playerHandler);
}

REFLECT(MoneyAutoPick, DetectorView) { FIELDS(MoneyAutoPick, pickup) }

} // namespace game
