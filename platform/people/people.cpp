#include "platform/base/random.h"
#include "platform/game.h"
#include "platform/people/npc.h"

#include <algorithm>
#include <cstdint>

namespace platform
{

namespace
{

constexpr const char* Place = "People";
/// The same in every run: what people do hangs on everybody's steps anyway.
constexpr std::uint64_t Seed = 1;

} // namespace

People::People() : _random(std::make_unique<Random>(Seed)) {}
People::~People() = default;

People& People::Of(Game& game)
{
    Object* const known = game.world().FindObject(Place);
    return known ? *known->Find<People>() : game.world().Create(Place).Add<People>();
}

void AiTarget::WhenEnabled()
{
    _people = People::Of(game());
    _people->_targets.push_back(this);
}

void AiTarget::WhenDisabled()
{
    // At the scene's end the list may go first.
    if (_people)
        std::erase(_people->_targets, this);
}

bool People::IsIgnored(const Handle<Object>& target) const
{
    return std::ranges::find(_ignored, target) != _ignored.end();
}

void People::Ignore(const Handle<Object>& target)
{
    std::erase_if(_ignored, [](const Handle<Object>& ignored) { return !ignored; });
    if (!IsIgnored(target))
        _ignored.push_back(target);
}

Object& People::TakeFromPool(const Handle<Object>& original, Vector3 position, Quaternion rotation)
{
    std::erase_if(_pooled, [](const Pooled& pooled) { return !pooled.copy; });
    const auto free = std::ranges::find_if(
        _pooled, [&](const Pooled& pooled) { return pooled.original == original.id() && !pooled.copy->activeSelf(); });
    if (free == _pooled.end())
    {
        Object& copy = game().world().Instantiate(*original, position, rotation, &object());
        _pooled.push_back({original.id(), copy});
        return copy;
    }
    free->copy->SetPose(position, rotation);
    free->copy->SetActive(true);
    return *free->copy;
}

void People::GiveBack(Object& pooled)
{
    pooled.SetActive(false);
    pooled.SetParent(&object());
}

REFLECT(People, Component) {}

REFLECT(AiTarget, Component) { FIELDS(AiTarget, targetType) }

} // namespace platform
