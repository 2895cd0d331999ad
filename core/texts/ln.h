#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/base/text.h"

#include <string>

namespace platform
{
class Game;
}

namespace game
{

/// Localised text by key, in the player's language.
class Ln
{
public:
    static const std::string& Get(Game& game, WordIDs word);
    /// The text with its placeholders filled.
    template <class... Args>
    static std::string Get(Game& game, WordIDs word, const Args&... arguments)
    {
        return Format(Get(game, word), arguments...);
    }
};

} // namespace game
