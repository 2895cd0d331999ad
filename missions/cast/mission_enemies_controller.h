#pragma once

#include "missions/cast/mission_enemy.h"
#include "missions/cast/mission_groups.h"
#include "missions/cast/spawn_data.h"

namespace game
{

class GamePlayHandler;
class MissionItemPools;
class MissionsPoints;
class MissionsServiceData;

/// The enemies of the story, in groups by the mission that needs them. They help each other, and who is not needed any
/// more goes when nobody looks.
class MissionEnemiesController
{
public:
    MissionEnemiesController(GamePlayHandler& root, const MissionsServiceData& data, const MissionsPoints& points,
                             MissionItemPools& itemPools);

    /// Now and then.
    void Update();

    /// At his place; where the player would see him appear he comes from behind the player.
    MissionEnemy& SpawnEnemy(const std::string& missionId, const BotSpawnSettings& settings);
    void SetSkullIcon(MissionEnemy& enemy);
    /// They let the player be and walk off. A group that does not exist is no harm.
    void CancelEnemies(const std::string& missionId);
    /// Who is near enough turns on the attacker.
    void AttackAlert(Vector3 attackPosition, const Handle<Object>& attacker);

private:
    /// One whom an earlier run has left alive, wherever he walks, or another.
    HumanBotUnit& GetUnit(MissionGroups<MissionEnemy>::Group& group, const BotSpawnSettings& settings,
                          const Object& place);
    static Routine Preparing(Handle<MissionEnemy> enemy, Handle<Object> place, const BotSpawnSettings& settings);
    Missions::SpawnData AdjustSpawnPosition(const Missions::SpawnData& place) const;
    void OnDamaged(MissionEnemy& damaged);
    void OnDead(MissionEnemy& enemy) { enemy.RemoveListeners(); }
    void Alert(Vector3 position, const Handle<Object>& attacker, const MissionEnemy* except);
    void SendAway(MissionEnemy& enemy);
    void ReleaseEnemy(MissionEnemy& enemy);

    GamePlayHandler& _root;
    const MissionsServiceData& _data;
    const MissionsPoints& _points;
    MissionItemPools& _itemPools;
    MissionGroups<MissionEnemy> _enemies;
};

} // namespace game
