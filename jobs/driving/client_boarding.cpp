/*
 * Exchanges a client between two bodies: the bot unit on the street and a pooled actor unit in the
 * vehicle. GetIn hides the bot and lets the actor board; GetOut and PutOut both go through MoveTo,
 * then bring the bot back, the first after an animation and the second at once. HoldAtDestination
 * clears the timer that IsReadyToGetOut reads, so both belong in the same regular look at a
 * client. Release ends it by returning the bodies to their pools.
 */
#include "jobs/driving/client_boarding.h"

#include "jobs/driving/driving_job_settings.h"
#include "platform/game.h"
#include "player/figures/rig_animator.h"
#include "vehicles/cars/vehicle_parent.h"
#include "world/paths/path_handler.h"
#include "world/units/characters_catalog.h"
#include "world/units/human_actor_unit.h"
#include "world/units/human_bot_unit.h"
#include "world/units/spawn_manager.h"
#include "world/units/spawn_utils.h"

namespace game
{
namespace
{

/// Metres between somebody and the ground on which he can stand.
constexpr float MaxErrorDistance = 5;

} // namespace

// ---- In

void ClientBoarding::GetIn(MiniGameClient& client, const Handle<RigUniversal>& seatRig,
                           std::function<void(HumanActorUnit&)> onSeated, std::function<void()> onBoarded)
{
    HumanBotUnit& unit = client.humanBotUnit();
    // The actor starts exactly where the person stands, so that one can replace the other on the
    // spot.
    HumanActorUnit& actor =
        _services.spawnManager.Actor.Pool(*_catalog.GetActorByNpc(*unit.Template()), unit.position(), unit.rotation());
    actor.WearSameAs(unit);
    client.SetHumanActorUnit(actor);
    unit.Hide();
    // An empty `onSeated` is allowed, but `onBoarded` is called without a test and has to be set.
    _services.rigAnimator.VehicleBoarding(
        unit, actor, seatRig,
        [&actor, onSeated = std::move(onSeated)] {
            if (onSeated)
                onSeated(actor);
        },
        [passenger = Handle<MiniGameClient>(client), onBoarded = std::move(onBoarded)] {
            // By the time the animation ends the client may be gone or put out again, so both are
            // checked.
            if (passenger && passenger->IsBoarded())
                onBoarded();
        });
}

// ---- Out

bool ClientBoarding::HoldAtDestination(MiniGameClient& client, bool isThere, float moved) const
{
    if (isThere)
    {
        if (const Handle<VehicleParent> body = client.GetVehicle()->GetVehicleGo().Find<VehicleParent>())
            body->StopCar(_settings.stopTime);
    }
    // Being there is not enough: with the default limit of 2 metres, a vehicle that moved 1.5
    // since the last look stands, one that moved 2.5 does not.
    const bool stands = isThere && moved <= _settings.stoppingMoveDistance;
    // Any look at a moving vehicle clears the timer, so the wait has to pass in one piece.
    if (!stands)
        client.unBoarding().Deactivate();
    return stands;
}

bool ClientBoarding::IsReadyToGetOut(MiniGameClient& client) const
{
    const float now = _services.host.game().clock().time();
    client.unBoarding().Activate(now);
    // The comparison is strict: at the default of 1 second, exactly 1 is not yet enough.
    return client.unBoarding().Duration(now) > _settings.unBoardingTime;
}

Vector3 ClientBoarding::FindGround(const MiniGameClient& client, Vector3 place) const
{
    // Without a vehicle the nearest pedestrian position within 5 metres is taken, and if there is
    // none, the place itself, so the caller gets a position in either case.
    if (client.HasVehicle())
        return SpawnUtils::GetPlaceBeside(client.GetVehicle()->GetVehicleGo(), _services.pathHandler, place);
    Vector3 ground;
    return _services.pathHandler.GetNearestPedestrianPosition(place, ground, MaxErrorDistance) ? ground : place;
}

Vector3 ClientBoarding::MoveTo(MiniGameClient& client, Vector3 place)
{
    place = FindGround(client, place);
    const Vector3 ahead = client.HasVehicle() ? client.GetVehicle()->GetVehicleGo().forward() : Vector3::Forward;
    client.RemoveMarker();
    // The height is dropped from the direction, so that he stands upright even if the vehicle is
    // tilted.
    client.humanBotUnit().Teleport(place, LookRotation({ahead.x, 0, ahead.z}, Vector3::Up));
    // The actor is used without a test, so GetIn must have come before.
    client.humanActorUnit()->SetFallingLoop();
    return place;
}

void ClientBoarding::Appear(MiniGameClient& client)
{
    client.humanActorUnit()->Hide();
    client.humanBotUnit().Show();
}

void ClientBoarding::GetOut(MiniGameClient& client, Vector3 place, std::function<void(Vector3)> onOut)
{
    const Vector3 exit = MoveTo(client, place);
    _services.rigAnimator.VehicleUnBoarding(
        client.humanBotUnit(), *client.humanActorUnit(), exit, client.humanBotUnit().rotation(),
        [passenger = Handle<MiniGameClient>(client), exit, onOut = std::move(onOut)] {
            // If he is gone before the animation ends, `onOut` is never called.
            if (!passenger)
                return;
            Appear(*passenger);
            onOut(exit);
        });
}

void ClientBoarding::PutOut(MiniGameClient& client, Vector3 place)
{
    const Vector3 exit = MoveTo(client, place);
    Appear(client);
    _services.rigAnimator.PlaySeatEffect(exit);
}

void ClientBoarding::Release(std::unique_ptr<MiniGameClient> client)
{
    // Both bodies are fetched first, because the client cannot be asked for them once it is
    // destroyed. The actor is null for somebody who never boarded.
    HumanBotUnit& unit = client->humanBotUnit();
    HumanActorUnit* const actor = client->humanActorUnit();
    client->Release();
    client.reset();
    _services.spawnManager.Npc.Release(unit);
    if (actor)
        _services.spawnManager.Actor.Release(*actor);
}

} // namespace game
