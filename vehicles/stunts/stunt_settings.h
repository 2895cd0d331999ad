#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/data/assets.h"
#include "platform/data/phrase.h"

namespace game
{

/// A turn in the air that counts as a stunt.
struct Stunt
{
    REFLECTED(Stunt)
    WordIDs title{};
    std::string name;
    /// In the vehicle's space; a turn the other way is another stunt.
    Vector3 rotationAxis;
    /// How well the turn must follow the axis, up to 1.
    float precision = 0.8f;
    float scoreRate = 2;
    float multiplier = 1;
    /// Degrees for each time that it counts.
    float angleThreshold = 180;
    float boostAdd = 5;

    Phrase GetTitle(Game& game) const;
};

class StuntSettings : public Asset
{
    REFLECTED(StuntSettings)
public:
    float driftScoreRate = 0.3f;
    /// Hundredths of a second for which a drift may pause.
    float driftConnectDelay = 50;
    float driftBoostAdd = 50;
    float jumpScoreRate = 20;
    float jumpBoostAdd = 10;
    std::vector<Stunt> stunts;
};

} // namespace game
