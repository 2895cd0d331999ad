#pragma once

#include "core/names.h"
#include "platform/base/text.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <stdexcept>

namespace game
{

/// For what was loaded or instantiated without the component that somebody wants of it.
template <class T>
std::runtime_error MissingComponent(const std::string& from)
{
    return std::runtime_error(Format("Can't get component of type {0} from {1}", TypeName<T>(), from));
}

/// Holds one asset, or one Object as a template, that is loaded by address when it is asked for and given
/// back with Release, at the latest with the loader.
template <class T>
class LocalAssetAddressLoader
{
public:
    LocalAssetAddressLoader(Assets& assets, std::string address) : _assets(assets), _address(std::move(address)) {}
    LocalAssetAddressLoader(const LocalAssetAddressLoader&) = delete;
    const Life& life() const { return _life; }

    /// None when it was released meanwhile. Load once, or release in between.
    Task<T*> LoadAsync()
    {
        // A copy, since the kept one may be released and replaced before this load ends.
        const AssetLoad operation = _operation = _assets.Load(_address);
        co_await operation.task();
        T* const resource = operation.result<T>();
        if (!resource && operation.valid())
            throw std::runtime_error(Format("{0} is no {1}", _address, TypeName<T>()));
        co_return resource;
    }
    T* GetResource() const { return _operation.result<T>(); }
    void Release() { _operation.Release(); }

private:
    Assets& _assets;
    std::string _address;
    AssetLoad _operation;
    OwnLife _life;
};

template <class T>
class LocalAssetReferenceLoader : public LocalAssetAddressLoader<T>
{
public:
    LocalAssetReferenceLoader(Assets& assets, const AssetReference& reference)
        : LocalAssetAddressLoader<T>(assets, reference.runtimeKey())
    {
    }
};

/// Hands out a component of a template that is loaded by reference, not yet copied into the scene.
template <class T>
class LocalAssetGOReferenceLoader
{
public:
    LocalAssetGOReferenceLoader(Assets& assets, const AssetReference& reference) : _loader(assets, reference) {}
    const Life& life() const { return _life; }

    Task<Handle<T>> LoadAsync()
    {
        const Object* const loaded = co_await _loader.LoadAsync();
        if (!loaded)
            co_return Handle<T>();
        const Handle<T> component = loaded->Find<T>();
        if (!component)
        {
            const auto error = MissingComponent<T>(loaded->name());
            _loader.Release();
            throw error;
        }
        co_return component;
    }
    Handle<T> GetResource() const
    {
        const Object* const loaded = _loader.GetResource();
        return loaded ? loaded->Find<T>() : Handle<T>();
    }
    void Release() { _loader.Release(); }

private:
    LocalAssetReferenceLoader<Object> _loader;
    OwnLife _life;
};

} // namespace game
