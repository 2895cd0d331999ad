/*
 * Places items on arena slots, takes them off again, and turns the player's entry into a trigger
 * into the item's own event, to which an item listens only while enabled.
 */
#include "jobs/collector/collector_items.h"

#include "jobs/collector/collector_activity_data.h"
#include "platform/picture/sprite.h"
#include "world/units/unit_settings.h"

namespace game
{

void CollectorBaseItem::PutOn(int slot, const Object& place)
{
    // The pose is set before the object is switched on, so that an item put on again does not
    // appear at its former place.
    _slot = slot;
    object().SetPose(place.position(), place.rotation());
    object().SetActive(true);
}

void CollectorBaseItem::TakeOff()
{
    _slot = -1;
    object().SetActive(false);
}

void CollectorBaseItem::WhenEnabled()
{
    _entered = trigger->OnPlayerEnterEvent().Subscribe([this] { OnCollected(); });
}

REFLECT(CollectorBaseItem, Component) { FIELDS(CollectorBaseItem, trigger) }
REFLECT(CollectorCollectible, CollectorBaseItem) {}
REFLECT(CollectorObstacle, CollectorBaseItem) {}
REFLECT(CollectorMap, Component) { FIELDS(CollectorMap, playerSpawns, collectiblesSpawns) }
REFLECT(CollectorActivityData, Asset)
{
    FIELDS(CollectorActivityData, title, description, collectibleIcon, rewardIcon, winIcon, failIcon, mapTemplate,
           collectibleTemplate, obstacleTemplate, collectEffect, vehicleTemplate)
}

} // namespace game
