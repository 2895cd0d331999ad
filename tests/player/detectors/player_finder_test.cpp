#include "player/detectors/player_finder_module.h"

#include "core/configuration/config_provider.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "player/detectors/face_blinking.h"
#include "player/detectors/hint.h"
#include "player/interaction/pickups.h"
#include "player/player_module.h"
#include "tests/flow/game_play.h"

using namespace game;

namespace
{

struct Finder : GamePlay
{
    /// Ten steps of the finder.
    void Wait() { game.Frames(200, Frame); }
    void Stand(float z)
    {
        root->playerHandler().Teleport({0, 1, z}, {});
        Wait();
    }
    Hint& Hang(Vector3 position)
    {
        Object& object = game.world().Create("Hint");
        object.SetPosition(position);
        return object.Add<Hint>();
    }
};

} // namespace

TEST_F(Finder, ShowsHintsToThePlayerWhoIsNear)
{
    Hint& hint = Hang({0, 1, 40});
    EXPECT_FALSE(hint.object().active());
    Stand(10);
    EXPECT_FALSE(hint.object().active());
    Stand(16);
    EXPECT_TRUE(hint.object().active());
    Stand(10);
    EXPECT_FALSE(hint.object().active());

    hint.canShow = false;
    Stand(16);
    hint.canShow = true;
    Wait();
    EXPECT_FALSE(hint.object().active()) << "he has been noticed already";
    Stand(10);
    Stand(16);
    EXPECT_TRUE(hint.object().active());
    hint.object().Destroy();
    Wait();
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Finder, TakesRemoteDistancesFirst)
{
    const PlayerFinderModule& finder = root->player().playerFinderModule();
    EXPECT_EQ(finder.GetSettings(DetectorType::Hint).distance, 25);
    game.remoteConfig().answer = {
        {"detection_config", RemoteValue(R"({"detectors": [{"distance": 20}, {"distance": 15}]})")}};
    root->StartRoutine(services.configProvider().LoadConfig());
    Wait();
    EXPECT_EQ(finder.GetSettings(DetectorType::Hint).distance, 20);
    EXPECT_EQ(finder.GetSettings(DetectorType::Face).distance, 15);
    EXPECT_EQ(finder.GetSettings(DetectorType::Money).distance, 4);
}

TEST_F(Finder, LetsFacesRestWhileNobodyIsNear)
{
    Object& figure = game.world().Instantiate(*game.assets().FindTemplate("Figure"), {0, 0, 30}, {});
    Face& face = *figure.FindDown<Face>();
    const auto blinks = [&] {
        int closed = 0;
        for (int i = 0; i < 900; ++i)
        {
            game.Frame(Frame);
            closed += face.state() == FaceState::Closed;
        }
        return closed > 0;
    };
    Stand(0);
    EXPECT_FALSE(blinks());
    Stand(20);
    EXPECT_TRUE(blinks());
}

TEST_F(Finder, MoneyFliesToThePlayerOnFoot)
{
    const int before = services.inventoryMachine().GetMoneyAmount();
    Object& money = game.world().Instantiate(*game.assets().FindTemplate("MoneyPickup"), {0, 0.3f, 23}, {});
    root->playerHandler().Teleport({0, 1, 20}, {});
    game.Frames(100, Frame);
    EXPECT_TRUE(money.active());
    EXPECT_EQ(services.inventoryMachine().GetMoneyAmount(), before) << "not before it has lain there for a while";
    game.Frames(100, Frame);
    EXPECT_FALSE(money.active());
    EXPECT_EQ(services.inventoryMachine().GetMoneyAmount(), before + 20);

    // A pool hands it out again.
    money.Find<PickupItem>()->SetTotalAmount(5);
    money.Find<PickupItem>()->SetPickAmount(5);
    money.SetPose({0, 0.3f, 23}, {});
    money.SetActive(true);
    game.Frames(240, Frame);
    EXPECT_EQ(services.inventoryMachine().GetMoneyAmount(), before + 25);
    EXPECT_EQ(game.log().failures(), 0);
}
