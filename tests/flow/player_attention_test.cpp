/*
 * Checks when PlayerAttention holds the player to be free and when it opens the windows that wait
 * for him. One test goes through a table of disturbances, each with a way to begin it and to end
 * it. The other queues several windows during a job and reads in what order and how far apart they
 * open.
 */
#include "flow/player_attention.h"

#include "core/time/time_scale_provider.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "platform/interface/interface.h"
#include "platform/interface/widgets.h"
#include "player/controls/input_manager.h"
#include "player/health/health_manager.h"
#include "tests/flow/game_play.h"
#include "world/units/spawn_manager.h"

using namespace game;

namespace
{

struct Attention : GamePlay
{
    PlayerAttention& attention = services.playerAttention();
    PlayerMachine& he = root->playerMachine();
    MiniGameMachine& jobs = root->jobs().miniGameMachine();
    std::string opened;

    void Announce(const std::string& window, const Life& owner)
    {
        attention.WhenFree(owner, [this, window] {
            opened += window + " ";
            // False says that nothing was opened, so the next in line need not wait.
            return window != "nothing";
        });
    }
};

} // namespace

TEST_F(Attention, IsFreeOnlyWhileHeRoamsInPeace)
{
    Pass(250);
    EXPECT_FALSE(attention.IsFree()) << "a beginner without a mission";
    MakeFree();
    ASSERT_TRUE(attention.IsFree());

    // The pause and the enemy live outside the table, because one lambda sets them and another
    // ends them.
    PlayerPause pause;
    const Handle<InputManager> input = root->playerHandler().GetPlayerInputManager();
    UnitManager<HumanBotUnit>& people = root->spawnManager().Npc;
    HumanBotUnit* enemy = nullptr;
    const struct
    {
        const char* what;
        std::function<void()> begin;
        std::function<void()> end;
    } Cases[] = {
        {"a window", [&] { pause = PlayerPause(he, PlayerPauseType::Shop); }, [&] { pause.End(); }},
        {"a job", [&] { jobs.KitchenPlay(); }, [&] { jobs.KitchenQuit(); }},
        {"a selfie", [&] { he.SelfieWalking(); }, [&] { he.NormalWalking(); }},
        {"the phone", [&] { input->TriggerPhoneDown(); }, [&] { input->TriggerPhoneDown(); }},
        {"a film", [&] { he.StartCinematic(Cinematic::Intro); }, [&] { he.FinishCinematic(); }},
        {"an enemy",
         [&] {
             enemy = &people.Pool(game.assets().Get<UnitSettings>("Bruno"), {40, 0.1f, 40}, {});
             game.Frame(Frame);
             enemy->brain()->OverrideTarget(root->playerHandler().GetAttacker());
         },
         [&] { people.Release(*enemy); }},
        {"a blow", [&] { root->playerHandler().GetHealthManager()->Damage(1, nullptr); }, [] {}},
        {"the police", [&] { root->machine().Wanted(); }, [&] { root->machine().Vanish(); }},
    };
    for (const auto& [what, begin, end] : Cases)
    {
        begin();
        game.Frames(60, Frame);
        EXPECT_FALSE(attention.IsFree()) << what;
        end();
        game.Frames(60, Frame);
        // Arrival is waited out on top of the 60 frames before he is expected to be free again.
        Pass(int(PlayerAttention::Arrival));
        EXPECT_TRUE(attention.IsFree()) << "after " << what;
    }
}

TEST_F(Attention, MeetsOneWindowAtATime)
{
    MakeFree();
    OwnLife me;
    {
        jobs.KitchenPlay();
        // This life ends with the block, while the job still runs, so its request is dropped and
        // lost does not open.
        const OwnLife gone;
        for (const char* const window : {"nothing", "first", "second"})
            Announce(window, me);
        Announce("lost", gone);
    }
    Pass(30);
    EXPECT_EQ(opened, "");
    jobs.KitchenQuit();
    // The one that opens nothing lets first follow within the same wait, but second stays back
    // until Peace has passed too.
    Pass(30);
    EXPECT_EQ(opened, "nothing first ");
    Pass(int(PlayerAttention::Peace));
    EXPECT_EQ(opened, "nothing first second ");
}
