#include "world/streets/road_sense.h"

#include "platform/ways/navmesh.h"
#include "vehicles/ai/crossings.h"
#include "world/paths/path_handler.h"
#include "world/units/spawn_manager.h"

#include <algorithm>

namespace game
{

namespace
{

/// Seconds between two looks.
constexpr float Pause = 0.2f;
/// What drivers need to see somebody (seconds), and how they brake then (m/s²).
constexpr float Reaction = 0.4f;
constexpr float Braking = 5;
/// Half of a car, and how far people keep from it while it passes (m).
constexpr float HalfLength = 2.3f;
constexpr float HalfWidth = 0.95f;
constexpr float Respect = 0.65f;
/// Nearer than this it touches them.
constexpr float Touch = 0.35f;
/// Slower cars stand (m/s).
constexpr float Standing = 0.2f;
/// Whose way over the road leads into one that is left free waits at the kerb, unless he is so close already that the
/// driver would have to wait for him (m).
constexpr float WidestRoad = 18;
constexpr float PassageRoom = 0.55f;

} // namespace

bool RoadSense::Car::Meets(Vector3 person, Vector3 velocity, float room) const
{
    constexpr float Step = 0.15f;
    for (float time = 0; time < foresight; time += Step)
    {
        const Vector3 middle = position + AngleAxis(turn * time / 2, Vector3::Up) * forward * (speed * time);
        const Vector3 heading = AngleAxis(turn * time, Vector3::Up) * forward;
        const Vector3 away = Flat(person + velocity * time - middle);
        const float ahead = Dot(away, heading);
        const float aside = Length(away - heading * ahead);
        if (std::fabs(ahead) < HalfLength + room && aside < HalfWidth + room)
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
                             Reaction + std::fabs(speed) / (2 * Braking)});
    }
    if (!Crossings::Instance)
        return;
    for (const Crossings::Passage& passage : Crossings::Instance->passages())
        _passages.push_back({passage.position, passage.direction, 0, 0, 0.01f});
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
        const float reach = 2 * HalfLength + (std::fabs(car.speed) + agent.speed()) * car.foresight;
        if (Distance(car.position, place) > reach || !car.Meets(place, velocity, Respect))
            return false;
        // Who would be in its way even if he stood gets off the road.
        return !car.Meets(place, Vector3::Zero, Touch) || !_pathHandler.IsOnLane(place);
    };
    const float length = std::min(Length(way), WidestRoad);
    const auto isCrossed = [&](const Car& passage) {
        constexpr float Step = 0.8f;
        if (Distance(passage.position, place) > HalfLength + Respect + length)
            return false;
        for (float gone = 0; gone < length; gone += Step)
        {
            if (passage.Meets(place + Normalized(way) * gone, Vector3::Zero, Respect))
                return true;
        }
        return false;
    };
    const auto blocks = [&](const Car& passage) { return passage.Meets(place, Vector3::Zero, PassageRoom); };
    const auto leavesFree = [&] {
        // Who is on the road already walks on.
        return std::ranges::any_of(_passages, isCrossed) && std::ranges::none_of(_passages, blocks) &&
               !_pathHandler.IsOnLane(place);
    };
    if (std::ranges::any_of(_cars, lets) || leavesFree())
        mind.WaitFor(Pause * 1.5f);
}

} // namespace game
