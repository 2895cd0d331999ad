/*
 * Turns the vehicle's motion, step by step, into scored drifts, jumps and flips. Each tracker adds
 * up its numbers in Update, starts its state once they are worth a score and completes it when the
 * stunt ends. The numbers outlive completion, because a combo still has to sum them; Cancel and
 * Reset clear them through events. The combo completes when none of its parts is running and then
 * resets them, so a listener must call GetData while OnComplete is being raised.
 */
#include "vehicles/stunts/stunt_strategies.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "platform/game.h"
#include "vehicles/cars/time_master.h"

#include <algorithm>

namespace game
{

namespace
{

void Append(Phrase& titles, const Phrase& title)
{
    titles = titles == Phrase() ? title : titles + TitleSeparator + title;
}

/// How much a step counts, at the speed of the game's time.
float WeightOf(const Clock& clock) { return clock.timeScale() * TimeMaster::InverseFixedTimeFactor(clock); }

} // namespace

Phrase Stunt::GetTitle(Game& game) const { return Ln::Get(game, title); }

// ---- Drift --------------------------------------------------------------------------------------------------

DriftStrategy::DriftStrategy(RaycastVehicle& vehicle, const StuntSettings& settings)
    : _vehicle(vehicle), _settings(settings)
{
    // OnComplete gets no listener here: the score has to last until a combo has read it.
    _state.OnCanceled.Add(this, &DriftStrategy::Clear);
    _state.OnReset.Add(this, &DriftStrategy::Clear);
}

void DriftStrategy::Update(float)
{
    const float speed = std::fabs(_vehicle.localVelocity().x);
    const float weight = WeightOf(_vehicle.game().clock());
    // Leaving the ground ends a drift at once; a slow step only runs the timer down. With a delay
    // of 50 and a weight of 1, fifty slow steps in a row end it, and one fast step refills the
    // timer.
    if (_vehicle.groundedWheels() == 0)
        _connectTimer = 0;
    else if (speed > MinSpeed)
        _connectTimer = _settings.driftConnectDelay;
    else
        _connectTimer = std::max(_connectTimer - weight, 0.0f);

    if (_connectTimer <= 0)
    {
        // Listeners run inside Complete, and a combo that ends there has already reset this state
        // when the call returns. If it is still Complete, the score is kept for a combo in which
        // another stunt runs on.
        _state.Complete();
        if (_state.State() != StuntState::Complete)
            _score = 0;
        return;
    }
    // Slow steps within the pause count too. At weight 1, rate 0.3 and speed 10 a step adds 3.
    _score += weight * _settings.driftScoreRate * speed;
    if (_score > 0)
        _state.Start();
}

StuntData DriftStrategy::GetData() const { return {Strings::GetDriftStuntTitle(_vehicle.game()), _score, 1}; }

// ---- Jump ---------------------------------------------------------------------------------------------------

JumpStrategy::JumpStrategy(RaycastVehicle& vehicle, const StuntSettings& settings)
    : _vehicle(vehicle), _settings(settings), _lastGroundedPosition(vehicle.object().position())
{
    _state.OnCanceled.Add(this, &JumpStrategy::Clear);
    _state.OnReset.Add(this, &JumpStrategy::Clear);
}

void JumpStrategy::Update(float deltaTime)
{
    const Vector3 position = _vehicle.object().position();
    if (_vehicle.groundedWheels() > 0)
    {
        _lastGroundedPosition = position;
        _state.Complete();
        if (_state.State() != StuntState::Complete)
            Clear();
        return;
    }
    // Straight from the last place on the ground, height included, not along the path flown.
    _distance = Distance(position, _lastGroundedPosition);
    _time += deltaTime;
    // 30 metres and 2 seconds make a length of 32, and at the default rate 640 points.
    if (GetLength() * _settings.jumpScoreRate > 0)
        _state.Start();
}

StuntData JumpStrategy::GetData() const
{
    return {Strings::GetJumpStuntTitle(_vehicle.game()), GetLength() * _settings.jumpScoreRate, 1};
}

// ---- Flips --------------------------------------------------------------------------------------------------

FlipStrategy::FlipStrategy(RaycastVehicle& vehicle, const StuntSettings& settings)
    : _vehicle(vehicle), _settings(settings)
{
    _turns.reserve(settings.stunts.size());
    _state.OnCanceled.Add(this, &FlipStrategy::Clear);
    _state.OnReset.Add(this, &FlipStrategy::Clear);
}

void FlipStrategy::Update(float deltaTime)
{
    if (_vehicle.groundedWheels() > 0)
    {
        _state.Complete();
        if (_state.State() != StuntState::Complete)
            Clear();
        return;
    }
    const Vector3 spin = _vehicle.localAngularVelocity();
    const Vector3 axis = Normalized(spin);
    for (const Stunt& stunt : _settings.stunts)
    {
        // With both axes of length 1, a precision of 0.8 allows about 37 degrees between them. A
        // turn the other way gives a negative product and is skipped, without taking degrees back.
        if (Dot(axis, stunt.rotationAxis) < stunt.precision)
            continue;
        auto turn = std::ranges::find(_turns, &stunt, &Turn::stunt);
        if (turn == _turns.end())
            turn = _turns.insert(_turns.end(), {&stunt});
        // The whole spin counts, not just its part along the axis: half a turn a second for half a
        // second adds 90 degrees.
        turn->degrees += Length(spin) * deltaTime * RadiansToDegrees;
    }
    if (std::ranges::any_of(_turns, [](const Turn& turn) { return turn.count() >= 1; }))
        _state.Start();
}

StuntData FlipStrategy::GetData() const
{
    StuntData data;
    for (const Turn& turn : _turns)
    {
        const float count = turn.count();
        // Unfinished turns add 0 because their count is 0. With the defaults, 400 degrees count
        // twice and give 1 * 2 * 400 * 2 = 1600.
        data.Score += turn.stunt->multiplier * count * turn.degrees * turn.stunt->scoreRate;
        if (count < 1)
            continue;
        ++data.Count;
        Phrase title = turn.stunt->GetTitle(_vehicle.game());
        if (count >= 2)
            title = title + " x " + std::to_string(int(count));
        Append(data.Title, title);
    }
    data.Count = std::max(data.Count, 1);
    return data;
}

float FlipStrategy::GetBoost() const
{
    // Unlike the score, the boost includes turns below their threshold: 90 degrees at the defaults
    // give 4.5.
    float boost = 0;
    for (const Turn& turn : _turns)
        boost += turn.degrees * turn.stunt->boostAdd * turn.stunt->multiplier * 0.01f;
    return boost;
}

// ---- Together -----------------------------------------------------------------------------------------------

void StuntCombo::AddListeners()
{
    _listeners.Add(_state.OnStarted, this, &StuntCombo::OnStarted);
    _listeners.Add(_state.OnCanceled, this, &StuntCombo::OnCanceled);
    _listeners.Add(_state.OnReset, this, &StuntCombo::OnReset);
    for (IStuntStrategy* const strategy : _strategies)
    {
        StateController& state = strategy->GetStateController();
        _listeners.Add(state.OnStarted, this, &StuntCombo::OnStrategyStarted);
        _listeners.Add(state.OnComplete, this, &StuntCombo::OnStrategyComplete);
    }
}

void StuntCombo::Update(float deltaTime)
{
    // Order matters: a stunt joins a running combo only if it starts before the last running part
    // completes.
    for (IStuntStrategy* const strategy : _strategies)
        strategy->Update(deltaTime);
}

StuntData StuntCombo::GetData() const
{
    StuntData sum;
    for (IStuntStrategy* const strategy : _strategies)
    {
        const StuntState state = strategy->GetStateController().State();
        if (state != StuntState::Started && state != StuntState::Complete)
            continue;
        const StuntData data = strategy->GetData();
        sum.Score += data.Score;
        sum.Count += data.Count;
        Append(sum.Title, data.Title);
    }
    return sum;
}

// Resets parts that a canceled combo left behind, so that they stay out of the new sum. The
// strategy that caused the start is already Started and is left alone.
void StuntCombo::OnStarted()
{
    for (IStuntStrategy* const strategy : _strategies)
    {
        const StuntState state = strategy->GetStateController().State();
        if (state == StuntState::Complete || state == StuntState::Canceled)
            strategy->GetStateController().Reset();
    }
}

void StuntCombo::OnStrategyComplete()
{
    const auto runs = [](IStuntStrategy* strategy) {
        return strategy->GetStateController().State() == StuntState::Started;
    };
    if (std::ranges::any_of(_strategies, runs))
        return;
    // Listeners read the sum here, before the parts are cleared. The combo itself stays Complete,
    // from which it can start again.
    _state.Complete();
    OnReset();
}

void StuntCombo::OnCanceled()
{
    for (IStuntStrategy* const strategy : _strategies)
        strategy->GetStateController().Cancel();
}

void StuntCombo::OnReset()
{
    for (IStuntStrategy* const strategy : _strategies)
        strategy->GetStateController().Reset();
}

REFLECT_FIELDS(Stunt, title, name, rotationAxis, precision, scoreRate, multiplier, angleThreshold, boostAdd)
REFLECT(StuntSettings, Asset)
{
    FIELDS(StuntSettings, driftScoreRate, driftConnectDelay, driftBoostAdd, jumpScoreRate, jumpBoostAdd, stunts)
}

} // namespace game
