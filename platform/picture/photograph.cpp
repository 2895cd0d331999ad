#include "platform/picture/photograph.h"

#include "platform/base/files.h"
#include "platform/game.h"

namespace platform
{

void Photograph::WhenLoaded(Game& game)
{
    picture = std::make_shared<const Picture>(ReadPicture(ReadFile(game.assets().FileOf("pictures", assetName()))));
}

REFLECT(Photograph, Sprite) {}

} // namespace platform
