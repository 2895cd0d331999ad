#include "core/texts/ln.h"

#include "platform/game.h"

namespace game
{

const std::string& Ln::Get(Game& game, WordIDs word) { return game.localisation().Get(int(word)); }

} // namespace game
