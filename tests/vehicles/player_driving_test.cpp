/*
 * Plays the driver through the real interface: fingers press the controls on the screen, and the
 * tests look at the vehicle, the camera, the dashboard and the player's health. Park sets a
 * vehicle down, GetIn seats the player without the button, and Hold, LetGo and Tap work the
 * controls with one finger. The controls leave their state in the static fields of
 * VehicleInputSystem, called Hub here, where several tests read it.
 */
#include "core/helpers/palette.h"
#include "core/time/time_scale_provider.h"
#include "flow/damage/damage.h"
#include "flow/inventory/items.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "platform/interface/interface.h"
#include "platform/scene/layers.h"
#include "platform/sound/audio.h"
#include "platform/ways/navmesh.h"
#include "player/health/health_manager.h"
#include "tests/flow/game_play.h"
#include "tests/vehicles/plain_vehicle.h"
#include "vehicles/camera/vehicle_camera.h"
#include "vehicles/controls/vehicle_input_system.h"
#include "vehicles/vehicle_enterable_view.h"
#include "vehicles/views/vehicle_weapon_view.h"

#include <cmath>

using namespace game;
using Hub = VehicleInputSystem;

namespace
{

/// The player drives, with his fingers on the screen.
struct PlayerDriving : GamePlay
{
    // Runs after each test, so a failure that was merely logged on the way fails the test too.
    ~PlayerDriving() override { EXPECT_EQ(game.log().failures(), 0); }

    Object& Park(const char* name, Vector3 place)
    {
        Object& vehicle = game.world().Instantiate(*game.assets().FindTemplate(name), place, {});
        // Thirty frames let the vehicle drop onto its wheels before anything is asked of it.
        game.Frames(30, Frame);
        return vehicle;
    }
    void GetIn(Object& vehicle)
    {
        root->playerMachine().TryEnterVehicle(vehicle.Find<IEnterableVehicle>());
        game.Frames(3, Frame);
        // A failed ASSERT leaves just this function; the calling test goes on.
        ASSERT_TRUE(root->playerHandler().IsDriver());
    }
    Object& Hud(const std::string& path) { return *root->object().FindChild("DrivingHud/" + path); }
    std::string Text(const char* name) { return Hud(std::string("Area/Dashboard/") + name).Find<Label>()->text(); }
    // Presses the middle of the control and moves the finger by the offset one frame later, as a
    // stick needs a press before a pull. The finger stays down until LetGo. Since it is always
    // finger 1, one control has to be released before the next is held.
    void Hold(const char* control, Vector2 offset = {})
    {
        const Element* const element = game.interface().FindTouchable(control);
        ASSERT_TRUE(element) << control;
        const Vector2 middle = element->placement().center();
        game.input().FingerDown(1, middle);
        game.Frame(Frame);
        game.input().FingerMoved(1, middle + offset);
        game.Frame(Frame);
    }
    void LetGo()
    {
        game.input().FingerUp(1);
        // The frames let the interface take in the release before a test looks at its effect.
        game.Frames(2, Frame);
    }
    void Tap(const char* control)
    {
        Hold(control);
        LetGo();
    }
};

/// A vehicle that stands still and shows what it is told.
struct ShownVehicle : PlainVehicle, IVehicleTachometer
{
    int GetCurrentGear() const override { return gear; }
    float GetMotorRpm() const override { return 0; }
    float GetPowerShift() const override { return 0; }
    bool HasPowerShift() const override { return false; }
    bool IsAutomaticGear() const override { return automatic; }
    bool IsNeutralGear() const override { return neutral; }
    // These fields are what the dashboard gets to see; the test combines them freely, even in ways
    // no gearbox would.
    int gear = 0;
    bool automatic = true;
    bool neutral = false;
    REFLECTED(ShownVehicle)
};
REFLECT(ShownVehicle, PlainVehicle) {}

} // namespace

TEST_F(PlayerDriving, GetInDriveBrakeHonkAndGetOut)
{
    // Close in front of the player, so that the button for getting in is offered.
    Object& car = Park("DeliveryVan", player().position() + Vector3{0.3f, -0.4f, 4});
    Tap("VehicleEnterButton");
    ASSERT_TRUE(root->playerHandler().IsDriver());

    Hold("VehicleJoystick", {0, 60});
    game.Frames(120, Frame);
    EXPECT_GT(car.Find<Body>()->velocity().z, 5);
    LetGo();
    // The stick must fall back to zero on release, or the van would keep its throttle while it is
    // meant to brake.
    EXPECT_EQ(Hub::Vertical, 0);
    Hold("BrakeButton");
    game.Frames(120, Frame);
    EXPECT_LT(Length(car.Find<Body>()->velocity()), 1);
    LetGo();

    Tap("HornButton");
    EXPECT_TRUE(car.FindChild("Sounds/Horn")->Find<AudioSource>()->playing());
    Tap("VehicleExitButton");
    EXPECT_FALSE(root->playerHandler().IsDriver());
    // He must stand beside the van, between 1.2 and 2.4 metres from its middle, neither inside it
    // nor far off.
    EXPECT_NEAR(Distance(player().position(), car.position()), 1.8f, 0.6f);
    EXPECT_FALSE(game.interface().FindTouchable("VehicleJoystick"));
}

TEST_F(PlayerDriving, LowCarsAreEnteredWithoutLookingDown)
{
    // The camera is left as it is: the button has to appear without a look down at the low body.
    Park("SportsCar", player().position() + Vector3{0, -0.4f, 3.5f});
    EXPECT_TRUE(game.interface().FindTouchable("VehicleEnterButton"));
}

TEST_F(PlayerDriving, WhoGetsOutAtSpeedTumblesAndIsNotRunOver)
{
    Object& car = Park("Sedan", {10, 0.6f, 10});
    const HealthManager& health = *player().Find<HealthManager>();
    for (const float speed : {5.0f, 14.0f, 30.0f})
    {
        GetIn(car);
        // Each round starts from the same place with the speed given outright, so the run-up plays
        // no part.
        car.SetPose({10, 0.6f, -40}, {});
        car.Find<Body>()->SetVelocity({0, 0, speed});
        game.Frame(Frame);
        Tap("VehicleExitButton");
        ASSERT_FALSE(root->playerHandler().IsDriver());
        const float start = player().position().z;
        game.Frames(240, Frame);
        EXPECT_EQ(health.health(), 100) << speed;
        // Above 6 metres a second he tumbles on as if braked by 10 metres a second squared, v * v
        // / 20: 9.8 metres at 14 and 45 at 30. At 5 he stays about where he got out.
        EXPECT_NEAR(player().position().z - start, speed > 6 ? speed * speed / 20 : 0, 3) << speed;
    }
}

TEST_F(PlayerDriving, FrontsRunPeopleOverAndSidesDoNot)
{
    struct Case
    {
        /// Of the car's middle, from his.
        Vector3 place;
        Vector3 velocity;
        // Bounds for the health lost, out of 100.
        int least;
        int most;
    };
    Object& car = Park("Sedan", {20, 0.6f, 20});
    HealthManager& health = *player().Find<HealthManager>();
    const Vector3 start = player().position();
    // The first two meet him with the front, in the middle and 0.7 metres aside. The next two
    // brush past with the flank while drifting slightly towards him and may cost 10 at most. The
    // last one is thrown at him sideways at 5 metres a second, which does hurt, though less than
    // the front.
    for (const Case& blow : {Case{{0, 0, -2.8f}, {0, 0, 8.4f}, 60, 70},
                             {{0.7f, 0, -2.8f}, {0, 0, 8.4f}, 60, 70},
                             {{1.4f, 0, -1}, {-0.8f, 0, 8.4f}, 0, 10},
                             {{1.4f, 0, -2}, {-0.8f, 0, 2.5f}, 0, 10},
                             {{1.4f, 0, 0}, {-5, 0, 0}, 30, 45}})
    {
        // A blow soon after another one does not hurt.
        game.Frames(150, Frame);
        health.Heal();
        root->playerHandler().Teleport(start, {});
        game.Frames(10, Frame);
        // Taken after the teleport has settled, so the car is placed from where he really stands.
        const Vector3 place = player().position() + blow.place;
        car.SetPose({place.x, 0.6f, place.z}, {});
        for (int i = 0; i < 20; ++i)
        {
            // Given anew in each frame, so that neither friction nor the blow itself slows the car
            // during the contact.
            car.Find<Body>()->SetVelocity(blow.velocity);
            game.Frame(Frame);
        }
        EXPECT_GE(100 - health.health(), blow.least) << blow.place.x << ' ' << blow.place.z;
        EXPECT_LE(100 - health.health(), blow.most) << blow.place.x << ' ' << blow.place.z;
        // Out of the way, so that the wait at the start of the next round passes without another
        // touch.
        car.SetPose({20, 0.6f, 20}, {});
    }
}

TEST_F(PlayerDriving, ResetsFreeWhoIsWedgedInAndMoveNobodyElse)
{
    // On which helicopters know that they stand.
    Object& field = game.world().Create("Field");
    field.SetLayer(game.layers().Number("Ground"));
    // Centred on the origin, so its top is at 0.11 and it reaches 45 metres each way, well past
    // the place of the vehicles.
    field.Add<BoxCollider>().size = {90, 0.22f, 90};
    game.world().Create("Ways").Add<NavMeshes>();
    for (const char* const name : {"Sedan", "OldSaloon", "Helicopter"})
    {
        Object& vehicle = Park(name, {20, 1.1f, 20});
        GetIn(vehicle);
        // Raises the reset the given number of times, 12 frames apart, waits until things are
        // quiet and returns how far the vehicle went over the ground, height left out.
        const auto reset = [&](int times) {
            const Vector3 place = vehicle.position();
            for (int i = 0; i < times; ++i)
            {
                Hub::OnResetVehicle.Raise();
                game.Frames(12, Frame);
            }
            game.Frames(90, Frame);
            return Length(Flat(vehicle.position() - place));
        };
        EXPECT_LT(reset(15), 1) << name << " on open ground";
        // The long wait keeps the resets on open ground apart from the single one between the
        // walls.
        game.Frames(900, Frame);
        Object& walls = game.world().Create("Walls");
        for (const float side : {-1.0f, 1.0f})
        {
            // The walls are 1 metre thick with middles at x = 18 and 22, which leaves a gap of 3
            // metres around the vehicle at x = 20.
            BoxCollider& wall = walls.Add<BoxCollider>();
            wall.center = {20 + side * 2, 1, 20};
            wall.size = {1, 2, 6};
        }
        EXPECT_LT(reset(1), 1) << name << " may get on by himself";
        // Repeated resets between the walls must carry it away; more than 3 metres, and upright.
        EXPECT_GT(reset(15), 3) << name;
        EXPECT_LT(Angle(vehicle.up(), Vector3::Up), 5) << name;
        root->playerMachine().TryLeaveVehicle(VehicleExitReason::PlayerInput);
        game.Frames(30, Frame);
        // The next vehicle is parked at the same spot and has to find it empty.
        vehicle.Destroy();
        walls.Destroy();
    }
}

TEST_F(PlayerDriving, NoHeldControlOutlivesAPause)
{
    GetIn(Park("Sedan", {10, 0.6f, 10}));
    Hold("BoostButton");
    EXPECT_TRUE(Hub::Shifting);
    // The finger is still on the button here, so the pause alone has to clear the control; it is
    // lifted only afterwards.
    services.timeScaleProvider().OnPauseEvent.Raise();
    EXPECT_FALSE(Hub::Shifting);
    LetGo();

    // A finger beside the controls turns the camera as it last moved, until it lifts or moves again.
    game.input().FingerDown(5, {500, 400});
    game.Frame(Frame);
    game.input().FingerMoved(5, {520, 400});
    game.Frames(60, Frame);
    // Sixty frames after the finger last moved the value still stands, as a resting finger keeps
    // the camera turning.
    EXPECT_NEAR(Hub::CameraDeltaY, -36, 0.1f);
    game.input().FingerDown(6, {520, 300});
    game.Frame(Frame);
    game.input().FingerMoved(6, {400, 300});
    game.Frames(30, Frame);
    EXPECT_NEAR(Hub::CameraDeltaY, -36, 0.1f) << "the second finger waits";
    // No finger is lifted in the input; losing the focus has to end the turn for both of them.
    game.input().LoseFocus();
    game.Frames(60, Frame);
    EXPECT_NEAR(Hub::CameraDeltaY, 0, 0.1f);
}

TEST_F(PlayerDriving, TheCameraFollowsAndTheDashboardShows)
{
    Object& object = game.world().Create("Vehicle");
    object.SetPosition({0, 1, 20});
    ShownVehicle& vehicle = object.Add<ShownVehicle>();
    // A single view, so one tap on the camera button leads to the seat and the next one back
    // outside.
    vehicle.views = {game.world().Create("Seat")};
    vehicle.views[0]->SetPosition({0.5f, 2, 21});
    VehicleEnterableView& doors = object.Add<VehicleEnterableView>();
    doors.exitPoint = game.world().Create("Exit");
    GetIn(object);
    VehicleCamera& rig = *game.world().Find<VehicleCamera>();
    const VirtualCamera& camera = *rig.object().Find<VirtualCamera>();
    // Measured from a point 1.6 metres above the vehicle, which stands at y = 1. The camera keeps
    // 6 metres from it while nothing is in the way.
    const auto away = [&] { return Distance(rig.object().position(), {0, 2.6f, 20}); };
    EXPECT_NEAR(away(), 6, 0.01f);
    EXPECT_NEAR(rig.object().eulerAngles().x, 12, 0.1f);
    EXPECT_EQ(camera.fieldOfView, 60);

    struct Shown
    {
        float speed;
        int gear;
        bool automatic;
        bool neutral;
        const char* text;
    };
    // An automatic shows N at rest, even in gear 3, while gear 0 shows R even when neutral is set
    // as well. A manual box shows R in gear 0 at rest, and N when it is neutral in gear 2.
    for (const Shown& shown : {Shown{0, 3, true, false, "N"},
                               {12.7f, 0, true, true, "R"},
                               {30, 2, true, false, "2"},
                               {0, 0, false, false, "R"},
                               {30, 2, false, true, "N"},
                               {300, 4, false, false, "4"}})
    {
        vehicle.speed = shown.speed;
        vehicle.gear = shown.gear;
        vehicle.automatic = shown.automatic;
        vehicle.neutral = shown.neutral;
        game.Frame(Frame);
        EXPECT_EQ(Text("Gear"), shown.text);
        // The speed is cut and not rounded: 12.7 shows as 12.
        EXPECT_EQ(Text("Speed"), std::to_string(int(shown.speed)));
        // The door icon changes its colour above a speed of 20, so the row with 12.7 still has the
        // active one and those with 30 do not.
        EXPECT_EQ(Hud("VehicleExitButton/Icon").Find<Image>()->color(),
                  shown.speed <= 20 ? Palette::ActiveButtonColor : Palette::RegularButtonColor);
    }
    // The last row left the speed at 300, which widens the view from the 60 degrees at rest.
    EXPECT_EQ(camera.fieldOfView, 90);

    // A wall behind it pulls the camera in, before the frames of its windows; neither another car nor an awning does.
    const auto build = [&](const char* layer, float place) {
        Object& wall = game.world().Create(layer);
        wall.SetLayer(game.layers().Number(layer));
        wall.SetPosition({0, 2, place});
        wall.Add<BoxCollider>().size = {10, 10, 1};
        game.Frames(5, Frame);
    };
    // Both boxes stand between the camera, near z = 14, and the vehicle at z = 20, so they would
    // pull it in if their layers counted.
    build("Vehicles", 17);
    build("CameraOnly", 17);
    EXPECT_NEAR(away(), 6, 0.01f);
    build("ImportantBuildings", 16);
    // The near face of the wall is at z = 16.5, 3.5 metres from the vehicle. Along a line sloping
    // by 12 degrees that makes about 3.58, and the camera stops some 0.4 before it.
    EXPECT_NEAR(away(), 3.18f, 0.1f);

    Tap("VehicleCameraButton");
    EXPECT_EQ(rig.object().position(), vehicle.views[0]->position());
    Tap("VehicleCameraButton");
    game.Frames(5, Frame);
    EXPECT_NEAR(away(), 3.18f, 0.1f);

    // After a look to the side it springs back behind the vehicle.
    const auto turn = [&] { return std::abs(std::remainder(rig.object().eulerAngles().y, 360.0f)); };
    game.input().FingerDown(5, {500, 400});
    game.Frame(Frame);
    game.input().FingerMoved(5, {510, 400});
    game.Frames(30, Frame);
    game.input().FingerUp(5);
    game.Frames(120, Frame);
    // The look is kept for a while after the finger has gone; 120 frames later the camera is still
    // turned, and 300 more bring it back.
    EXPECT_GT(turn(), 20);
    game.Frames(300, Frame);
    EXPECT_LT(turn(), 1);
}

TEST_F(PlayerDriving, TheCameraStaysOffAWallThatItLooksAlong)
{
    GetIn(Park("Sedan", {0, 0.6f, 20}));
    const Object& camera = game.world().Find<VehicleCamera>()->object();
    Object& wall = game.world().Create("Wall");
    wall.SetLayer(game.layers().Number("ImportantBuildings"));
    wall.Add<BoxCollider>().size = {1, 10, 40};
    // Degrees between the wall and the car, which stands beside it.
    for (const float slant : {15.0f, 20.0f, 30.0f})
    {
        const Quaternion rotation = AngleAxis(slant, Vector3::Up);
        const Vector3 outwards = rotation * Vector3{-1, 0, 0};
        const Vector3 face{1.8f, 2, 20};
        // The middle lies half the thickness behind the face, so the point called face stays on
        // the surface at each slant.
        wall.SetPose(face - outwards * 0.5f, rotation);
        game.Frames(60, Frame);
        // The product with the outward direction is the distance square to the wall. It must stay
        // at 0.4 however flatly the camera looks along it, where a gap kept along the line of
        // sight would shrink.
        EXPECT_NEAR(Dot(camera.position() - face, outwards), 0.4f, 0.05f) << slant;
    }
}

TEST_F(PlayerDriving, AHelicopterHasASecondStick)
{
    Object& helicopter = Park("Helicopter", {0, 1.1f, 20});
    GetIn(helicopter);
    // The second stick belongs to the helicopter, which has no brake button on the screen.
    EXPECT_FALSE(game.interface().FindTouchable("BrakeButton"));
    Hold("SecondJoystick", {0, 60});
    game.Frames(240, Frame);
    EXPECT_GT(helicopter.position().y, 1.5f);
    LetGo();
    // The same stick pulled sideways must reach the steering, as upwards it reached the lift.
    Hold("SecondJoystick", {60, 0});
    EXPECT_GT(Hub::Horizontal, 0.5f);
    LetGo();
}

TEST_F(PlayerDriving, MountedWeaponsTakeTurns)
{
    Object& car = Park("Sedan", {0, 0.6f, 20});
    WeaponObject& item = game.assets().Add<WeaponObject>("Launcher");
    std::string shots;
    // A and B are primary weapons and s is the secondary one; the letters end up in shots in the
    // order of firing.
    for (const char* const name : {"A", "s", "B"})
    {
        Object& mount = game.world().Create(name);
        mount.SetParent(&car);
        mount.SetLocalPosition({0, 1, 1});
        Object& target = game.world().Create("Target");
        target.SetParent(&mount);
        target.SetLocalPosition({0, 1, 20});
        VehicleWeaponView& weapon = mount.Add<VehicleWeaponView>();
        weapon.weaponItem = &item;
        weapon.bulletTemplate = game.assets().FindTemplate("RocketProjectile")->Find<ThrowableBullet>();
        weapon.target = target;
        weapon.muzzle = mount;
        weapon.isSecondary = *name == 's';
        // With equal bounds the delay is exactly half a second, which makes the order of shots
        // predictable.
        weapon.minFireDelay = weapon.maxFireDelay = 0.5f;
        weapon.onFire.AddFor(car.life(), [&shots, name] { shots += name; });
    }
    // Nobody sits in the car yet, so its weapons offer no button.
    EXPECT_FALSE(Hud("VehicleFireButton").active());
    GetIn(car);
    for (int i = 0; i < 4; ++i)
        Tap("VehicleFireButton");
    // Four quick taps give two shots: A fires, then B, and the other two taps find both waiting
    // out their delay.
    EXPECT_EQ(shots, "AB") << "both are still hot";
    game.Frames(30, Frame);
    Tap("VehicleFireButton");
    EXPECT_EQ(shots, "ABA");
    Hold("VehicleSecondFireButton");
    // Held down, the button fires again as soon as the delay is over, which gives two shots in 50
    // frames. The primary weapons stay silent meanwhile.
    game.Frames(50, Frame);
    LetGo();
    EXPECT_EQ(shots, "ABAss");

    car.Find<IDamage>()->DoDamage(10000, {}, false);
    game.Frames(60, Frame);
    // The wreck must not add a shot of its own.
    EXPECT_EQ(shots, "ABAss");
}
