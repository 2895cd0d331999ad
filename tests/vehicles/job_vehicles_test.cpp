#include "flow/damage/damage.h"
#include "jobs/job_interactions.h"
#include "player/detectors/hint.h"
#include "tests/vehicles/wishes.h"
#include "vehicles/jobs/specialized_vehicles.h"
#include "world/interactions/interactive_menu.h"

#include <cmath>

using namespace game;

namespace
{

struct Patient : IVehiclePassenger
{
    const Life& life() const override { return own; }
    Vector3 GetPosition() const override { return {}; }
    // An empty seat handle counts as not being in, so the flag also shows that the vehicle really
    // gave a seat.
    void OnEnterVehicle(const Handle<RigUniversal>& seat) override { isIn = bool(seat); }
    void OnExitVehicle() override { isIn = false; }
    OwnLife own;
    bool isIn = false;
};

struct Driver : IVehicleDriver
{
    const Life& life() const override { return own; }
    Handle<IVehicleInput> GetVehicleInput() const override { return input; }
    // Does nothing, as the taxi test watches the vehicle's hint and not its driver.
    void OnExitVehicle() override {}
    bool CanForceExitVehicle() const override { return true; }
    OwnLife own;
    Handle<IVehicleInput> input;
};

using JobVehicles = DriverTest;

} // namespace

TEST_P(JobVehicles, OfferTheirJobWhileNobodyDrivesThem)
{
    Object& object = Make("Taxi");
    const Hint& hint = *object.Find<TaxiVehicle>()->hint;
    const auto shown = [&] { return hint.object().active(); };
    EXPECT_EQ(object.Find<InteractiveMenu>()->GetEventId(), "mini_taxi");
    EXPECT_EQ(object.Find<InteractiveMenu>()->GetMenuType(), MenuType::MiniGameInteraction);
    EXPECT_EQ(object.Find<MiniGameInteraction>()->miniGameType, MiniGameType::Taxi);
    EXPECT_TRUE(shown());

    // One that has a menu keeps it.
    object.SetActive(false);
    // Switching the object off and on starts it anew, which must not add a second menu; the loop
    // below counts them by type.
    object.SetActive(true);
    int menus = 0;
    for (int i = 0; i < object.componentCount(); ++i)
        menus += dynamic_cast<InteractiveMenu*>(&object.component(i)) ? 1 : 0;
    EXPECT_EQ(menus, 1);

    Driver somebody;
    somebody.input = driver();
    IEnterableVehicle& doors = *object.Find<IEnterableVehicle>();
    doors.Enter(somebody);
    EXPECT_FALSE(shown());
    doors.Exit();
    EXPECT_TRUE(shown());
    doors.Enter(somebody);
    // The taxi is wrecked with its driver inside, so the exit that would otherwise show the hint
    // again must leave it hidden.
    doors.GetDamageSystem()->DoDamage(100000, {}, false);
    doors.Exit();
    EXPECT_FALSE(shown()) << "a wreck";
    // Repair alone does not bring the hint back; it returns when the next driver gets out.
    doors.GetDamageSystem()->ResetHealth();
    EXPECT_FALSE(shown());
    doors.Enter(somebody);
    doors.Exit();
    EXPECT_TRUE(shown());
}

TEST_P(JobVehicles, AnAmbulanceTakesOnePatientThroughItsDoors)
{
    Object& object = Make("AmbulanceVan");
    AmbulanceVehicle& ambulance = *object.Find<AmbulanceVehicle>();
    // The doors swing in mirror image: 110 degrees on the left, and on the right 250, which is
    // -110 taken round the circle.
    const auto angles = [&] {
        return std::pair(ambulance.rearDoorLeft->localEulerAngles().y, ambulance.rearDoorRight->localEulerAngles().y);
    };
    std::string told;
    ambulance.PrepareBoarding([&] { told += "open "; });
    Run(0.7f);
    EXPECT_NEAR(angles().first, 110, 0.1f);
    EXPECT_NEAR(angles().second, 250, 0.1f);
    // Closing is broken off after 0.2 seconds and the new opening after 0.1, so neither may
    // report. Just the first opening and the last closing run to their end, which gives "open
    // closed ".
    ambulance.PrepareUnboarding([&] { told += "closed "; });
    Run(0.2f);
    // Open again before they are closed, and closed at last: they stand as before.
    ambulance.PrepareBoarding([&] { told += "open "; });
    Run(0.1f);
    ambulance.PrepareUnboarding([&] { told += "closed "; });
    Run(0.6f);
    // A closed door may read 0.05 or 359.95; the remainder turns the latter into -0.05, so both
    // count as near zero.
    EXPECT_LT(std::abs(std::remainder(angles().first, 360.0f)), 0.1f);
    EXPECT_LT(std::abs(std::remainder(angles().second, 360.0f)), 0.1f);
    EXPECT_EQ(told, "open closed ");

    Patient first;
    Patient second;
    EXPECT_TRUE(ambulance.EnterPatient(first));
    // The refused patient must not be told of a seat either, and is let in once the first one has
    // left.
    EXPECT_FALSE(ambulance.EnterPatient(second));
    EXPECT_TRUE(first.isIn && !second.isIn);
    ambulance.ExitPatient(first);
    EXPECT_FALSE(first.isIn);
    EXPECT_TRUE(ambulance.EnterPatient(second));
}

INSTANTIATE_TEST_SUITE_P(Steps, JobVehicles, testing::Values(0.02f));
