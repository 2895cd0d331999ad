#pragma once

#include "core/time/worker.h"
#include "flow/damage/pool_handler.h"
#include "platform/physics/physics.h"
#include "player/interaction/pickups.h"
#include "world/units/roles.h"

#include <memory>
#include <vector>

namespace game
{

class PlayerHandler;
class VictimsHandler;

struct Bonus
{
    REFLECTED(Bonus)
    /// Of each thing that lies about.
    std::vector<int> values;
};

/// What the dead drop. Distances are in metres, times in seconds, chances from 0 to 1.
class VictimBonusManagerData : public Asset
{
    REFLECTED(VictimBonusManagerData)
public:
    WorkerSettings* checkWorker = nullptr;
    std::vector<Bonus> bonuses;
    std::vector<Bonus> bigBonuses;
    /// A template.
    Handle<PickupItem> item;
    /// Of a drop, after the first of a scene.
    float chance = 0.7f;
    float bigBonusChance = 0.03f;
    // Older ones that are farther away from the player are taken back.
    float bonusLifeTime = 40;
    float bonusClearDistance = 100;
    float spawnRadius = 2;
    float spawnVerticalOffset = 0.7f;
    // Of the impulse that throws them apart.
    float explosionRadius = 5;
    float minExplosionForce = 50;
    float maxExplosionForce = 100;
    float explosionHeightModifier = 3;
};

/// Lets money fly where somebody has died, whoever killed him.
class VictimBonusHandler
{
public:
    /// So many drops of a scene are certain, and all but the last of them are big.
    static constexpr int MinStartBonusesCount = 3;

    /// The host runs its routines.
    VictimBonusHandler(Component& host, PlayerHandler& playerHandler, const VictimBonusManagerData& data);

    void Init(VictimsHandler& victimsHandler);
    void AddListeners();
    void RemoveListeners() { _victims = {}; }
    void Starting() { _checkWorker.Start(); }

    bool HasStartBonuses() const { return _bonusesCount < MinStartBonusesCount; }

private:
    using Item = PoolHandler<PickupItem>::Item;

    void OnVictimDetected(const IRoleVictim& victim);
    void SpawnBonus(Vector3 position);
    Routine Explode(Handle<Body> body, float force, Vector3 position);
    void CheckActivity();

    Component& _host;
    PlayerHandler& _playerHandler;
    Worker _checkWorker;
    const VictimBonusManagerData& _data;
    PoolHandler<PickupItem> _pool;
    /// Oldest first.
    std::vector<Item> _list;
    VictimsHandler* _victimsHandler = nullptr;
    Subscription _victims;
    int _bonusesCount = 0;
};

} // namespace game
