/*
 * Flees from the police on foot or at the wheel until the hunt ends or the time is up. Each pass
 * of Flee calls Run or Drive, depending on whether the player sits in a vehicle. Both share the
 * deadline _nextPlan; once it has passed they look for the police again and rate places all around
 * by the lead that Lead computes. Run follows the corners in _way itself, while Drive gives its
 * goal to the Driver and lets it steer.
 */
#include "app/tools/play_script/fugitive.h"

#include "flow/machines/game_machine.h"
#include "world/paths/path_handler.h"
#include "world/wanted/wanted_handler.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace game
{
namespace
{

constexpr int Directions = 16;
/// How far away the places lie that he thinks of (m).
constexpr float NearPlaces[] = {25, 50};
// PlanDrive also takes half of the first as the least distance of a goal.
constexpr float FarPlaces[] = {150, 250};
/// What the small map shows him (m).
constexpr float Sight = 120;
/// Seconds after which he thinks again.
constexpr double RunningPlan = 3;
constexpr double DrivingPlan = 12;

} // namespace

Fugitive::Fugitive(Script& script) : _script(script), _driver(script), _start(script.player().GetPosition()) {}

void Fugitive::Flee(double seconds)
{
    const WantedState& hunt = _script.root().machine().wantedState();
    const double start = _script.game.clock().exactUnscaledTime();
    int hidden = 0;
    bool wasHidden = false;
    while (hunt.isActive() && _script.game.clock().exactUnscaledTime() < start + seconds)
    {
        // A plan made on foot is no use at the wheel, nor the other way round, so getting in or
        // out makes the next call plan at once.
        if (_isDriving != _driver.IsDriving())
            _nextPlan = 0;
        _isDriving = _driver.IsDriving();
        _isDriving ? Drive() : Run();
        // Counts how often he got out of sight, not the frames: no, yes, yes, no, yes gives 2.
        hidden += hunt.isVanishActive() && !wasHidden;
        wasHidden = hunt.isVanishActive();
    }
    // Run leaves this key down from frame to frame.
    _script.Press("W", false);
    if (_driver.IsDriving())
        _driver.Stop();
    std::printf("  %s after %.0f s, %.0f m away, out of sight %d times\n", _script.Fate(),
                _script.game.clock().exactUnscaledTime() - start,
                double(Distance(_start, _script.player().GetPosition())), hidden);
}

void Fugitive::LookForPolice()
{
    _police.clear();
    const Vector3 at = _script.player().GetPosition();
    const auto add = [&](const auto& list) {
        for (const auto& role : list)
        {
            if (role->IsActive() && Distance(role->GetPosition(), at) < Sight)
                _police.push_back(role->GetPosition());
        }
    };
    add(_script.root().wantedHandler().pedestrians());
    add(_script.root().wantedHandler().riders());
    // With nobody near he flees from where he started. With an empty list Lead would be infinite
    // for each way, and the first direction would win whatever it was.
    if (_police.empty())
        _police.push_back(_start);
}

// At each sampled point this is an officer's straight distance to it, less the metres run until
// there; the smallest counts. An officer 30 m from a point that is reached after 20 m leaves a
// lead of 10. Below zero, he is there first.
float Fugitive::Lead(Vector3 from, const std::vector<Vector3>& way) const
{
    constexpr int Steps = 5;
    float lead = INFINITY;
    float gone = 0;
    for (const Vector3 corner : way)
    {
        const float length = Distance(from, corner);
        for (int i = 1; i <= Steps; ++i)
        {
            // A stretch of 10 m is tested every 2 m, its end included, so that an officer near the
            // middle isn't missed.
            const float share = float(i) / Steps;
            for (const Vector3 officer : _police)
                lead = std::min(lead, Distance(officer, Lerp(from, corner, share)) - gone - length * share);
        }
        gone += length;
        from = corner;
    }
    return lead;
}

// ---- On foot

void Fugitive::PlanRun()
{
    const PathHandler& paths = *_script.game.world().Find<PathHandler>();
    const Vector3 at = _script.player().GetFeetPosition();
    float best = -INFINITY;
    std::vector<Vector3> way;
    for (int i = 0; i < Directions; ++i)
    {
        const Vector3 direction = AngleAxis(360.0f * float(i) / Directions, Vector3::Up) * Vector3::Forward;
        for (const float distance : NearPlaces)
        {
            constexpr float Error = 5;
            Vector3 place;
            // The search writes into a way of its own, and only a better one is copied to _way.
            // When no place can be reached, the former way stays.
            if (!paths.GetNearestPedestrianPosition(at + direction * distance, place, Error) ||
                !paths.IsReachableByPedestrian(at, place, way, Error) || way.empty())
                continue;
            // Distance counts little beside the lead: a way that ends 50 m off gets 10 points for
            // it, one that ends 25 m off gets 5.
            const float value = Lead(at, way) + Distance(at, way.back()) * 0.2f;
            if (value <= best)
                continue;
            best = value;
            _way = way;
        }
    }
}

void Fugitive::Run()
{
    const double now = _script.game.clock().exactUnscaledTime();
    // Without a way he plans at once instead of waiting out the 3 s.
    if (_way.empty() || now > _nextPlan)
    {
        _nextPlan = now + RunningPlan;
        LookForPolice();
        PlanRun();
    }
    _script.Press("W", true);
    _script.TurnAlong(_way);
    _script.Frame();
}

// ---- At the wheel

void Fugitive::PlanDrive()
{
    const PathHandler& paths = *_script.game.world().Find<PathHandler>();
    const Object& car = *_script.player().GetMovingTransform();
    const Vector3 at = car.position();
    float best = -INFINITY;
    // Stays the goal when no road node passes the tests below.
    Vector3 goal = at;
    for (int i = 0; i < Directions; ++i)
    {
        const Vector3 direction = AngleAxis(360.0f * float(i) / Directions, Vector3::Up) * Vector3::Forward;
        for (const float distance : FarPlaces)
        {
            const std::optional<Vector3> node = paths.GetNearestRoadNode(at + direction * distance);
            // The nearest node may lie far from the place asked for and close to the car; under 75
            // m it is no flight.
            if (!node || Distance(*node, at) < FarPlaces[0] / 2)
                continue;
            // Turning round costs him his lead.
            const float value = Lead(at, {*node}) + Dot(Normalized(*node - at), car.forward()) * 40;
            // The direction gives 40 points straight ahead and -40 straight behind, so a place
            // behind needs over 80 m more lead to win.
            if (value <= best)
                continue;
            best = value;
            goal = *node;
        }
    }
    _driver.PlanWay(goal);
}

void Fugitive::Drive()
{
    constexpr float Reach = 30;
    const double now = _script.game.clock().exactUnscaledTime();
    // A new goal is chosen 30 m before the old one is reached, so that he needn't slow down there.
    if (now > _nextPlan || _driver.Left() < Reach || _driver.IsLost())
    {
        _nextPlan = now + DrivingPlan;
        LookForPolice();
        PlanDrive();
        // Flee notices the change on its next pass and lets him run.
        if (!_driver.IsDriving())
            return;
    }
    _driver.Frame(false);
}

} // namespace game
