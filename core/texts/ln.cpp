/*
 * Builds a phrase from the game's localisation and a word's number.
 */
#include "core/texts/ln.h"

#include "platform/game.h"

namespace game
{

Phrase Ln::Get(Game& game, WordIDs word) { return {game.localisation(), int(word)}; }

} // namespace game
