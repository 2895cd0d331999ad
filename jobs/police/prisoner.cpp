#include "jobs/police/prisoner.h"

#include "world/units/human_bot_unit.h"

namespace game
{

Prisoner::Prisoner(int id, HumanBotUnit& unit, PooledHealthSlider healthSlider)
    : _id(id), _unit(unit), _healthSlider(std::move(healthSlider))
{
    unit.LockRelease();
    unit.HideOnMap();
    Npc& mind = *unit.brain();
    _healthSlider->GetItem()->Init(HumanBones::Find(mind.object(), HumanBone::Head), Health());
    _listeners.Add(mind.OnDamaged, this, &Prisoner::OnDamaged);
    _listeners.Add(mind.OnDied, this, &Prisoner::OnDead);
}

void Prisoner::RemoveListeners()
{
    _listeners.Clear();
    HideOnMap();
    if (_healthSlider)
        _healthSlider->Release();
    _healthSlider = {};
}

void Prisoner::Release()
{
    RemoveListeners();
    _unit.UnlockRelease();
}

void Prisoner::Cancel()
{
    _state = PrisonerState::Canceled;
    RemoveListeners();
}

void Prisoner::OnDamaged()
{
    _healthSlider->GetItem()->SetHealth(Health());
    OnDamagedEvent.Raise();
}

void Prisoner::OnDead()
{
    RemoveListeners();
    OnDeadEvent.Raise();
}

float Prisoner::Health() const { return _unit.brain()->healthShare(); }
bool Prisoner::IsDead() const { return _unit.IsDead(); }
float Prisoner::GetLifeTime() const { return _unit.lifetime(); }
Vector3 Prisoner::GetPosition() const { return _unit.position(); }
bool Prisoner::CanMove() const { return _unit.CanMove(); }
void Prisoner::ShowOnMap() { _unit.ShowOnMap(); }
void Prisoner::HideOnMap() { _unit.HideOnMap(); }
int Prisoner::GetUnitID() const { return _unit.id(); }
IUnit* Prisoner::GetUnit() const { return &_unit; }

} // namespace game
