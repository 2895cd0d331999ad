#include "world/streets/road_sense.h"

#include "platform/ways/navmesh.h"
#include "vehicles/ai/typical_car.h"
#include "world/paths/path_handler.h"
#include "world/units/spawn_manager.h"

#include <algorithm>

namespace game
{

namespace
{

/// Seconds between two looks.
constexpr float Pause = 0.2f;
/// What drivers need until they brake (s).
constexpr float Reaction = 0.4f;
/// People don't count on the best of brakes: so many times the way that a car needs to stop.
constexpr float Distrust = 1.2f;
/// Who is farther from where cars drive has not left the kerb (m).
constexpr float RoadEdge = 0.6f;
/// How far people keep from a car while it passes (m).
constexpr float Respect = 0.7f;
/// Nearer than this it touches them.
constexpr float Touch = 0.4f;
/// Slower cars stand (m/s).
constexpr float Standing = 0.2f;
/// Who is so close to a driver's way already holds him up (m).
constexpr float PassageRoom = 0.6f;

/// Whether a car there, seen from above, is nearer than that (m).
bool IsNear(Vector3 place, Vector3 car, Vector3 forward, float room)
{
    const Vector3 away = Flat(place - car);
    const float ahead = Dot(away, forward);
    return std::fabs(ahead) < TypicalCar::HalfLength + room &&
           Length(away - forward * ahead) < TypicalCar::HalfWidth + room;
}

} // namespace

bool RoadSense::Car::Meets(Vector3 person, Vector3 velocity, float room) const
{
    constexpr float Step = 0.15f;
    for (float time = 0; time < foresight; time += Step)
    {
        const Vector3 middle = position + AngleAxis(turn * time / 2, Vector3::Up) * forward * (speed * time);
        if (IsNear(person + velocity * time, middle, AngleAxis(turn * time, Vector3::Up) * forward, room))
            return true;
    }
    return false;
}

Routine RoadSense::LookOut()
{
    while (true)
    {
        FindCars();
        for (const auto& person : _spawnManager.Npc.All())
        {
            if (person->CanMove())
                LookOut(*person);
        }
        co_await Seconds(Pause);
    }
}

void RoadSense::FindCars()
{
    _cars.clear();
    _passages.clear();
    for (const auto& car : _spawnManager.Car.All())
    {
        const Handle<Body> body = car->isSpawned() && car->vehicle() ? car->vehicle()->GetRigidBody() : nullptr;
        if (!body || body->sleeping())
            continue;
        const Vector3 forward = Normalized(Flat(body->object().forward()));
        const float speed = Dot(body->velocity(), forward);
        if (std::fabs(speed) > Standing)
            _cars.push_back({body->object().position(), forward, speed, body->angularVelocity().y * RadiansToDegrees,
                             Reaction + Distrust * std::fabs(speed) / (2 * TypicalCar::Braking)});
    }
    if (Crossings::Instance)
        _passages = Crossings::Instance->passages();
}

void RoadSense::LookOut(const HumanBotUnit& person) const
{
    Npc& mind = *person.brain();
    const NavAgent& agent = *mind.agent();
    const Vector3 place = person.position();
    // Who waits already would go on like that.
    const Vector3 way = Flat(agent.destination() - place);
    const Vector3 velocity = Normalized(way) * agent.speed();
    const auto lets = [&](const Car& car) {
        const float reach = 2 * TypicalCar::HalfLength + (std::fabs(car.speed) + agent.speed()) * car.foresight;
        if (Distance(car.position, place) > reach || !car.Meets(place, velocity, Respect))
            return false;
        // Who would be in its way even if he stood gets off the road.
        return !car.Meets(place, Vector3::Zero, Touch) || !PathHandler::IsRoad(_host.game(), place, RoadEdge);
    };
    if (std::ranges::any_of(_cars, lets) || LeavesFree(place, way))
        mind.WaitFor(Pause * 1.5f);
}

bool RoadSense::LeavesFree(Vector3 person, Vector3 way) const
{
    constexpr float WidestRoad = 18;
    constexpr float Step = 0.8f;
    const Vector3 direction = Normalized(way);
    const float length = std::min(Length(way), WidestRoad);
    const auto isCrossed = [&](const Crossings::Passage& passage) {
        if (Distance(passage.position, person) > TypicalCar::HalfLength + Respect + length)
            return false;
        for (float gone = 0; gone < length; gone += Step)
        {
            if (IsNear(person + direction * gone, passage.position, passage.direction, Respect))
                return true;
        }
        return false;
    };
    const auto isBlocked = [&](const Crossings::Passage& passage) {
        return IsNear(person, passage.position, passage.direction, PassageRoom);
    };
    // Who is on the road already walks on.
    return std::ranges::any_of(_passages, isCrossed) && std::ranges::none_of(_passages, isBlocked) &&
           !PathHandler::IsRoad(_host.game(), person, RoadEdge);
}

} // namespace game
