#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/data/phrase.h"

namespace platform
{
class Game;
}

namespace game
{

/// Localised text by key.
class Ln
{
public:
    static Phrase Get(Game& game, WordIDs word);
    /// The text with its placeholders filled.
    template <class... Args>
    static Phrase Get(Game& game, WordIDs word, const Args&... arguments)
    {
        return Phrase::Of(Get(game, word), arguments...);
    }
};

} // namespace game
