/*
 * Starts the whole game and checks that its settings suit whoever draws the picture, take effect
 * at once and are kept. The first tests start a Game for each case and compare what is in force
 * with what is stored. The others use a fixture that opens the settings screen through an event,
 * touches its controls by their path and reads its labels. What a touch changes is then checked in
 * the rendering, the clock, the language and the storage.
 */
#include "core/settings/settings_screen.h"

#include "core/saving/save_machine.h"
#include "core/settings/settings_provider.h"
#include "core/start/bootstrapper.h"
#include "core/start/provider_container.h"
#include "platform/game.h"
#include "platform/picture/render.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <tuple>

using namespace game;

namespace
{

/// The whole game as it starts, with its settings screen.
struct Settings : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    // Not owned here: ProviderContainer::Instance holds it, and it is there once the bootstrapper
    // has run.
    ProviderContainer* container = nullptr;

    Settings()
    {
        // The tests compare English labels and expect French as the next language, so the language
        // must be fixed before the start.
        game.localisation().SetLanguage(Language::English);
        Bootstrapper::BeforeSceneLoadedExecute(game);
        container = ProviderContainer::Instance.get();
        // It would load the city, which ends the screens of the scene before.
        container->SetEnabled(false);
    }
    // Fires the event and gives the screen two frames to appear. The handle is empty when none
    // did.
    Handle<SettingsScreen> Open()
    {
        container->eventMachine().FireSettingsShow(SettingsShowContext::Gameplay);
        game.Frames(2, 0.1);
        return game.world().Find<SettingsScreen>();
    }
    /// Touches the control of that path in the screen.
    void Tap(const char* path)
    {
        // The path must lead to an object with an Element, as the result is used unchecked.
        // Pressing and releasing one pointer at the same spot makes the touch.
        const Element& control =
            *game.world().FindObject(std::string("SettingsScreen/Area/Panel/") + path)->Find<Element>();
        game.interface().PointerDown(1, control.placement().center());
        game.interface().PointerUp(1);
    }
    std::string TextOf(const char* path)
    {
        return game.world().FindObject(std::string("SettingsScreen/Area/Panel/") + path)->Find<Label>()->text();
    }
};

} // namespace

TEST(FirstSettings, SuitWhoDraws)
{
    const auto start = [](DrawnBy drawnBy) {
        Game game({.assets = ASSETS_FOLDER});
        game.rendering().drawnBy = drawnBy;
        Bootstrapper::BeforeSceneLoadedExecute(game);
        const RenderingSettings& picture = game.rendering().settings;
        // The order is quality, shadows, frame rate and stored quality. The tuple holds copies, so
        // it outlives the Game of this call.
        return std::tuple(picture.quality, picture.shadows, game.clock().targetFrameRate(),
                          ProviderContainer::Instance->saveMachine().settingsStorage().GetData()->quality);
    };
    EXPECT_EQ(start(DrawnBy::Processor), std::tuple(0, false, 30, 0));
    EXPECT_EQ(start(DrawnBy::GraphicsCard), std::tuple(2, true, 60, 2));
    // Here the picture has quality 2 while the storage keeps 0, so this choice holds for the
    // running game alone.
    EXPECT_EQ(start(DrawnBy::ProcessorAtLeisure), std::tuple(2, true, 30, 0)) << "not kept";
}

TEST(FirstSettings, AreChosenByWhoDrawsFirstAndThenByThePlayer)
{
    const TemporaryFolder data;
    // Each start shares the folder, so it finds what the one before saved. The quality is read
    // before the player acts, and so shows what the start itself chose.
    const auto start = [&](DrawnBy drawnBy, const std::function<void(SettingsProvider&)>& play) {
        Game game({.assets = ASSETS_FOLDER, .data = data.path()});
        game.rendering().drawnBy = drawnBy;
        Bootstrapper::BeforeSceneLoadedExecute(game);
        const int quality = game.rendering().settings.quality;
        play(ProviderContainer::Instance->settingsProvider());
        ProviderContainer::Instance->saveMachine().SaveAll();
        return quality;
    };
    // The quality is 0 already, so setting it to 0 is no choice by the player. That is why the
    // next start on a graphics card may still go up to 2.
    EXPECT_EQ(start(DrawnBy::Processor, [](SettingsProvider& settings) { settings.SetQuality(0); }), 0);
    EXPECT_EQ(start(DrawnBy::GraphicsCard,
                    [](SettingsProvider& settings) {
                        settings.SetQuality(0);
                        settings.SetFPS(30);
                        settings.SetShadowsState(false);
                    }),
              2)
        << "nobody had chosen";
    // In the start before, the player went from 2 down to 0. That is a real choice, and the
    // graphics card no longer overrides it.
    EXPECT_EQ(start(DrawnBy::GraphicsCard, [](SettingsProvider&) {}), 0) << "he wants it so";
}

TEST_F(Settings, HoldAtOnceAndAreKept)
{
    const RenderingSettings& picture = game.rendering().settings;
    EXPECT_EQ(game.clock().targetFrameRate(), 30);
    EXPECT_FALSE(picture.shadows);
    for (const FPSOption& option : container->settingsProvider().GetData().fpsOptions)
    {
        // The physics steps that fit into one frame must be a whole number: 30 frames a second
        // with a step of 1/60 s would give 2.
        const float steps = 1 / (float(option.fps) * option.fixedTimeStep);
        EXPECT_NEAR(steps, std::round(steps), 0.00001f) << "some frames would have fewer steps than others";
    }
    ASSERT_TRUE(Open());
    EXPECT_EQ(game.clock().timeScale(), 0);
    EXPECT_EQ(TextOf("Quality/Options/Value"), "Low");

    // Going back from the first option wraps round to the last, from Low to High.
    Tap("Quality/Options/Previous");
    Tap("FrameRate/Options/Next");
    Tap("Shadows/Options/Next");
    Tap("Effects/Options/Next");
    EXPECT_EQ(picture.quality, 2);
    EXPECT_EQ(game.clock().targetFrameRate(), 60);
    EXPECT_TRUE(picture.shadows);
    EXPECT_FALSE(picture.postProcessing);
    EXPECT_EQ(TextOf("Quality/Options/Value"), "High");
    Tap("Language/Options/Next");
    EXPECT_EQ(game.localisation().language(), Language::French);
    // The open screen must change its texts together with the language.
    EXPECT_EQ(TextOf("Quality/Options/Value"), "Haute");

    Storage<SettingsStorage>& storage = container->saveMachine().settingsStorage();
    // Loading again without a SaveAll shows that the touches themselves had the values written.
    storage.Load();
    EXPECT_EQ(storage.GetData()->quality, 2);
    EXPECT_EQ(storage.GetData()->languageCode, "fr");
}

TEST_F(Settings, OpenOnceAndCloseWithoutLosingTheSensitivity)
{
    SettingsProvider& settings = container->settingsProvider();
    settings.SetSensitivity(17);
    const Handle<SettingsScreen> screen = Open();
    // Setting up the control while the screen opens must not write another value over the 17.
    EXPECT_EQ(settings.GetSensitivity(), 17);
    EXPECT_EQ(TextOf("Sensitivity/Value"), "17");
    // A second event while the screen is open gives the same screen, not another on top.
    EXPECT_EQ(Open(), screen);
    Tap("Close");
    game.Frames(3, 0.1);
    EXPECT_FALSE(screen);
    EXPECT_EQ(game.clock().timeScale(), 1);
    EXPECT_TRUE(Open());
}

TEST_F(Settings, BearUselessValuesAndListsWithoutOptions)
{
    SettingsProvider& settings = container->settingsProvider();
    // The 0 is put straight into the storage, past the provider, as a damaged save might hold it.
    // Initialize must fall back to 30.
    container->saveMachine().settingsStorage().GetData()->fps = 0;
    settings.Initialize(container->timeScaleProvider(), container->eventMachine());
    EXPECT_EQ(game.clock().targetFrameRate(), 30);
    // The lists are emptied before the screen opens. Touching a control without options must do no
    // harm, and the language control must still work after it.
    settings.GetData().boolOptions = std::vector<BoolOption>();
    settings.GetData().qualityOptions = std::vector<QualityOption>();
    EXPECT_TRUE(Open());
    Tap("Shadows/Options/Next");
    Tap("Language/Options/Next");
    EXPECT_EQ(game.localisation().language(), Language::French);
}
