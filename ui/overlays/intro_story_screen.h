/*
 * Shows, hides and fades a title card; FadeIn and FadeOut both go through Fade, with 1 and 0 as
 * the target opacity. The title's visibility is switched separately, so fading the screen in does
 * not bring back a title that was hidden.
 */
#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"

#include <functional>

namespace game
{

/// The title card of the intro, which the intro's sequence drives.
class IntroStoryScreen : public Component
{
    REFLECTED(IntroStoryScreen)
public:
    void SetTitle(std::string text) { _introTitle->SetText(text); }
    void ShowIntroTitle() { SetActive(_introTitle, true); }
    void HideIntroTitle() { SetActive(_introTitle, false); }
    void FadeIn(float duration, std::function<void()> onComplete = {}) { Fade(1, duration, std::move(onComplete)); }
    void FadeOut(float duration, std::function<void()> onComplete = {}) { Fade(0, duration, std::move(onComplete)); }

private:
    void Fade(float alpha, float duration, std::function<void()> onComplete);
    // These two exist for reflection, which registers them as FadeIn and FadeOut.
    void ShowIn(float duration) { FadeIn(duration); }
    void HideIn(float duration) { FadeOut(duration); }

    Handle<Label> _introTitle;
    Handle<Element> _screen;
};

} // namespace game
