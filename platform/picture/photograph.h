#pragma once

#include "platform/picture/sprite.h"

namespace platform
{

/// A picture from the file of its name in `assets/pictures/`: a JPEG, or a PNG where parts of it are clear.
class Photograph : public Sprite
{
    REFLECTED(Photograph)
public:
    void WhenLoaded(Game& game) override;
};

} // namespace platform
