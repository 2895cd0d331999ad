#include "world/npc/npc_interaction_extension.h"

#include "core/helpers/tags_layers.h"
#include "platform/game.h"
#include "world/interactions/interactive_door.h"

#include <array>

namespace game
{

namespace
{

/// Above the threshold.
constexpr Vector3 HeightOffset{0, 0.2f, 0};
constexpr std::size_t MaxHits = 4;

} // namespace

void NpcInteractionExtension::EachFrame()
{
    const float frameTime = game().clock().frameTime();
    _lowRateTimer += frameTime;
    if (_lowRateTimer < RayCastLowRate && !_brain->targetObstructed())
        return;
    if (_lowRateTimer >= RayCastLowRate)
    {
        _lowRateTimer = 0;
        _timer = 0;
    }
    CheckDoors(frameTime);
}

void NpcInteractionExtension::CheckDoors(float frameTime)
{
    if (_timer > 0)
    {
        _timer -= frameTime;
        return;
    }
    _timer = RayCastRate;
    // The dead open nothing.
    if (_brain->dead())
        return;
    std::array<RayHit, MaxHits> hits;
    const int count = game().physics().RayAll(object().position() + HeightOffset, Normalized(Flat(object().forward())),
                                              InteractDistance, TagsLayers::GetInteractiveLayers(game().layers()), hits,
                                              Triggers::Included);
    for (int i = 0; i < count; ++i)
    {
        const Handle<InteractiveDoor> door = hits[std::size_t(i)].collider->object().Find<InteractiveDoor>();
        if (!door)
            continue;
        if (!door->IsOpened())
            door->InteractSilently();
        return;
    }
}

REFLECT(NpcInteractionExtension, Component) {}

} // namespace game
