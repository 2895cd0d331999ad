/*
 * Gives vehicle tests a driver made of plain fields and a street to drive on. Wishes answers the
 * vehicle's input interface from public members, which a test sets or raises directly. DriverTest
 * makes the game, the street and one such driver, spawns vehicles by template name and takes its
 * physics step from the test parameter.
 */
#pragma once

#include "platform/game.h"
#include "platform/scene/layers.h"
#include "vehicles/vehicle.h"

#include <gtest/gtest.h>

namespace game
{

/// A driver whose wishes a test sets.
class Wishes : public Component, public IVehicleInput
{
public:
    Event<>& ActivateHorn() override { return horn; }
    Event<>& ResetVehicle() override { return reset; }
    Event<>& ActivateSiren() override { return sirenOn; }
    Event<>& DeactivateSiren() override { return sirenOff; }
    Event<>& ToggleSiren() override { return siren; }
    Event<>& ToggleMusic() override { return music; }
    Event<>& FirePrimary() override { return fire; }
    float GetSteering() const override { return steering; }
    float GetAcceleration() const override { return acceleration; }
    float GetAccelerationSecondary() const override { return climb; }
    bool GetBraking() const override { return braking; }
    bool GetShifting() const override { return boosting; }
    bool GetSpeedShiftUp() const override { return gearUp; }
    bool GetSpeedShiftDown() const override { return gearDown; }
    // Fixed, with no field behind it, so tests cannot ask for secondary fire.
    bool GetSecondaryFire() const override { return false; }

    // Events happen at the moment they are raised, while the fields below hold until a test resets
    // them.
    Event<> horn, reset, sirenOn, sirenOff, siren, music, fire;
    float steering = 0;
    float acceleration = 0;
    float climb = 0;
    bool braking = false;
    bool boosting = false;
    bool gearUp = false;
    bool gearDown = false;
};

/// A street with one driver, at one of the step lengths that the game uses.
class DriverTest : public testing::TestWithParam<float>
{
public:
    DriverTest()
    {
        game.clock().SetStepLength(GetParam());
        // Seven boxes of 50 m make a street from z = -75 to 275 with its top at y = 0.
        for (int z = -1; z < 6; ++z)
        {
            Object& ground = game.world().Create("ground");
            ground.SetTag("street");
            ground.SetLayer(game.layers().Number("Ground"));
            ground.SetPosition({0, -0.5f, float(z) * 50});
            ground.Add<BoxCollider>().size = {50, 1, 50};
        }
    }
    Object& Make(std::string_view name)
    {
        // The result of the search is dereferenced unchecked, so the name must be that of an
        // existing template.
        return game.world().Instantiate(*game.assets().FindTemplate(name), {0, 0.6f, 0}, {});
    }
    // The handle is tied to the life of the component, which the world owns.
    Handle<IVehicleInput> driver() { return Handle<IVehicleInput>(&wishes, wishes.life()); }
    // Frames last 1/60 s whatever the physics step is, so a frame need not hold a whole number of
    // steps.
    void Run(float seconds) { game.Frames(RoundToInt(seconds * 60), 1.0 / 60); }

    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    // Made in the world of game, which therefore has to be declared first.
    Wishes& wishes = game.world().Create("driver").Add<Wishes>();
};

} // namespace game
