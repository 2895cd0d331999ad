/*
 * Puts one widget on a canvas from a JSON template and checks how its value moves from frame to
 * frame, and what switching the object off and on does to a movement under way. Build must run
 * before anything touches the game.
 */
#include "platform/base/files.h"
#include "platform/game.h"
#include "tests/temporary_folder.h"
#include "ui/widgets/animated_slider.h"
#include "ui/widgets/cooldown_button.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Widgets : testing::Test
{
    TemporaryFolder folder;
    std::unique_ptr<Game> game;

    Object& Build(const std::string& components)
    {
        WriteFileSafely(folder.path() / "templates/Widget.json",
                        R"({"name": "Widget", "components": [{"type": "Image"}, )" + components + "]}");
        game = std::make_unique<Game>(GameOptions{.assets = folder.path()});
        Object& canvas = game->world().Create("Canvas");
        canvas.Add<Canvas>();
        return game->world().Instantiate(*game->assets().FindTemplate("Widget"), &canvas);
    }
};

} // namespace

TEST_F(Widgets, BarsRunToTheirValueAndThenJumpToTheNewest)
{
    Object& object = Build(R"({"type": "Slider", "value": 1}, {"type": "AnimatedSlider", "slider": "."})");
    AnimatedSlider& bar = *object.Find<AnimatedSlider>();
    bar.SetValue(0.5f);
    // The run from 1 to 0.5 takes four frames of 0.125 each. The 0.2 set after the second frame
    // leaves the third at 0.625 and replaces the 0.5 due in the fourth.
    std::vector<float> seen;
    for (int i = 0; i < 4; ++i)
    {
        game->Frame(0.025);
        // Rounded to thousandths so that the list can be compared exactly.
        seen.push_back(std::round(bar.value() * 1000) / 1000);
        if (i == 1)
            bar.SetValue(0.2f);
    }
    EXPECT_EQ(seen, (std::vector<float>{0.875f, 0.75f, 0.625f, 0.2f}));

    // Switched off on its way it is there at once, and goes on moving later.
    bar.SetValue(0.8f);
    game->Frame(0.025);
    object.SetActive(false);
    EXPECT_FLOAT_EQ(bar.value(), 0.8f);
    // Values are held to at most 1, and while the object is off they apply without a frame.
    bar.SetValue(1.5f);
    EXPECT_FLOAT_EQ(bar.value(), 1);
    object.SetActive(true);
    bar.SetValue(0);
    game->Frame(0.05);
    EXPECT_FLOAT_EQ(bar.value(), 0.5f);
}

TEST_F(Widgets, AButtonThatCoolsDownAnswersAgainWhenItIsFull)
{
    Object& object =
        Build(R"({"type": "Button"}, {"type": "CooldownButton", "button": ".", "progress": ".", "cooldown": 3})");
    const Button& button = *object.Find<Button>();
    const Image& image = *object.Find<Image>();
    object.Find<Button>()->onClick.Raise();
    // 1.5 s of the 3 s cooldown fill half of the image.
    game->Frames(3, 0.5);
    EXPECT_FLOAT_EQ(image.fillAmount(), 0.5f);
    EXPECT_FALSE(button.interactable());
    // Switching the object off ends the cooldown, so the button answers at once when it is back.
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_FLOAT_EQ(image.fillAmount(), 1);
    EXPECT_TRUE(button.interactable());
    object.Find<Button>()->onClick.Raise();
    game->Frames(6, 0.5);
    EXPECT_TRUE(button.interactable());
}
