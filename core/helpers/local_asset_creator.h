#pragma once

#include "core/helpers/local_asset_loader.h"

#include <memory>

namespace game
{

/// Holds one instance of a template that is loaded by reference. Repeated calls give the same instance until
/// Release destroys it, at the latest with the creator; what arrives after that is given back at once.
class LocalAssetGOReferenceCreator
{
public:
    LocalAssetGOReferenceCreator(Assets& assets, AssetReference reference)
        : _assets(assets), _reference(std::move(reference))
    {
    }
    LocalAssetGOReferenceCreator(const LocalAssetGOReferenceCreator&) = delete;
    ~LocalAssetGOReferenceCreator() { Release(); }

    const AssetReference& reference() const { return _reference; }
    /// None when it was released meanwhile.
    Task<Handle<Object>> InstantiateAsync() { return Instantiate(_assets, _reference, _result); }
    void Release();

private:
    /// Every release leaves its place behind for a new one.
    using Place = std::shared_ptr<Handle<Object>>;
    static Task<Handle<Object>> Instantiate(Assets& assets, AssetReference reference,
                                            std::weak_ptr<Handle<Object>> place);

    Assets& _assets;
    AssetReference _reference;
    Place _result = std::make_shared<Handle<Object>>();
};

/// The same for a component of the instance.
template <class T>
class LocalAssetReferenceCreator
{
public:
    LocalAssetReferenceCreator(Assets& assets, AssetReference reference) : _creator(assets, std::move(reference)) {}
    const Life& life() const { return _life; }

    Task<Handle<T>> InstantiateAsync()
    {
        const Handle<Object> instance = co_await _creator.InstantiateAsync();
        if (!instance)
            co_return Handle<T>();
        const Handle<T> component = instance->Find<T>();
        if (!component)
        {
            _creator.Release();
            throw MissingComponent<T>(_creator.reference().runtimeKey());
        }
        co_return component;
    }
    void Release() { _creator.Release(); }

private:
    LocalAssetGOReferenceCreator _creator;
    OwnLife _life;
};

/// Holds one copy of a template that is in memory already.
template <class T>
class LocalMemoryAssetCreator
{
public:
    explicit LocalMemoryAssetCreator(const Handle<T>& original) : _template(original) {}
    LocalMemoryAssetCreator(const LocalMemoryAssetCreator&) = delete;
    ~LocalMemoryAssetCreator() { Release(); }

    Handle<T> Instantiate()
    {
        if (!_cached)
            _cached = _template->object().world().Instantiate(_template);
        return _cached;
    }
    /// The template, not the copy.
    const Handle<T>& GetResource() const { return _template; }
    void Release() { Destroy(_cached); }

private:
    Handle<T> _template;
    Handle<T> _cached;
};

} // namespace game
