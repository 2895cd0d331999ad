/*
 * Connects the player's controls to cars in test scenes. One component binds a single vehicle when
 * it is created; the other steps through a list and hands input, camera, stunts and, where there
 * is one, the actor from car to car. Both the start and the bracket keys go through SetCar, which
 * keeps one car at a time under control.
 */
#include "devtools/driving_testers.h"

#include "platform/game.h"
#include "platform/interface/input.h"
#include "player/figures/rig_universal.h"
#include "player/figures/rigged_actor.h"
#include "vehicles/camera/vehicle_camera.h"
#include "vehicles/cars/jump_assist.h"
#include "vehicles/cars/raycast_car.h"
#include "vehicles/cars/vehicle_control.h"
#include "vehicles/controls/vehicle_inputs.h"
#include "vehicles/stunts/stunt_detect.h"

namespace game
{
namespace
{

// Either component may be missing on a car; it is then skipped.
void SetStunts(const RaycastCar& car, bool isOn)
{
    if (const Handle<StuntDetect> stunts = car.object().Find<StuntDetect>())
        stunts->SetEnabled(isOn);
    if (const Handle<JumpAssist> assist = car.object().Find<JumpAssist>())
        assist->SetEnabled(isOn);
}

} // namespace

void TestPlayerCarInput::WhenCreated() { vehicle->SetInput(controller); }

void VehicleControllerTest::WhenStarted()
{
    if (!allCars.empty())
        SetCar(allCars[std::size_t(_carIndex)]);
}

void VehicleControllerTest::EachFrame()
{
    if (game().input().Pressed(Key::LeftBracket))
        Step(-1);
    if (game().input().Pressed(Key::RightBracket))
        Step(1);
}

void VehicleControllerTest::Step(int by)
{
    const int count = int(allCars.size());
    if (count == 0)
        return;
    // Adding count keeps the sum from going negative: of three cars, -1 from index 0 gives (0 - 1
    // + 3) % 3 = 2, and 1 from index 2 gives 0.
    _carIndex = (_carIndex + by + count) % count;
    SetCar(allCars[std::size_t(_carIndex)]);
}

void VehicleControllerTest::SetCar(const Handle<RaycastCar>& car)
{
    // The old car is released first, or both would obey the same controls. The order also matters
    // when a list of one steps onto itself: the car is switched off and then on again.
    if (_vehicle)
    {
        _vehicle->SetInput(nullptr);
        SetStunts(*_vehicle, false);
    }
    _vehicle = car;
    SetStunts(*car, true);
    car->SetInput(input);
    cam->SetVehicle(car);
    const Handle<RigUniversal> rig = car->object().FindDown<RigUniversal>();
    // A car without a rig leaves the actor on the rig it had.
    if (actor && rig)
        actor->SetRig(rig);
}

REFLECT(TestPlayerCarInput, Component) { FIELDS(TestPlayerCarInput, vehicle, controller) }

REFLECT(VehicleControllerTest, Component)
{
    FIELDS(VehicleControllerTest, input, cam, allCars)
    OPTIONAL_FIELDS(VehicleControllerTest, actor)
}

} // namespace game
