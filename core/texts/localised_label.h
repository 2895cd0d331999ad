#pragma once

#include "core/word_ids.h"
#include "platform/scene/scene.h"

namespace game
{

/// Keeps the label on its object in the player's language.
class LocalisedLabel : public platform::Component
{
    REFLECTED(LocalisedLabel)
public:
    void WhenEnabled() override;

private:
    WordIDs _word{};
};

} // namespace game
