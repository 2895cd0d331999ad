/*
 * Enters a thing with the city's culling handler when it is created and takes it out when it is
 * destroyed. Without a gameplay instance both do nothing.
 */
#include "world/streaming/culling_entity.h"

#include "flow/game_play_handler.h"
#include "world/city_module.h"
#include "world/streaming/culling_handler.h"

namespace game
{

void CullingEntity::WhenCreated()
{
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->city().cullingHandler().Register(*this);
}

void CullingEntity::WhenDestroyed()
{
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->city().cullingHandler().Unregister(*this);
}

REFLECT(CullingEntity, Component)
{
    // Only the lists are optional: CullingTarget reads the settings as soon as it is built.
    FIELDS(CullingEntity, settings)
    type.Field("colliders", &CullingEntity::colliders).Optional();
    type.Field("bodies", &CullingEntity::bodies).Optional();
    type.Field("lights", &CullingEntity::lights).Optional();
}

} // namespace game
