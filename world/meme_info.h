#pragma once

#include "core/names.h"
#include "platform/data/channels.h"

namespace platform
{
class Sprite;
}

namespace game
{

/// A picture that goes with a sound.
class MemeInfo : public Asset
{
    REFLECTED(MemeInfo)
public:
    Sprite* memeImage = nullptr;
};

CHANNEL(MemeInfoEvent, MemeInfo*)

} // namespace game
