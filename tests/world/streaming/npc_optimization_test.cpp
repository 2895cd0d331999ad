#include "flow/player_handler.h"
#include "tests/flow/game_play.h"
#include "world/units/spawn_manager.h"

using namespace game;

TEST_F(GamePlay, PeopleAreWhollyAliveOnlyNearThePlayerButWalkOnBehindHisBack)
{
    const PlayerHandler& eyes = root->playerHandler();
    const Quaternion rotation = LookRotation(eyes.GetDirection());
    UnitSettings& civilian = game.assets().Get<UnitSettings>("Alma");
    UnitSettings police;
    police.unitType = UnitType::Police;
    police.SetTemplate(civilian.Template());
    struct Case
    {
        float ahead;
        UnitSettings* settings;
        NpcOptimizationState expected;
        HumanBotUnit* unit = nullptr;
    };
    Case cases[] = {{5, &civilian, NpcOptimizationState::None},    {-5, &civilian, NpcOptimizationState::None},
                    {20, &civilian, NpcOptimizationState::Medium}, {-20, &civilian, NpcOptimizationState::Medium},
                    {170, &civilian, NpcOptimizationState::Full},  {-25, &police, NpcOptimizationState::None}};
    for (Case& one : cases)
        one.unit = &root->spawnManager().Npc.Pool(*one.settings,
                                                  eyes.GetPosition() + rotation * Vector3{0, -1.5f, one.ahead}, {});
    game.Frames(45, Frame);
    for (const Case& one : cases)
        EXPECT_EQ(one.unit->optimization(), one.expected) << one.ahead;
}
