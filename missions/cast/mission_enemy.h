#pragma once

#include "flow/damage/pool_handler.h"
#include "missions/chain/mission_data.h"
#include "player/figures/follower.h"
#include "ui/widgets/health_slider.h"
#include "world/units/human_bot_unit.h"
#include "world/units/roles.h"

namespace game
{

ENUMERATION(MissionEnemyState, Active, Unused)

/// Somebody of the city's pool whom the player has to beat.
class MissionEnemy : public IReleasable, public IRoleDirty, public IRolePositioned
{
public:
    MissionEnemy(HumanBotUnit& unit, const PoolHandler<HealthSlider>::Item& healthUI);

    /// Sends him to his place, where he does what the settings say.
    void Init(const Object& place, const BotSpawnSettings& settings);
    void AddListeners();
    /// Nobody hears of him any more, and nothing floats above him.
    void RemoveListeners();

    const Life& life() const { return _life; }
    HumanBotUnit& GetConcreteUnit() const { return _unit; }
    Handle<Object> GetBotHead() const;
    void SetState(MissionEnemyState state) { _state = state; }
    /// 0 to 1.
    float GetHealth() const;
    void SetIcon(const PoolHandler<Follower>::Item& icon, float offset);
    void UnsetIcon();

    /// Dead, or of no use any more.
    bool CanRelease() const override { return _unit.IsDead() || _state == MissionEnemyState::Unused; }
    float GetLifeTime() const override { return _unit.lifetime(); }
    ITimeMark& GetDirtyMark() override { return _dirtyMark; }
    Vector3 GetPosition() const override { return _unit.position(); }
    bool CanMove() const override { return _unit.CanMove(); }

    Event<MissionEnemy&> OnDeadEvent;
    Event<MissionEnemy&> OnDamagedEvent;

private:
    void OnDamaged();
    void ReleaseHealthUI();

    HumanBotUnit& _unit;
    MissionEnemyState _state = MissionEnemyState::Active;
    TimeMark _dirtyMark;
    // Null once they were given back: by then they may hang over somebody else.
    PoolHandler<HealthSlider>::Item _healthUI;
    PoolHandler<Follower>::Item _icon;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
