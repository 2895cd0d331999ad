/*
 * Keeps what the people of a scene share in one component, found by its object's name or made on
 * first request. Targets list themselves there while enabled. Effect copies form a pool: playing
 * one hangs it on the object that was hit, and taking it back stops it and hangs it under the
 * shared object again.
 */
#include "platform/base/random.h"
#include "platform/effects/feedback.h"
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
    // An object of this name has to carry a People already, since the result of Find is
    // dereferenced at once.
    Object* const known = game.world().FindObject(Place);
    return known ? *known->Find<People>() : game.world().Create(Place).Add<People>();
}

void AiTarget::WhenEnabled()
{
    _people = People::Of(game());
    // A raw pointer, so it has to leave the list again in WhenDisabled.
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
    // Handles whose object is gone are dropped here, so the list doesn't grow with them.
    std::erase_if(_ignored, [](const Handle<Object>& ignored) { return !ignored; });
    if (!IsIgnored(target))
        _ignored.push_back(target);
}

void People::PlayEffect(const Handle<FeedbackPlayer>& original, Vector3 point, Object& attachedTo)
{
    // Some have gone with whom they were attached to.
    std::erase_if(_effects, [](const Effect& effect) { return !effect.copy; });
    // Dereferences every copy it compares by id, so the erasure has to come first.
    auto effect = std::ranges::find_if(
        _effects, [&](const Effect& known) { return known.original == original.id() && !known.copy->playing(); });
    if (effect == _effects.end())
    {
        _effects.push_back({original.id(), game().world().Instantiate(original, &object())});
        // push_back may move the storage, which voids the earlier iterator.
        effect = _effects.end() - 1;
    }
    effect->copy->object().SetParent(&attachedTo);
    effect->copy->Play(point);
}

void People::TakeBackEffects(Vector3 center, float distance)
{
    for (const Effect& effect : _effects)
    {
        // With a distance of 30, a copy 29.9 away stays and one at exactly 30 is taken back.
        if (!effect.copy || effect.copy->object().parent() == &object() ||
            Distance(effect.copy->object().position(), center) < distance)
            continue;
        effect.copy->Stop();
        effect.copy->object().SetParent(&object());
    }
}

REFLECT(People, Component) {}

REFLECT(AiTarget, Component) { FIELDS(AiTarget, targetType) }

} // namespace platform
