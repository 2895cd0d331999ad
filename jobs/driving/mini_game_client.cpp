/*
 * Turns a bot of the street into the passenger or patient of a job. The constructor locks the unit
 * against release and listens for its death; Release undoes both, so the two must be paired.
 * Questions about the person go on to the unit, except that the position comes from the double
 * during the ride. Boarding, exit and death are passed on as events to whoever runs the job.
 */
#include "jobs/driving/mini_game_client.h"

#include "platform/game.h"
#include "world/units/human_actor_unit.h"
#include "world/units/human_bot_unit.h"

#include <array>
#include <utility>

namespace game
{
namespace
{

// As the controllers of people number them.
constexpr int SimpleIdleAnimation = 1;
constexpr std::array EmoteDanceAnimations{11, 12, 13, 14};
constexpr std::array EmoteAngryAnimations{15, 16};

} // namespace

MiniGameClient::MiniGameClient(HumanBotUnit& unit)
    : _unit(unit), _death(unit.brain()->OnDied.Subscribe([this] { OnDead(); }))
{
    unit.LockRelease();
}

void MiniGameClient::Release()
{
    // The map entry and the marker go while the unit is still locked. After UnlockRelease somebody
    // else may take the person, who must not carry traces of this role.
    HideOnMap();
    RemoveMarker();
    _death = {};
    _unit.UnlockRelease();
}

bool MiniGameClient::HasVehicle() const { return _vehicle && _vehicle->GetVehicleGo().active(); }

float MiniGameClient::TakeMovedDistance()
{
    // Every call starts a new stretch: with (0, 0, 0) stored and the client now at (3, 0, 4), it
    // returns 5 and stores the new point.
    const Vector3 position = GetPosition();
    return Distance(std::exchange(_lastPosition, position), position);
}

void MiniGameClient::OnDead()
{
    HideOnMap();
    OnDeadEvent.Raise();
}

void MiniGameClient::AddMarker()
{
    // At most one marker is added, because RemoveMarker looks for a single one.
    Object& person = _unit.brain()->object();
    if (!person.Has<MiniGameClientMarker>())
        person.Add<MiniGameClientMarker>();
}

void MiniGameClient::RemoveMarker()
{
    Object& person = _unit.brain()->object();
    if (const Handle<MiniGameClientMarker> marker = person.Find<MiniGameClientMarker>())
        person.game().world().Destroy(*marker);
}

void MiniGameClient::SetSimpleIdle() { _unit.OverrideIdleAnimation(SimpleIdleAnimation); }

void MiniGameClient::WanderOn()
{
    _unit.SetWanderDynamic();
    _unit.brain()->RenewWanderCenter();
    // The way that he had before the ride ends here.
    _unit.Follow(_unit.position());
}

void MiniGameClient::PlaySuccessEmotion()
{
    _unit.PlayEmoteAnimation(EmoteDanceAnimations);
    _unit.PlayPositiveReactionSound();
}

void MiniGameClient::PlayFailEmotion()
{
    _unit.PlayEmoteAnimation(EmoteAngryAnimations);
    _unit.PlayNegativeReactionSound();
}

void MiniGameClient::ShowOnMap() { _unit.ShowOnMap(); }
void MiniGameClient::HideOnMap() { _unit.HideOnMap(); }
bool MiniGameClient::IsDead() const { return _unit.IsDead(); }
// IsBoarded alone is not enough, since _actor stays null until SetHumanActorUnit is called.
Vector3 MiniGameClient::GetPosition() const { return IsBoarded() && _actor ? _actor->position() : _unit.position(); }
bool MiniGameClient::CanMove() const { return _unit.CanMove(); }
bool MiniGameClient::IsActive() const { return _unit.IsActive(); }
float MiniGameClient::GetLifeTime() const { return _unit.lifetime(); }
int MiniGameClient::GetUnitID() const { return _unit.id(); }
IUnit* MiniGameClient::GetUnit() const { return &_unit; }

void MiniGameClient::OnEnterVehicle(const Handle<RigUniversal>& seatRig)
{
    HideOnMap();
    OnEnterCarEvent.Raise(seatRig);
}

REFLECT(MiniGameClientMarker, Component) {}

} // namespace game
