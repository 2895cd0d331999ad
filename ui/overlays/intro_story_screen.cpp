/*
 * Fades the intro's title card by tweening the opacity of its root element, and registers the
 * card's operations by name.
 */
#include "ui/overlays/intro_story_screen.h"

#include "platform/interface/ui_tweens.h"

namespace game
{

void IntroStoryScreen::Fade(float alpha, float duration, std::function<void()> onComplete)
{
    TweenOpacity(*_screen, alpha,
                 {.duration = duration, .ease = Ease::Linear, .owner = life(), .onComplete = std::move(onComplete)});
}

REFLECT(IntroStoryScreen, Component)
{
    type.Field("introTitle", &IntroStoryScreen::_introTitle);
    type.Field("screen", &IntroStoryScreen::_screen);
    type.Operation("SetTitle", &IntroStoryScreen::SetTitle);
    type.Operation("ShowIntroTitle", &IntroStoryScreen::ShowIntroTitle);
    type.Operation("HideIntroTitle", &IntroStoryScreen::HideIntroTitle);
    // Bound to the one-argument wrapper, because a pointer to FadeIn would keep its callback
    // parameter: default arguments are not part of a function's type.
    type.Operation("FadeIn", &IntroStoryScreen::ShowIn);
    type.Operation("FadeOut", &IntroStoryScreen::HideIn);
}

} // namespace game
