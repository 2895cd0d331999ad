/*
 * Drives the developer panel through its inputs and buttons and checks the effect on the game
 * behind it: light, money, wanted level, battle pass and daily quests. The base fixture supplies
 * the running game and its services, and the panel is created from its template on top of them.
 * Most checks read the services or the city and not the panel, which proves that a control reaches
 * its target. The last test binds the phone's debug entry and expects both the entry and the panel
 * to be gone.
 */
#include "devtools/debug_panel.h"

#include "core/saving/records.h"
#include "core/start/registration_provider.h"
#include "core/start/scene_provider.h"
#include "flow/game_play_bindings.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "platform/interface/text_input.h"
#include "platform/interface/widgets.h"
#include "platform/picture/render.h"
#include "platform/services/device.h"
#include "tests/flow/game_play.h"
#include "tests/progression/services.h"
#include "ui/phone/app_debug.h"
#include "ui/phone/phone_screen.h"
#include "world/atmosphere/day_night_cycle_handler.h"
#include "world/atmosphere/day_night_settings.h"
#include "world/city_module.h"

using namespace game;

namespace
{

struct DeveloperPanel : GamePlay
{
    static bool Has(const Handle<Label>& label, const char* text)
    {
        return label->text().find(text) != std::string::npos;
    }
    // Fetches the data anew on each call, so that a check made after Load sees what was loaded.
    BattlePassStorage& seasons() { return *services.saveMachine().battlePassStorage().GetData(); }

    DebugPanel& panel = *game.world().Instantiate(*game.assets().FindTemplate("DebugPanel")).Find<DebugPanel>();
};

} // namespace

TEST_F(DeveloperPanel, TellsOfThePlayerAndWorksOnTheCity)
{
    EXPECT_FALSE(panel.content->active());
    // These seconds are midnight UTC on 1 December 2025, the date expected in the text. They are
    // set before Show, after which the text is read.
    services.saveMachine().segmentationStorage().GetData()->SetDateBannerActivation(1764547200);
    panel.Show();
    EXPECT_TRUE(Has(panel.statsText, "\nrw_completed: 0\nrw_paid: 0\n"));
    EXPECT_TRUE(Has(panel.segmentationStats, "Timer banner disabled before UTC date: 12/1/2025 12:00:00 AM\n"));
    panel.OnCopyUserId();
    EXPECT_EQ(game.device().clipboard(), services.registrationProvider().GetId());

    const DayNightCycleBindings& light = root->city().dayNightCycleBindings;
    // The exposure slider moves in tenths, so 5 means 0.5; the sunlight slider below passes its
    // value on unscaled.
    panel.exposure.slider->SetValue(5);
    EXPECT_FLOAT_EQ(light.globalVolume->applied().postExposure, 0.5f);
    EXPECT_EQ(panel.exposure.label->text(), "Exposure (0.5)");
    panel.exposureToggle->SetOn(false);
    EXPECT_EQ(light.globalVolume->applied().postExposure, 0);
    panel.sunLightIntensity.slider->SetValue(0.25f);
    EXPECT_FLOAT_EQ(light.mainLight->intensity, 0.25f);

    // Text that is no number and a number too large for an int add nothing, while a negative one
    // is taken off: 500 - 100 = 400.
    for (const char* const amount : {"500", "much", "99999999999", "-100"})
    {
        panel.moneyInputField->SetText(amount);
        panel.OnAddMoney();
    }
    EXPECT_EQ(services.inventoryMachine().GetMoneyAmount(), 400);

    panel.wantedLevelUpButton->onClick.Raise();
    const int first = root->machine().wantedState().level();
    panel.wantedLevelUpButton->onClick.Raise();
    EXPECT_TRUE(root->machine().wantedState().isActive());
    EXPECT_EQ(root->machine().wantedState().level(), first + 1);
}

TEST_F(DeveloperPanel, UnlocksFinishesAndWipesTheBattlePass)
{
    panel.OnUnlockBp();
    // Without a running season there is nothing to unlock, and no empty record may be left behind.
    EXPECT_TRUE(seasons().seasons.empty()) << "no season runs";
    panel.dailyQuestsCompleteAllButton->onClick.Raise();

    ConfigureBattlePass(game, services, Winter);
    panel.OnUnlockBp();
    ASSERT_EQ(seasons().seasons.size(), 1u);
    const BpSeasonData& season = *services.battlePassProvider().GetDataProvider().GetActiveSeason();
    EXPECT_EQ(seasons().seasons[0].level, season.lastLevel());
    EXPECT_TRUE(services.inventoryMachine().settings().HasNoAds());

    const DailyQuestsProvider& quests = services.dailyQuestsProvider();
    // With no quests at all the comparison below would hold as 0 = 0 and prove nothing.
    ASSERT_GT(quests.GetQuestsTotalCount(), 0);
    panel.dailyQuestsCompleteAllButton->onClick.Raise();
    EXPECT_EQ(quests.GetQuestsCompleteCount(), quests.GetQuestsTotalCount());

    // Puts the season into the saved data first, so that the wipe has something to remove.
    services.saveMachine().SaveAll();
    panel.battlePassWipeDataButton->onClick.Raise();
    // Leaving the scene is a moment at which data could be saved. Loading afterwards shows whether
    // the wiped season was written back.
    services.sceneProvider().OnLeavingEvent.Raise();
    services.saveMachine().battlePassStorage().Load();
    EXPECT_TRUE(seasons().seasons.empty()) << "the end of the scene has saved nothing";
}

TEST_F(DeveloperPanel, NeverReachesAPlayer)
{
    PhoneScreen& phone = *root->bindings->uiGameBindings.phoneScreen;
    EXPECT_FALSE(phone.debug);
    phone.debug = game.world().Create("Debug").Add<Button>();
    AppDebug::Bind(phone, panel);
    EXPECT_FALSE(phone.debug);
    // Inactive objects are searched too, so a panel that was merely hidden would be found.
    EXPECT_FALSE(game.world().Find<DebugPanel>(Inactive::Included));
}
