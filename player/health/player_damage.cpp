#include "player/health/player_damage.h"

#include "flow/damage/damage_handler.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "platform/game.h"

#include <stdexcept>

namespace game
{

void PlayerDamage::WhenCreated()
{
    _healthManager = object().Find<HealthManager>();
    _healthManager->OnDeath.AddFor(life(), [this] { _onDead.Raise(); });
    _healthManager->OnDamage.AddFor(life(), [this] { _onDamaged.Raise(); });
    _healthManager->OnHeal.AddFor(life(), [this] { _onReset.Raise(); });
}

float PlayerDamage::GetHealthPercent() const { return _healthManager->percent(); }

bool PlayerDamage::DoDamage(int amount, const Handle<Object>& attacker, bool)
{
    if (_isImmortal)
        return false;
    _lastAttacker = attacker;
    _healthManager->Damage(amount, attacker);
    return true;
}

void PlayerAITarget::EachFrame()
{
    if (_target)
        object().SetPosition(_target->position());
}

Vector3 PlayerAITarget::GetHeightPositionModifier() const
{
    return _modifier ? _modifier->GetHeightPositionModifier() : object().position();
}

Vector3 PlayerAITarget::GetTargetPosition(Vector3 viewPoint) const
{
    return _modifier ? _modifier->GetTargetPosition(viewPoint) : object().position();
}

Event<>& PlayerAITarget::OnDead() { throw std::logic_error("PlayerAITarget doesn't allow OnDead"); }
Event<>& PlayerAITarget::OnDamaged() { throw std::logic_error("PlayerAITarget doesn't allow OnDamage"); }
Event<>& PlayerAITarget::OnReset() { throw std::logic_error("PlayerAITarget doesn't allow OnReset"); }

Handle<Object> PlayerAITarget::GetLastAttacker() const
{
    throw std::logic_error("PlayerAITarget doesn't allow GetLastAttacker");
}

void PlayerAITarget::ResetHealth() { throw std::logic_error("PlayerAITarget doesn't allow Reset"); }

bool PlayerAITarget::DoDamage(int amount, const Handle<Object>& attacker, bool criticalHit)
{
    // A vehicle may have no damage system.
    return _damage && _damage->DoDamage(amount, attacker, criticalHit);
}

void CollisionDamage::Spare(Object& object, float seconds)
{
    _spared = object;
    _sparedUntil = game().clock().time() + seconds;
}

void CollisionDamage::OnContactBegin(const Contact& contact)
{
    const float force = DamageHandler::GetCollisionDamageForce(contact);
    const int amount = FloorToInt(force / maxDamageForce * maxDamage);
    const float now = game().clock().time();
    // What he carries swings into him when he turns.
    const bool isOwn =
        GamePlayHandler::Instance && GamePlayHandler::Instance->playerHandler().IsOwner(*contact.transform);
    const bool isSpared = isOwn || (now < _sparedUntil && contact.transform == _spared.get());
    if (amount <= 0 || isSpared || now - _lastDamageTime < damageTimeout || !_health)
        return;
    _lastDamageTime = now;
    _health->Damage(amount, *contact.transform);
}

REFLECT(PlayerDamage, Component) {}
REFLECT(PlayerAITarget, Component) {}

REFLECT(CollisionDamage, Component) { FIELDS(CollisionDamage, maxDamage, maxDamageForce, damageTimeout) }

} // namespace game
