#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

#include <string>

namespace game
{

/// Keys and ids of accounts with other services. assets/settings/LocalKeys.json is no part of the repository;
/// without it the game sends nothing out. Never log them.
class LocalKeys : public Asset
{
    REFLECTED(LocalKeys)
public:
    static constexpr const char* Name = "LocalKeys";

    // Advert unit ids.
    std::string rewarded;
    std::string interstitial;
    std::string banner;
};

} // namespace game
