#include "vehicles/stunts/stunt_detect.h"

#include "platform/game.h"
#include "vehicles/cars/time_master.h"

namespace game
{

namespace
{

/// Who lands on a corner for so many seconds still flies; longer, he lies on his roof or side.
constexpr float LongestTouch = 0.25f;

} // namespace

void StuntDetect::WhenCreated()
{
    _vehicle = object().Find<RaycastVehicle>();
    _engine = object().FindDown<Motor>(Inactive::Included);
    _drift = std::make_unique<DriftStrategy>(*_vehicle, *settings);
    _jump = std::make_unique<JumpStrategy>(*_vehicle, *settings);
    _flip = std::make_unique<FlipStrategy>(*_vehicle, *settings);
    if (detectDrift)
        _combo.Add(*_drift);
    if (detectJump)
        _combo.Add(*_jump);
    if (detectFlips)
        _combo.Add(*_flip);
    // Before the combo listens: it clears what the rewards are counted from.
    _jump->GetStateController().OnComplete.Add(this, &StuntDetect::OnJumpComplete);
    _flip->GetStateController().OnComplete.Add(this, &StuntDetect::OnFlipComplete);
    _combo.AddListeners();
}

void StuntDetect::Restart()
{
    _combo.GetStateController().Cancel();
    _jump->Begin();
    _lyingTime = 0;
    _hasStood = false;
    _isFirstStep = true;
}

void StuntDetect::EachStep()
{
    _hasStood = _hasStood || (!std::exchange(_isFirstStep, false) && _vehicle->groundedWheels() > 0);
    if (!_hasStood)
        return;
    const Clock& clock = game().clock();
    const bool touches = std::exchange(_isTouching, false);
    if (_vehicle->groundedWheels() > 0)
        _lyingTime = 0;
    else if (touches)
        _lyingTime += clock.frameTime();
    if (_vehicle->crashed() || _lyingTime > LongestTouch)
        return Restart();
    _combo.Update(clock.frameTime());
    const float weight = clock.timeScale() * TimeMaster::InverseFixedTimeFactor(clock);
    if (_jump->GetStateController().State() == StuntState::Started)
        AddBoost(settings->jumpBoostAdd * weight * 0.01f);
    if (_drift->GetStateController().State() == StuntState::Started)
        AddBoost(std::fabs(_vehicle->localVelocity().x) * settings->driftBoostAdd * weight * 0.0002f);
}

void StuntDetect::OnJumpComplete()
{
    const Clock& clock = game().clock();
    AddBoost(_jump->GetLength() * settings->jumpBoostAdd * clock.timeScale() * 0.01f *
             TimeMaster::InverseFixedTimeFactor(clock));
}

void StuntDetect::OnFlipComplete() { AddBoost(_flip->GetBoost()); }

void StuntDetect::AddBoost(float boost) { _engine->boost = std::min(_engine->boost + boost, _engine->maxBoost); }

REFLECT(StuntDetect, Component) { FIELDS(StuntDetect, settings, detectDrift, detectJump, detectFlips) }

} // namespace game
