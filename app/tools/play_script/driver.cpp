#include "app/tools/play_script/driver.h"

#include "core/helpers/geometry_utils.h"
#include "platform/cars/raycastcar.h"
#include "platform/people/npc.h"
#include "platform/ways/navmesh.h"
#include "vehicles/ai/driver_settings.h"
#include "world/paths/path_handler.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace game
{

namespace
{

/// From the middle of the road to the middle of a lane (m).
constexpr float HalfRoad = 1.7f;
/// From his own lane to the other one.
constexpr float Lanes[] = {0, -HalfRoad, -2 * HalfRoad, -3 * HalfRoad, HalfRoad};
/// How far he looks for others (m).
constexpr float Sight = 80;
// From the middle of a car (m).
constexpr float CarLength = 2.3f;
constexpr float CarWidth = 0.95f;
/// How far he looks for bends (m), and over which part of the way their radius is measured.
constexpr std::size_t BendSight = 70;
constexpr std::size_t BendLength = 5;
// Metres a second squared: towards the side in bends, and before them.
constexpr float Cornering = 6.5f;
constexpr float Braking = 6.5f;
/// Farther from his lane he may be on a pavement (m), and drives no faster than this (m/s).
constexpr float NearLane = 7;
constexpr float AmongPeople = 6;
/// On a straight street, beyond which no car gets there (m/s).
constexpr float TopSpeed = 30;
/// While the way lies behind him (m/s).
constexpr float TurningSpeed = 5;

} // namespace

Driver::Driver(Script& script, float haste)
    : _script(script), _haste(haste), _stoodSince(script.game.clock().exactUnscaledTime()), _onWheels(_stoodSince)
{
}

Driver::~Driver()
{
    Hold(_pedal, "");
    Hold(_turn, "");
}

// ---- The way

void Driver::PlanWay(Vector3 goal)
{
    // Ends that are farther from every way are not reached by car.
    constexpr float Aside = 10;
    std::vector<Vector3> way;
    _script.game.world().Find<PathHandler>()->CreateDriverPath(car().position(), car().forward(), goal, way, Aside);
    if (way.empty())
        way.push_back(car().position());
    _way = GeometryUtils::MakeSegments(way, 1);
    _next = 0;
    _isRoad = true;
}

void Driver::PlanStraightWay(Vector3 goal, std::span<const Vector3> avoided)
{
    _way = GeometryUtils::MakeSegments(std::vector{car().position(), goal}, 1);
    for (const Vector3 place : avoided)
        LeadRound(place, 5);
    _next = 0;
    _isRoad = false;
}

void Driver::LeadRound(Vector3 place, float berth)
{
    for (Vector3& point : _way)
    {
        const Vector3 apart = Flat(point - place) - car().right() * 0.1f;
        if (Length(apart) < berth)
            point += Normalized(apart) * (berth - Length(apart));
    }
}

float Driver::Left() const { return float(_way.size() - 1 - _next) + Length(Flat(_way[_next] - car().position())); }

bool Driver::IsLost() const
{
    constexpr float Lost = 30;
    return Length(Flat(_way[_next] - car().position())) > Lost;
}

Vector3 Driver::At(std::size_t point, float aside) const
{
    const std::size_t last = _way.size() - 1;
    point = std::min(point, last);
    const Vector3 along = Flat(_way[std::min(point + 2, last)] - _way[point < 2 ? 0 : point - 2]);
    return _way[point] + AngleAxis(90, Vector3::Up) * Normalized(along) * aside;
}

void Driver::Advance()
{
    const Vector3 from = car().position();
    const auto missing = [&](std::size_t point) { return Length(Flat(_way[point] - from)); };
    std::size_t nearest = _next;
    for (std::size_t i = _next; i < std::min(_next + 30, _way.size()); ++i)
    {
        if (missing(i) < missing(nearest))
            nearest = i;
    }
    _next = nearest;
}

// ---- Others

void Driver::LookForOthers()
{
    _others.clear();
    const int mask = _script.game.assets().Get<DriverSettings>("TrafficDriver").giveWayMask();
    std::array<Collider*, 128> forms;
    const int count = _script.game.physics().OverlapSphere(car().position(), Sight, mask, forms);
    for (const Collider* const form : std::span(forms).first(std::size_t(count)))
    {
        const Body* const body = form->body();
        const Object& other = body ? body->object() : form->object();
        const Vector3 place = other.position();
        // Across country he may be after somebody, who is not in his way.
        const bool isGoal = !_isRoad && Length(Flat(place - _way.back())) < 2;
        if (&other == &car() || isGoal || car().ToLocalPoint(place).z < 0)
            continue;
        const std::size_t last = std::min(_next + std::size_t(Sight), _way.size() - 1);
        std::size_t nearest = _next;
        for (std::size_t i = _next; i <= last; ++i)
        {
            if (Length(Flat(_way[i] - place)) < Length(Flat(_way[nearest] - place)))
                nearest = i;
        }
        const Vector3 right = At(nearest, 1) - _way[nearest];
        const Vector3 along = AngleAxis(-90, Vector3::Up) * right;
        const Handle<Npc> person = other.Find<Npc>();
        const Vector3 velocity = body ? body->velocity() : person ? person->agent()->velocity() : Vector3::Zero;
        const float across = std::fabs(Dot(other.forward(), right));
        _others.push_back({.away = float(nearest - _next),
                           .aside = Dot(place - _way[nearest], right),
                           .speed = Dot(velocity, along),
                           .speedAside = Dot(velocity, right),
                           .length = body ? Lerp(CarLength, CarWidth, across) : 0.4f,
                           .width = body ? Lerp(CarWidth, CarLength, across) : 0.4f});
    }
}

float Driver::SafeSpeed(float aside, float speed) const
{
    constexpr float Margin = 0.4f;
    float safe = INFINITY;
    for (const Other& other : _others)
    {
        const float time = std::min(other.away / std::max(speed, 4.0f), 3.0f);
        const float width = other.width + CarWidth + Margin;
        if (std::fabs(other.aside + other.speedAside * time - aside) > width)
            continue;
        float room = std::max(other.away - other.length - CarLength - 1, 0.0f);
        // Who comes towards him takes his part of it.
        if (other.speed < -1)
            room *= speed / (speed - other.speed) / 2;
        const float along = std::max(other.speed, 0.0f);
        safe = std::min(safe, std::sqrt(along * along + 2 * Braking * room));
    }
    return safe;
}

void Driver::ChooseLane(float speed, float wish)
{
    constexpr double Pause = 0.1;
    if (_script.game.clock().exactUnscaledTime() < _nextLook)
        return;
    _nextLook = _script.game.clock().exactUnscaledTime() + Pause;
    LookForOthers();
    float best = -INFINITY;
    const float before = _aside;
    for (const float lane : Lanes)
    {
        // To the other side only for a gain.
        const float gain = std::min(SafeSpeed(lane, speed), wish) - std::fabs(lane) + (lane == before ? 1.0f : 0.0f);
        if (gain <= best || (!_isRoad && lane != 0))
            continue;
        best = gain;
        _aside = lane;
    }
    _safeSpeed = SafeSpeed(_aside, speed);
    // On the way over he still is behind who was in his way.
    const float present = Dot(car().position() - _way[_next], At(_next, 1) - _way[_next]);
    if (std::fabs(present - _aside) > 1)
        _safeSpeed = std::min(_safeSpeed, std::max(SafeSpeed(present, speed), 4.0f));
    if (std::fabs(present) > NearLane)
        _safeSpeed = std::min(_safeSpeed, AmongPeople);
}

// ---- Wheel and pedals

float Driver::Speed() const { return Dot(car().Find<Body>()->velocity(), car().forward()); }

float Driver::BendSpeed(bool stopsAtEnd) const
{
    float most = INFINITY;
    const auto slowDown = [&most](float speed, float away) {
        most = std::min(most, std::sqrt(speed * speed + 2 * Braking * std::max(away, 0.0f)));
    };
    for (std::size_t i = _next; i < std::min(_next + BendSight, _way.size()); ++i)
    {
        if (i < BendLength || i + BendLength >= _way.size())
            continue;
        const float turn = std::fabs(
            SignedAngle(Flat(_way[i] - _way[i - BendLength]), Flat(_way[i + BendLength] - _way[i]), Vector3::Up));
        if (turn > 3)
            slowDown(std::sqrt(Cornering * float(BendLength) / (turn * DegreesToRadians)), float(i - _next) - 3);
    }
    if (stopsAtEnd)
        slowDown(2, Left() - 2);
    return most;
}

float Driver::Steering(float speed) const
{
    const float ahead = Clamp(4 + speed * 0.45f, 5, 18);
    const Vector3 local = car().ToLocalPoint(At(_next + std::size_t(ahead), _aside));
    if (local.z < 0)
        return local.x > 0 ? 1 : -1;
    constexpr float Wheelbase = 2.7f;
    const float angle = std::atan(2 * Wheelbase * local.x / (local.x * local.x + local.z * local.z)) * RadiansToDegrees;
    const Handle<SteeringWheel> wheel = car().FindDown<SteeringWheel>();
    if (!wheel)
        return Clamp(angle / 20, -1, 1);
    const float slow = 1 - Clamp01(std::fabs(speed) * KilometresPerHour / wheel->fastSpeed);
    return Clamp(angle / Lerp(wheel->fastAngle, wheel->slowAngle, slow * slow), -1, 1);
}

bool Driver::BacksOut(float speed)
{
    constexpr double Backing = 1.6;
    /// After which whoever does not get back gives it up.
    constexpr double Start = 0.6;
    const double now = _script.game.clock().exactUnscaledTime();
    if (now < _backsUntil)
    {
        if (speed > -0.3f && now > _backsUntil - Backing + Start)
            _backsUntil = _stoodSince = now;
        return true;
    }
    if (std::fabs(speed) > 0.7f)
        _stoodSince = now;
    // Who turns round in a street does not wait for anything.
    if (now < _stoodSince + (_turnsTo != 0 ? 0.4 : 2))
        return false;
    _stoodSince = now + Backing;
    _backsUntil = now + Backing;
    // Whatever it is that he cannot see there.
    if (_turnsTo == 0)
        LeadRound(car().position() + car().forward() * (CarLength + 0.5f), 3);
    return true;
}

void Driver::TurnRound()
{
    const Vector3 goal = car().ToLocalPoint(At(_next + 6, 0));
    if (goal.z > std::fabs(goal.x) * (_turnsTo != 0 ? 1.5f : 0.8f))
        _turnsTo = 0;
    else if (_turnsTo == 0)
        _turnsTo = goal.x > 0 ? 1.0f : -1.0f;
}

void Driver::Frame(bool stopsAtEnd)
{
    Advance();
    TurnRound();
    const float speed = Speed();
    float most = std::min(BendSpeed(stopsAtEnd), TopSpeed) * _haste;
    float wheel = _turnsTo;
    if (_turnsTo != 0)
    {
        most = TurningSpeed;
    }
    else
    {
        ChooseLane(speed, most);
        most = std::min(most, _safeSpeed);
        wheel = Steering(speed);
    }
    const bool backs = BacksOut(speed);
    if (backs)
        wheel = -wheel;

    PutOnWheels();
    Hold(_pedal, backs || speed > most + 1 ? "S" : speed < most ? "W" : "");
    Hold(_turn, WheelKey(wheel));
    _script.Frame();
}

const char* Driver::WheelKey(float wish) const
{
    // A key turns the wheel all the way, and without one it runs back: he taps.
    const Handle<SteeringWheel> wheel = car().FindDown<SteeringWheel>();
    const float present = wheel ? wheel->input() : 0;
    const float step = wheel ? wheel->quickness * _script.game.clock().frameTime() : 0.2f;
    const auto missing = [&](float to) { return std::fabs(MoveTowards(present, to, step) - wish); };
    if (missing(0) <= std::min(missing(1), missing(-1)))
        return "";
    return missing(1) < missing(-1) ? "D" : "A";
}

void Driver::PutOnWheels()
{
    constexpr double Patience = 1.5;
    const double now = _script.game.clock().exactUnscaledTime();
    if (car().up().y > 0.4f)
        _onWheels = now;
    if (now < _onWheels + Patience)
        return;
    _onWheels = now;
    _script.Press("R", true);
    _script.Frame();
    _script.Press("R", false);
}

void Driver::Stop()
{
    // The game may stand still meanwhile.
    const double end = _script.game.clock().exactUnscaledTime() + 5;
    while (IsDriving() && Speed() > 0.5f && _script.game.clock().exactUnscaledTime() < end)
    {
        Hold(_turn, "");
        Hold(_pedal, "S");
        _script.Frame();
    }
    Hold(_pedal, "");
    _script.Frame();
}

void Driver::Hold(std::string& held, const std::string& key)
{
    if (key == held)
        return;
    _script.Press(held, false);
    _script.Press(held = key, true);
}

} // namespace game
