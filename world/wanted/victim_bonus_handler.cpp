#include "world/wanted/victim_bonus_handler.h"

#include "flow/player_handler.h"
#include "world/wanted/victims_handler.h"

namespace game
{

VictimBonusHandler::VictimBonusHandler(Component& host, PlayerHandler& playerHandler,
                                       const VictimBonusManagerData& data)
    : _host(host), _playerHandler(playerHandler), _checkWorker(host, *data.checkWorker), _data(data)
{
}

void VictimBonusHandler::Init(VictimsHandler& victimsHandler)
{
    _victimsHandler = &victimsHandler;
    _checkWorker.SetProcessCallback([this]() -> Routine {
        CheckActivity();
        co_return;
    });
}

void VictimBonusHandler::AddListeners()
{
    _victims = _victimsHandler->OnVictimDetected.Subscribe([this](IRoleVictim& victim) { OnVictimDetected(victim); });
}

void VictimBonusHandler::OnVictimDetected(const IRoleVictim& victim)
{
    if (victim.GetUnitCategory() != UnitCategory::Human || victim.GetUnitType() == UnitType::Police)
        return;
    if (!HasStartBonuses() && _host.game().random().Float(0, 1) > _data.chance)
        return;
    const IUnit* const unit = victim.GetUnit();
    if (!unit)
        return;
    ++_bonusesCount;
    SpawnBonus(unit->position() + Vector3::Up * _data.spawnVerticalOffset);
}

void VictimBonusHandler::SpawnBonus(Vector3 position)
{
    Random& random = _host.game().random();
    const bool isBig = random.Float(0, 1) < _data.bigBonusChance || _bonusesCount < MinStartBonusesCount;
    const std::vector<Bonus>& bonuses = isBig ? _data.bigBonuses : _data.bonuses;
    if (bonuses.empty())
        return;
    const std::vector<int>& values = bonuses[std::size_t(random.Index(int(bonuses.size())))].values;
    const float force = random.Float(_data.minExplosionForce, _data.maxExplosionForce);
    for (const int value : values)
    {
        const Item& pooled = _list.emplace_back(_pool.Pool(_data.item));
        PickupItem& pickup = *pooled->GetItem();
        const Vector2 aside = random.InDisc() * _data.spawnRadius;
        pickup.object().SetPose(position + Vector3{aside.x, 0, aside.y}, LookRotation(random.InBall()));
        pickup.SetPickAmount(value);
        pickup.SetTotalAmount(value);
        if (const Handle<Body> body = pickup.object().Find<Body>())
            _host.StartRoutine(Explode(body, force, position));
    }
}

Routine VictimBonusHandler::Explode(Handle<Body> body, float force, Vector3 position)
{
    co_await NextFrame();
    if (body)
        body->AddExplosion(force, position, _data.explosionRadius, _data.explosionHeightModifier);
}

void VictimBonusHandler::CheckActivity()
{
    const Vector3 player = _playerHandler.GetPosition();
    std::erase_if(_list, [&](const Item& item) {
        const bool isForgotten = item->IsActive() && item->GetLifeTime() >= _data.bonusLifeTime &&
                                 Distance(item->GetTransform()->position(), player) >= _data.bonusClearDistance;
        if (item->IsActive() && !isForgotten)
            return false;
        _pool.Release(item);
        return true;
    });
}

REFLECT_FIELDS(Bonus, values)

REFLECT(VictimBonusManagerData, Asset)
{
    FIELDS(VictimBonusManagerData, checkWorker, bonuses, bigBonuses, item, chance, bigBonusChance, bonusLifeTime,
           bonusClearDistance, spawnRadius, spawnVerticalOffset, explosionRadius, minExplosionForce, maxExplosionForce,
           explosionHeightModifier)
}

} // namespace game
