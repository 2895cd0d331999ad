#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"
#include "vehicles/ai/crossings.h"

#include <vector>

namespace game
{

class HumanBotUnit;
struct SpawnManager;

/// People on foot let a car pass that comes too near to brake for them; drivers look out for all others.
class RoadSense
{
public:
    /// The host runs its routine.
    RoadSense(Component& host, const SpawnManager& spawnManager) : _host(host), _spawnManager(spawnManager) {}

    void Starting() { _host.StartRoutine(LookOut()); }

private:
    /// One that drives, as people see it: it goes on as it does.
    struct Car
    {
        Vector3 position;
        Vector3 forward;
        /// Metres a second.
        float speed;
        /// Degrees a second.
        float turn;
        /// Seconds for which people reckon with it.
        float foresight;

        /// Whether it comes so near (m) to who goes on like that.
        bool Meets(Vector3 person, Vector3 velocity, float room) const;
    };

    Routine LookOut();
    void FindCars();
    void LookOut(const HumanBotUnit& person) const;
    /// Whether his way over the road leads into one that a driver is to have.
    bool LeavesFree(Vector3 person, Vector3 way) const;

    Component& _host;
    const SpawnManager& _spawnManager;
    std::vector<Car> _cars;
    /// Of drivers whose turn it is: people leave them free.
    std::vector<Crossings::Passage> _passages;
};

} // namespace game
