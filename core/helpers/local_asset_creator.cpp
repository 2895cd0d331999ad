/*
 * Creates one instance of an asset for a shared place and releases it again, even if calls
 * overlap.
 */
#include "core/helpers/local_asset_creator.h"

namespace game
{

Task<Handle<Object>> LocalAssetGOReferenceCreator::Instantiate(Assets& assets, AssetReference reference,
                                                               std::weak_ptr<Handle<Object>> place)
{
    if (*place.lock())
        co_return *place.lock();
    const Handle<Object> instance = co_await assets.Instantiate(reference.runtimeKey());
    // Looked up anew after the wait, as Release may have dropped the place and another call may
    // have filled it.
    const Place result = place.lock();
    if (result && !*result)
    {
        *result = instance;
        co_return instance;
    }
    // Released meanwhile, or another call was first.
    assets.ReleaseInstance(instance);
    co_return result ? *result : Handle<Object>();
}

void LocalAssetGOReferenceCreator::Release()
{
    _assets.ReleaseInstance(*_result);
    // A new place, not an emptied one, so that a call still waiting finds its old place gone.
    _result = std::make_shared<Handle<Object>>();
}

} // namespace game
