#include "world/wanted/victims_handler.h"

#include <algorithm>

namespace game
{

VictimPedestrian::VictimPedestrian(HumanBotUnit& unit)
    : _unit(unit), _death(unit.brain()->OnDied.Subscribe([this] { _onDead.Raise(*this); }))
{
}

VictimRider::VictimRider(CarUnit& unit)
    : _unit(unit), _death(unit.damage()->OnDead().Subscribe([this] { _onDead.Raise(*this); }))
{
}

void VictimsHandler::Init(UnitManager<HumanBotUnit>& npcManager, UnitManager<CarUnit>& carsManager)
{
    _humansManager = &npcManager;
    _carsManager = &carsManager;
}

void VictimsHandler::AddListeners()
{
    _listeners.Add(_humansManager->OnSpawned, this, &VictimsHandler::OnHumanUnitSpawned);
    _listeners.Add(_humansManager->OnReleased.Subscribe([this](HumanBotUnit& unit) { DeleteVictims(unit.id()); }));
    _listeners.Add(_carsManager->OnSpawned, this, &VictimsHandler::OnCarUnitSpawned);
    _listeners.Add(_carsManager->OnReleased.Subscribe([this](CarUnit& unit) { DeleteVictims(unit.id()); }));
}

void VictimsHandler::OnHumanUnitSpawned(HumanBotUnit& unit)
{
    // Who has no mind can't die.
    if (unit.brain())
        Watch(std::make_unique<VictimPedestrian>(unit));
}

void VictimsHandler::OnCarUnitSpawned(CarUnit& unit)
{
    if (unit.damage())
        Watch(std::make_unique<VictimRider>(unit));
}

void VictimsHandler::Watch(std::unique_ptr<IRoleVictim> victim)
{
    victim->OnDead().Add(this, &VictimsHandler::OnVictimDead);
    _victims.push_back(std::move(victim));
}

void VictimsHandler::OnVictimDead(IRoleVictim& victim)
{
    // Off the list first: a listener may give the unit back, which deletes the victims that still stand there.
    const auto place = std::ranges::find(_victims, &victim, &std::unique_ptr<IRoleVictim>::get);
    const std::unique_ptr<IRoleVictim> dead = std::move(*place);
    _victims.erase(place);
    dead->Release();
    const Handle<Object> murderer = dead->GetLastAttacker();
    if (murderer && dead->GetUnitCategory() == UnitCategory::Human)
        FrightenWitnesses(dead->GetUnit()->position(), murderer);
    OnVictimDetected.Raise(*dead);
}

void VictimsHandler::FrightenWitnesses(Vector3 place, const Handle<Object>& murderer)
{
    constexpr float WitnessDistance = 12;
    for (const auto& unit : _humansManager->All())
    {
        if (unit->isSpawned() && unit->brain() && !unit->IsReleaseLocked() && !unit->IsDead() &&
            unit->brain()->confidence() == NpcConfidence::Coward && Distance(unit->position(), place) < WitnessDistance)
            unit->brain()->FleeFrom(murderer);
    }
}

void VictimsHandler::DeleteVictims(int unitId)
{
    std::erase_if(_victims, [unitId](const auto& victim) { return victim->GetUnitID() == unitId; });
}

} // namespace game
