#include "platform/game.h"
#include "platform/picture/render.h"
#include "world/atmosphere/day_night_cycle_handler.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// A day of 100 seconds with its evening at 50 and its night at 75.
struct DayNight : testing::Test
{
    static constexpr double Frame = 0.1;

    Game game;
    WorkerSettings worker;
    DayNightCycleManagerData data;
    DayNightCycleBindings bindings;
    Component& host = game.world().Create("Root").Add<Component>();
    std::optional<DayNightCycleHandler> day;
    std::vector<DayPeriod> periods;
    Subscription listening;

    DayNight()
    {
        worker.enabled = true;
        worker.rate = 1;
        data.cycleWorker = &worker;
        data.dayDuration = 100;
        data.transitionSpeed = 3;
        const EnvironmentLight sun{{1, 1, 1, 1}, 1, 1, LightShadows::Hard};
        data.dayParameters = {DayPeriod::Day, 0, {0, 120}, sun};
        data.eveningParameters = {DayPeriod::Evening, 0.5f, {0.5f, 40}, sun};
        data.nightParameters = {DayPeriod::Night, 0.75f, {1, -60}, {{1, 0, 0, 1}, 0, 0, LightShadows::None}};
        data.nightParameters.environmentLight = {{0, 0, 1, 1}, 0.2f};
        data.nightParameters.volume = {0.3f, 10};
        Object& scenery = game.world().Create("Scenery");
        bindings.globalVolume = scenery.Add<Volume>();
        bindings.skies = scenery.Add<Sky>();
        bindings.mainLight = game.world().Create("Sun").Add<Light>();
        bindings.backLight = game.world().Create("Moon").Add<Light>();
        bindings.lightDirection = bindings.mainLight->object();
        bindings.lightDirection->SetEulerAngles({10, 40, 0});
        day.emplace(host, bindings, data);
        listening = day->OnDayPeriodChanged.Subscribe([this](DayPeriod period) { periods.push_back(period); });
        day->Init();
        day->Starting();
    }
    void Run(double seconds) { game.Frames(RoundToInt(float(seconds / Frame)), Frame); }
    /// Of the sun about the horizontal axis, without the ambiguity of a rotation's angles.
    void ExpectSunAt(float angle) const
    {
        EXPECT_LT(Angle(bindings.lightDirection->rotation(), FromEuler({angle, 40, 0})), 0.5f) << angle;
    }
};

} // namespace

TEST_F(DayNight, PassesThroughItsPeriods)
{
    EXPECT_EQ(periods, std::vector{DayPeriod::Day});
    EXPECT_EQ(day->GetCurrentTime(), (DayNightTime{7, 0}));
    ExpectSunAt(120);
    Run(49);
    EXPECT_EQ(periods.size(), 1u);
    Run(1);
    EXPECT_EQ(day->GetCurrentTime(), (DayNightTime{19, 0}));
    // The worker looks once a second; then the blend takes its three.
    Run(2.5);
    EXPECT_EQ(day->GetCurrentDayPeriod(), DayPeriod::Day);
    EXPECT_LT(bindings.skies->timeOfDay, 0.5f);
    EXPECT_GT(bindings.skies->timeOfDay, 0.1f);
    Run(2.5);
    EXPECT_EQ(periods, (std::vector{DayPeriod::Day, DayPeriod::Evening}));
    EXPECT_FLOAT_EQ(day->GetLightRotation(), 40);
    ExpectSunAt(40);

    Run(26);
    EXPECT_EQ(periods.back(), DayPeriod::Night);
    EXPECT_FLOAT_EQ(bindings.skies->timeOfDay, 1);
    EXPECT_FLOAT_EQ(game.rendering().ambient.intensity, 0.2f);
    EXPECT_FLOAT_EQ(bindings.globalVolume->colorAdjustments.postExposure, 0.3f);
    ExpectSunAt(-60);

    Run(17);
    EXPECT_EQ(day->GetCurrentTime().Hours, 6);
    Run(8);
    EXPECT_EQ(periods, (std::vector{DayPeriod::Day, DayPeriod::Evening, DayPeriod::Night, DayPeriod::Day}));
    EXPECT_EQ(day->GetCurrentTime().Hours, 7 + int(day->GetCurrentTime().Hours > 7));
    // On round the world, not back.
    ExpectSunAt(-240);
}

TEST_F(DayNight, ShadowsGoOffWithTheirStrengthAndStayOff)
{
    EXPECT_EQ(bindings.mainLight->shadows, LightShadows::Hard);
    EXPECT_EQ(bindings.backLight->shadows, LightShadows::None);
    day->Stop();
    day->InstantTransition(data.nightParameters);
    EXPECT_EQ(bindings.mainLight->shadows, LightShadows::None);
    day->InstantTransition(data.nightParameters);
    EXPECT_EQ(bindings.mainLight->shadows, LightShadows::None);
    day->InstantTransition(data.eveningParameters);
    EXPECT_EQ(bindings.mainLight->shadows, LightShadows::Hard);
}

TEST_F(DayNight, StoppingItAlsoEndsABlend)
{
    Run(52.5);
    day->Stop();
    day->InstantTransition(data.nightParameters);
    Run(10);
    EXPECT_EQ(periods, (std::vector{DayPeriod::Day, DayPeriod::Night}));
    EXPECT_FLOAT_EQ(bindings.skies->timeOfDay, 1);
    day->Starting();
    Run(1);
    EXPECT_EQ(periods.back(), DayPeriod::Day) << "a new day";
    EXPECT_EQ(day->GetCurrentTime().Hours, 7);
}
