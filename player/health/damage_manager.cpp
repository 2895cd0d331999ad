#include "player/health/damage_manager.h"

#include "player/health/health_manager.h"
#include "player/movement/collisions.h"
#include "player/movement/crouching.h"
#include "player/movement/default_movement.h"
#include "player/movement/jumping.h"

namespace game
{

void DamageManager::WhenEnabled()
{
    _listeners.Add(object().Find<Collisions>()->onFall, this, &DamageManager::FallDamagePlayer);
}

void DamageManager::FallDamagePlayer(float fallHeight)
{
    if (fallHeight >= float(fallDamageHeightThreshold))
        object().Find<HealthManager>()->Damage(fallDamage, object());
}

void PlayerRespawn::RespawnPlayer()
{
    PlayerController& controller = *object().Find<PlayerController>();
    if (respawnPosition)
        object().SetPosition(respawnPosition->position());
    controller.OnTeleported();
    controller.characterController->SetEnabled(true);
    controller.healthManager->Heal(controller.healthManager->maxHealth);
    controller.defaultMovement->mechanicEnabled = true;
    controller.jumping->mechanicEnabled = true;
    controller.crouching->mechanicEnabled = true;
}

REFLECT(DamageManager, Component) { FIELDS(DamageManager, fallDamage, fallDamageHeightThreshold) }

REFLECT(PlayerRespawn, Component)
{
    type.Field("respawnPosition", &PlayerRespawn::respawnPosition).Optional();
    type.Operation("RespawnPlayer", &PlayerRespawn::RespawnPlayer);
}

} // namespace game
