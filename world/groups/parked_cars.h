#pragma once

#include "core/time/worker.h"
#include "world/units/car_unit.h"
#include "world/units/unit_manager.h"

#include <vector>

namespace game
{

class ParkedCars;
class PlayerHandler;

/// When the models of parked cars make way for real ones. Distances are in metres, times in seconds.
class ParkedCarsSettings : public Asset
{
    REFLECTED(ParkedCarsSettings)
public:
    WorkerSettings* worker = nullptr;
    /// Nearer cars are real, also to where the player will be after so long. Farther away nobody sees a difference: cars
    /// that can move have finer wheels and a shadow of their own below them.
    float realDistance = 55;
    float predictionTime = 1.5f;
    /// From here on a car that nobody has touched is a model again.
    float modelDistance = 70;
    /// Nearer than this neither a car vanishes that somebody has moved or damaged, nor does its place fill again: he sees
    /// cars almost as far.
    float memoryDistance = 270;
};

/// A parked car that is scenery, as most in the city are: one comes to life when the player is near or hits it.
class ParkedCarModel : public Component
{
    REFLECTED(ParkedCarModel)
public:
    /// After the root of the gameplay scene, with which it registers.
    static constexpr int Order = 1;

    /// The same car, alive.
    UnitSettings* unit = nullptr;

    void WhenCreated() override;
    void WhenDestroyed() override;

private:
    void OnDamaged();
};

/// Keeps those parked cars alive that the player could touch. Each place has one car: while that is somewhere else, the
/// place stays empty.
class ParkedCars
{
public:
    /// The host runs its routines.
    ParkedCars(Component& host, const ParkedCarsSettings& settings);
    void Init(PlayerHandler& playerHandler, UnitManager<CarUnit>& cars);
    void Starting() { _worker.Start(); }

    // As their piece of the city comes and goes.
    void Register(ParkedCarModel& model);
    void Unregister(const ParkedCarModel& model);
    /// The car in place of its model, which somebody has hit.
    CarUnit& Wake(const ParkedCarModel& model);

private:
    struct Place
    {
        Vector3 position;
        Quaternion rotation;
        /// Null while this piece of the city is not loaded.
        ParkedCarModel* model = nullptr;
        /// The model is off.
        bool isLeft = false;
        /// Null when somebody else has taken it away.
        CarUnit* car = nullptr;
    };

    Routine Update();
    /// Where the player is and will be.
    void LookForPlayer();
    bool IsPlayerNear(Vector3 position) const;
    /// He would notice a change there.
    bool IsRemembered(Vector3 position) const;
    /// Its car stands as it was parked.
    static bool IsUntouched(const Place& place);
    CarUnit& Wake(Place& place);
    /// The model comes back when its time has come.
    void TryRest(Place& place);

    Component& _host;
    const ParkedCarsSettings& _settings;
    Worker _worker;
    PlayerHandler* _playerHandler = nullptr;
    UnitManager<CarUnit>* _cars = nullptr;
    std::vector<Place> _places;
    Vector3 _playerPosition;
    Vector3 _futurePosition;
    Subscription _releases;
};

} // namespace game
