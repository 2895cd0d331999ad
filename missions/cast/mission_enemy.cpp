#include "missions/cast/mission_enemy.h"

#include "world/npc/npc_bones.h"

#include <algorithm>

namespace game
{

MissionEnemy::MissionEnemy(HumanBotUnit& unit, const PoolHandler<HealthSlider>::Item& healthUI)
    : _unit(unit), _healthUI(healthUI)
{
    _healthUI->GetItem()->Init(GetBotHead(), GetHealth());
}

void MissionEnemy::Init(const Object& place, const BotSpawnSettings& settings)
{
    Npc& brain = *_unit.brain();
    std::vector<Vector3> waypoints;
    if (settings.wanderType == WanderType::Waypoints)
    {
        for (int i = 0; i < place.childCount(); ++i)
            waypoints.push_back(place.child(i).position());
    }
    brain.SetWaypoints(std::move(waypoints), settings.waypointType);
    brain.SetWanderType(settings.wanderType);
    _unit.Follow(place.position());
}

void MissionEnemy::AddListeners()
{
    _listeners.Add(_unit.brain()->OnDamaged, this, &MissionEnemy::OnDamaged);
    _listeners.Add(_unit.brain()->OnDied.Subscribe([this] { OnDeadEvent.Raise(*this); }));
}

void MissionEnemy::RemoveListeners()
{
    _listeners.Clear();
    ReleaseHealthUI();
    UnsetIcon();
}

void MissionEnemy::OnDamaged()
{
    _healthUI->GetItem()->SetHealth(GetHealth());
    OnDamagedEvent.Raise(*this);
}

Handle<Object> MissionEnemy::GetBotHead() const { return NpcBones::GetHead(*_unit.brain()->animator()); }

float MissionEnemy::GetHealth() const { return _unit.brain()->healthShare(); }

void MissionEnemy::ReleaseHealthUI()
{
    if (const auto bar = std::exchange(_healthUI, nullptr))
        bar->Release();
}

void MissionEnemy::SetIcon(const PoolHandler<Follower>::Item& icon, float offset)
{
    UnsetIcon();
    _icon = icon;
    icon->GetItem()->SetTarget(GetBotHead());
    icon->GetItem()->SetOffset(offset);
}

void MissionEnemy::UnsetIcon()
{
    if (const auto icon = std::exchange(_icon, nullptr))
        icon->Release();
}

} // namespace game
