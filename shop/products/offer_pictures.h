#pragma once

#include "core/helpers/local_asset_loader.h"
#include "platform/picture/sprite.h"

#include <memory>
#include <unordered_map>

namespace game
{

/// Pictures of offers, loaded before anybody sees them. One that can't be had is reported, and its offer shown without.
class OfferPictures
{
public:
    explicit OfferPictures(Game& game) : _game(game) {}

    /// Begins to load one that is not there yet. The load, which ends without an error, joins the others.
    void Load(const AssetReference& picture, std::vector<Task<>>& loads);
    /// Null for one that has not come.
    const Sprite* Get(const AssetReference& picture) const;
    void Clear() { _loaders.clear(); }

private:
    using Loader = LocalAssetReferenceLoader<Sprite>;

    static Task<> Load(Game& game, std::shared_ptr<Loader> loader);

    Game& _game;
    /// By address.
    std::unordered_map<std::string, std::shared_ptr<Loader>> _loaders;
};

} // namespace game
