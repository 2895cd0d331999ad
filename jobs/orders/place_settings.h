#pragma once

#include "core/texts/ln.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

namespace game
{

/// What a place is called.
class PlaceSettings : public Asset
{
    REFLECTED(PlaceSettings)
public:
    WordIDs title{};
    WordIDs region{};

    Phrase GetTitle(Game& game) const { return Ln::Get(game, title); }
    Phrase GetRegion(Game& game) const { return Ln::Get(game, region); }
};

/// Marks a place to which somebody may want to be taken.
class DestinationPlace : public Component
{
    REFLECTED(DestinationPlace)
public:
    PlaceSettings* placeSettings = nullptr;
    const PlaceSettings* GetSettings() const { return placeSettings; }
};

} // namespace game
