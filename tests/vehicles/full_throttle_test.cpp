#include "tests/vehicles/wishes.h"
#include "vehicles/cars/jump_assist.h"

#include <cstdio>
#include <gtest/gtest.h>

using namespace game;

namespace
{

/// Every kind of vehicle with all of its throttle, by keys: the wheel is turned all the way or not at all.
class AtTheWheel : public DriverTest
{
public:
    AtTheWheel()
    {
        for (const float x : {-50.0f, 50.0f})
        {
            for (int z = -1; z < 6; ++z)
                Ground({x, -0.5f, float(z) * 50}, {50, 1, 50}, 0);
        }
    }
    Object& Ground(Vector3 middle, Vector3 size, float heading)
    {
        Object& ground = game.world().Create("ground");
        ground.SetTag("street");
        ground.SetLayer(game.layers().Number("Ground"));
        ground.SetPose(middle, AngleAxis(heading, Vector3::Up));
        ground.Add<BoxCollider>().size = size;
        return ground;
    }
    void Begin(const char* kind, Vector3 place, float heading)
    {
        if (car)
            car->Destroy();
        car = Handle<Object>(Make(kind));
        car->SetPose(place, AngleAxis(heading, Vector3::Up));
        car->Find<IVehicle>()->SetInput(driver());
        if (const Handle<JumpAssist> assist = car->Find<JumpAssist>())
            assist->SetEnabled(true);
        wishes.steering = wishes.acceleration = 0;
        Run(0.3f);
        wishes.acceleration = 1;
    }
    Body& body() const { return *car->Find<Body>(); }
    float speed() const { return Length(Flat(body().velocity())) * 3.6f; }
    void Reach(float kilometres)
    {
        for (int i = 0; i < 1500 && speed() < kilometres; ++i)
            Run(1.0f / 60);
    }
    /// Degrees by which it turns, right positive.
    float Turn(float seconds)
    {
        const float before = car->eulerAngles().y;
        Run(seconds);
        return Repeat(car->eulerAngles().y - before + 180, 360) - 180;
    }
    float slide() const { return Angle(Flat(car->forward()), Flat(body().velocity())); }

    Handle<Object> car;
};

constexpr const char* Kinds[] = {"Sedan", "DeliveryVan", "SportsCar", "ArmedBuggy", "PoliceCar", "Motorbike", "OldSaloon"};

TEST_P(AtTheWheel, ABendEndsWhenTheKeyIsLetGo)
{
    for (const char* const kind : Kinds)
    {
        SCOPED_TRACE(kind);
        for (const float kilometres : {50.0f, 110.0f})
        {
            Begin(kind, {0, 0.6f, -60}, 0);
            Reach(kilometres);
            wishes.steering = 1;
            const float tap = Turn(0.3f);
            wishes.steering = 0;
            const float after = Turn(1);
            const float later = Turn(1);
            wishes.steering = 1;
            Turn(0.3f);
            const float bend = Turn(0.7f) / 0.7f;
            const float slides = slide();
            wishes.steering = 0;
            const float end = Turn(0.7f);
            const float rest = Turn(0.7f);
            std::printf("%s %.0f: tap %.1f + %.1f + %.1f, bend %.0f deg/s slides %.0f, end %.1f rest %.1f slide %.0f\n", kind,
                        double(kilometres), double(tap), double(after), double(later), double(bend), double(slides),
                        double(end), double(rest), double(slide()));
        }
    }
}

TEST_P(AtTheWheel, NeitherKerbsNorEdgesOfTheGroundThrowAVehicle)
{
    for (const char* const kind : Kinds)
    {
        SCOPED_TRACE(kind);
        for (const float heading : {0.0f, 20.0f, 45.0f, 65.0f})
        {
            // Without a kerb only the edges between the boxes are met.
            const Handle<Object> kerb =
                heading == 0 ? nullptr : Handle<Object>(Ground({0, -0.35f, 60}, {160, 1, 20}, heading));
            Begin(kind, {-25, 0.6f, -20}, 25);
            const Vector3 ahead = car->forward();
            body().SetVelocity(ahead * 22);
            float blow = 0;
            float tilt = 0;
            float aside = 0;
            for (int i = 0; i < 180; ++i)
            {
                const Vector3 before = body().velocity();
                Run(1.0f / 60);
                blow = std::max(blow, Length(Flat(body().velocity() - before)));
                tilt = std::max(tilt, Angle(car->up(), Vector3::Up));
                aside = std::max(aside, Angle(Flat(body().velocity()), ahead));
            }
            std::printf("%s kerb %.0f: blow %.2f tilt %.0f aside %.1f speed %.0f\n", kind, double(heading), double(blow),
                        double(tilt), double(aside), double(speed()));
            if (kerb)
                kerb->Destroy();
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Steps, AtTheWheel, testing::Values(0.01f, 0.02f));

} // namespace
