/*
 * Follows message bubbles from their growth over a speaker to their return to the pool, and then a
 * pooled health slider on its way to a new value.
 */
#include "flow/dynamic_world_ui_handler.h"

#include "flow/player_handler.h"
#include "tests/flow/game_play.h"

using namespace game;

using WorldUI = GamePlay;

TEST_F(WorldUI, WhoSpeaksHasABubbleUntilHeIsGone)
{
    Object& speaker = game.world().Create("Speaker");
    Object& other = game.world().Create("Other");
    for (Object* const somebody : {&speaker, &other})
    {
        somebody->SetPosition({somebody == &speaker ? 2.0f : -2.0f, 1.7f, 5});
        services.eventMachine().FireMessageBubble(*somebody, 2);
    }
    game.Frames(30, Frame);
    const std::vector<Handle<MessageBubble>> bubbles = game.world().FindAll<MessageBubble>();
    ASSERT_EQ(bubbles.size(), 2u);
    const auto size = [](const Handle<MessageBubble>& bubble) { return bubble->object().child(0).localScale().x; };
    EXPECT_GT(bubbles[0]->object().position().y, 2);
    EXPECT_GT(Dot(bubbles[0]->object().forward(), root->playerHandler().GetDirection()), 0.5f) << "read from there";
    EXPECT_NEAR(size(bubbles[0]), 1, 0.01f);
    // Switching the speaker off ends his bubble early: one second of its two has passed when it is
    // gone, and the other still stands.
    speaker.SetActive(false);
    game.Frames(30, Frame);
    EXPECT_NEAR(size(bubbles[0]), 0, 0.01f);
    EXPECT_NEAR(size(bubbles[1]), 1, 0.01f);
    game.Frames(240, Frame);
    EXPECT_TRUE(game.world().FindAll<MessageBubble>().empty()) << "back in the pool";

    const auto health = root->dynamicWorldUIHandler().PoolHealthSlider();
    health->GetItem()->Init(other, 0.5f);
    health->GetItem()->SetHealth(0.25f);
    // A second for the slider to glide from 0.5 to 0.25. GetItem has to give the same slider at
    // each call here.
    game.Frames(60, Frame);
    EXPECT_NEAR(health->GetItem()->slider->value(), 0.25f, 0.01f);
    EXPECT_EQ(game.log().failures(), 0);
}
