#include "world/npc/npc_location_based_damage_extension.h"

#include "flow/damage/damage_handler.h"
#include "flow/game_play_handler.h"
#include "platform/game.h"

namespace game
{

void NpcLocationBasedDamageExtension::WhenCreated()
{
    if (!GamePlayHandler::Instance)
        return;
    Npc& ai = *object().Find<Npc>();
    for (const Handle<Collider>& part : ai.bodyParts())
    {
        // Some parts are made of several colliders.
        if (!part->object().Has<NpcDamageAreaExtension>())
            part->object().Add<NpcDamageAreaExtension>().Init(GamePlayHandler::Instance->damageHandler(), *this, ai);
    }
}

bool NpcLocationBasedDamageExtension::CheckHitPossibility(int id)
{
    const float now = game().clock().time();
    const auto known = _hitterTimes.find(id);
    if (known != _hitterTimes.end() && now < known->second + HitDelay)
        return false;
    _hitterTimes[id] = now;
    return true;
}

void NpcDamageAreaExtension::Init(DamageHandler& damageHandler, NpcLocationBasedDamageExtension& damageExtension,
                                  Npc& ai)
{
    _damageHandler = &damageHandler;
    _damageExtension = damageExtension;
    _ai = ai;
}

void NpcDamageAreaExtension::OnContactBegin(const Contact& contact)
{
    if (!_ai || !_damageExtension || _ai->dead() || !_ai->initialised() || !contact.otherBody)
        return;
    if (_damageExtension->CheckHitPossibility(contact.otherBody->life().id()))
        _damageHandler->TryDamageByPhysics(contact, object());
}

REFLECT(NpcLocationBasedDamageExtension, Component) {}
REFLECT(NpcDamageAreaExtension, Component) {}

} // namespace game
