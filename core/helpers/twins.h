#pragma once

#include "core/names.h"
#include "platform/base/log.h"
#include "platform/data/assets.h"

#include <set>

namespace game
{

/// Tells of assets that share an id: saved data would mean the one and get the other.
template <class Assets, class Id>
void ReportTwins(platform::Log& log, const Assets& assets, Id id)
{
    std::set<std::remove_cvref_t<decltype(std::invoke(id, *assets.front()))>> seen;
    for (const auto* const asset : assets)
    {
        if (!seen.insert(std::invoke(id, *asset)).second)
            log.Data(asset->assetName() + " has the id of another");
    }
}

} // namespace game
