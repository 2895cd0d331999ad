#include "vehicles/ai/crossings.h"

#include "platform/game.h"
#include "platform/physics/physics.h"

#include <algorithm>

namespace game
{

namespace
{

/// Seconds without a question after which somebody has gone.
constexpr float Absence = 0.4f;

} // namespace

void Crossings::SetPlaces(const std::vector<Vector3>& places)
{
    _crossings.clear();
    for (const Vector3 place : places)
        _crossings.push_back({.middle = place});
}

int Crossings::At(Vector3 place, float nearness) const
{
    const auto found = std::ranges::find_if(_crossings, [place, nearness](const Crossing& crossing) {
        return std::hypot(crossing.middle.x - place.x, crossing.middle.z - place.z) < nearness;
    });
    return found == _crossings.end() ? -1 : int(found - _crossings.begin());
}

bool Crossings::Visitor::Crosses(const Visitor& other) const
{
    const float sameWay = Dot(in, other.in);
    if (sameWay > 0.7f)
        return false;
    const auto turnsLeft = [](const Visitor& visitor) { return Cross(visitor.in, visitor.out).y < -0.5f; };
    const auto turnsRight = [](const Visitor& visitor) { return Cross(visitor.in, visitor.out).y > 0.5f; };
    if (turnsRight(*this) || turnsRight(other))
        return Dot(out, other.out) > 0.7f;
    return sameWay > -0.7f || turnsLeft(*this) || turnsLeft(other);
}

bool Crossings::Enter(int crossing, const Body& car, Vector3 in, Vector3 out)
{
    std::vector<Visitor>& visitors = _crossings[std::size_t(crossing)].visitors;
    const float now = game().clock().time();
    std::erase_if(visitors, [now](const Visitor& visitor) { return now > visitor.askedAt + Absence; });
    auto own = std::ranges::find(visitors, car.life().id(), &Visitor::car);
    if (own == visitors.end())
        own = visitors.insert(own, {.car = car.life().id(), .in = in});
    own->out = out;
    own->askedAt = now;
    return std::none_of(visitors.begin(), own, [own](const Visitor& earlier) { return earlier.Crosses(*own); });
}

void Crossings::AskPeople(const Body& car, Vector3 position, Vector3 direction)
{
    const float now = game().clock().time();
    std::erase_if(_passages, [now, id = car.life().id()](const Passage& passage) {
        return passage.car == id && passage.askedAt < now;
    });
    _passages.push_back({car.life().id(), position, direction, now});
}

const std::vector<Crossings::Passage>& Crossings::passages()
{
    const float since = game().clock().time() - Absence;
    std::erase_if(_passages, [since](const Passage& passage) { return passage.askedAt < since; });
    return _passages;
}

void Crossings::Await(int crossing, const Body& car)
{
    std::vector<Visitor>& waiting = _crossings[std::size_t(crossing)].waiting;
    const float now = game().clock().time();
    std::erase_if(waiting, [now, id = car.life().id()](const Visitor& visitor) {
        return visitor.car == id || now > visitor.askedAt + Absence;
    });
    waiting.push_back({.car = car.life().id(), .askedAt = now});
}

bool Crossings::IsVisitor(const Body& car) const
{
    const float since = game().clock().time() - Absence;
    const auto isCar = [&](const Visitor& visitor) {
        return visitor.car == car.life().id() && visitor.askedAt >= since;
    };
    return std::ranges::any_of(_crossings, [&](const Crossing& crossing) {
        return std::ranges::any_of(crossing.visitors, isCar) || std::ranges::any_of(crossing.waiting, isCar);
    });
}

REFLECT(Crossings, Component) {}

} // namespace game
