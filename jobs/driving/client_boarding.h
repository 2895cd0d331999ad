#pragma once

#include "jobs/driving/mini_game_client.h"
#include "jobs/job_services.h"

#include <functional>
#include <memory>

namespace game
{

class CarryingJobSettings;
class CharactersCatalog;

/// Gets the clients of a job into its vehicle and out again: the person leaves the street, and his double takes the seat.
/// Nothing is told of who is gone by then.
class ClientBoarding
{
public:
    ClientBoarding(const JobServices& services, CharactersCatalog& catalog, const CarryingJobSettings& settings)
        : _services(services), _catalog(catalog), _settings(settings)
    {
    }

    /// `onSeated` gets his double when that reaches the seat; `onBoarded` follows when he sits, unless he has been put out.
    void GetIn(MiniGameClient& client, const Handle<RigUniversal>& seatRig,
               std::function<void(HumanActorUnit&)> onSeated, std::function<void()> onBoarded);

    /// Stops the vehicle that has brought him where he wants to go. True while it stands there; so many metres has he
    /// moved since the last look.
    bool HoldAtDestination(MiniGameClient& client, bool isThere, float moved) const;
    /// He has sat in the standing vehicle for long enough.
    bool IsReadyToGetOut(MiniGameClient& client) const;
    /// By himself, to walkable ground near that place, which `onOut` is told.
    void GetOut(MiniGameClient& client, Vector3 place, std::function<void(Vector3)> onOut);
    /// At once.
    void PutOut(MiniGameClient& client, Vector3 place);

    /// Back to the pools.
    void Release(std::unique_ptr<MiniGameClient> client);

private:
    /// On which he stands near the place, clear of his vehicle.
    Vector3 FindGround(const MiniGameClient& client, Vector3 place) const;
    /// Takes the person to the place, where his double still hides him.
    Vector3 MoveTo(MiniGameClient& client, Vector3 place);
    static void Appear(MiniGameClient& client);

    const JobServices& _services;
    CharactersCatalog& _catalog;
    const CarryingJobSettings& _settings;
};

} // namespace game
