#pragma once

#include "core/names.h"
#include "platform/sound/audio.h"

namespace game
{

/// Lets every button be heard, from the first screen to the last.
class ButtonSound : public Component
{
    REFLECTED(ButtonSound)
public:
    Handle<AudioSource> source;

    void WhenEnabled() override;
    void WhenDisabled() override { _clicks = {}; }

private:
    Subscription _clicks;
};

} // namespace game
