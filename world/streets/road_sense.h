#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

class CarUnit;
class HumanBotUnit;
class PathHandler;
struct SpawnManager;

/// People on foot let a car pass that comes too near to brake for them; drivers look out for all others.
class RoadSense
{
public:
    /// The host runs its routine.
    RoadSense(Component& host, const SpawnManager& spawnManager, const PathHandler& pathHandler)
        : _host(host), _spawnManager(spawnManager), _pathHandler(pathHandler)
    {
    }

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

    Component& _host;
    const SpawnManager& _spawnManager;
    const PathHandler& _pathHandler;
    std::vector<Car> _cars;
    /// The ways that they leave free for drivers whose turn it is, as if a car stood in each place.
    std::vector<Car> _passages;
};

} // namespace game
