#include "world/meme_info.h"

#include "platform/picture/sprite.h"

namespace game
{

REFLECT(MemeInfo, Asset) { FIELDS(MemeInfo, memeImage) }
REFLECT_CHANNEL(MemeInfoEvent)

} // namespace game
