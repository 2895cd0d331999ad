#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

class PlayerVehicleInput;
class RaycastCar;
class RiggedActor;
class VehicleCamera;
class VehicleControl;

/// The player's controls drive the car from the start on.
class TestPlayerCarInput : public Component
{
    REFLECTED(TestPlayerCarInput)
public:
    Handle<VehicleControl> vehicle;
    Handle<PlayerVehicleInput> controller;

    void WhenCreated() override;
};

/// A row of cars to drive, one after the other; the bracket keys change them.
class VehicleControllerTest : public Component
{
    REFLECTED(VehicleControllerTest)
public:
    /// Sits in each of them; may be missing.
    Handle<RiggedActor> actor;
    Handle<PlayerVehicleInput> input;
    Handle<VehicleCamera> cam;
    std::vector<Handle<RaycastCar>> allCars;

    void WhenStarted() override;
    void EachFrame() override;
    void SetCar(const Handle<RaycastCar>& car);

private:
    void Step(int by);

    int _carIndex = 0;
    Handle<RaycastCar> _vehicle;
};

} // namespace game
