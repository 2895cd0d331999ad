/*
 * Keeps one loader for each picture key, so a picture wanted by several offers is loaded once.
 * Started loads go to the caller's list, and Get reads the result from the loader.
 */
#include "shop/products/offer_pictures.h"

#include "core/start/crash_logger.h"
#include "platform/game.h"

namespace game
{

void OfferPictures::Load(const AssetReference& picture, std::vector<Task<>>& loads)
{
    std::shared_ptr<Loader>& loader = _loaders[picture.runtimeKey()];
    // A loader that is still busy or has failed counts too: no second attempt starts before Clear.
    if (loader)
        return;
    loader = std::make_shared<Loader>(_game.assets(), picture);
    loads.push_back(Load(_game, loader));
}

// The task owns a share of the loader, so Clear can drop the map's share while the load is still
// running.
Task<> OfferPictures::Load(Game& game, std::shared_ptr<Loader> loader)
{
    try
    {
        co_await loader->LoadAsync();
    }
    catch (const std::exception&)
    {
        CrashLogger::LogException(game, std::current_exception());
    }
}

const Sprite* OfferPictures::Get(const AssetReference& picture) const
{
    const auto found = _loaders.find(picture.runtimeKey());
    return found == _loaders.end() ? nullptr : found->second->GetResource();
}

} // namespace game
