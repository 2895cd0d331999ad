#pragma once

#include "core/names.h"
#include "platform/game.h"

#include <memory>
#include <vector>

namespace game
{

/// One reusable scene object of a pool.
template <class T>
class PooledItem
{
public:
    explicit PooledItem(T& item) : _clock(item.game().clock()), _item(item), _gameObject(item.object()) {}

    bool IsAlive() const { return bool(_gameObject); }
    bool IsActive() const { return _gameObject && _gameObject->active(); }
    /// Handed out and not yet released.
    bool IsSpawned() const { return _spawned; }
    const Handle<T>& GetItem() const { return _item; }
    const Handle<Object>& GetTransform() const { return _gameObject; }
    /// Game seconds since it was last handed out.
    float GetLifeTime() const { return _clock.time() - _spawnTime; }

    void Show() { SetActive(_gameObject, true); }
    void Hide() { SetActive(_gameObject, false); }
    void Release()
    {
        _spawned = false;
        Hide();
    }
    void Respawn()
    {
        _spawnTime = _clock.time();
        // First: whoever hears of the showing may ask the same pool again.
        _spawned = true;
        Show();
    }

private:
    const Clock& _clock;
    Handle<T> _item;
    Handle<Object> _gameObject;
    bool _spawned = false;
    float _spawnTime = 0;
};

/// Reusable copies of one template, for things that come and go in numbers.
template <class T>
class PoolHandler
{
public:
    using Item = std::shared_ptr<PooledItem<T>>;

    Item Pool(const Handle<T>& original)
    {
        Item item = FindInactive();
        if (!item)
        {
            T& made = original->game().world().Instantiate(original, _defaultParent.get());
            item = _pool.emplace_back(std::make_shared<PooledItem<T>>(made));
        }
        item->Respawn();
        return item;
    }
    void Release(const Item& item) { item->Release(); }
    void ReleaseAll()
    {
        for (const Item& item : _pool)
            item->Release();
    }
    /// The last idle one, or null. Forgets those that somebody has destroyed on the way.
    Item FindInactive()
    {
        for (std::size_t i = _pool.size(); i-- > 0;)
        {
            if (!_pool[i]->IsAlive())
                _pool.erase(_pool.begin() + std::ptrdiff_t(i));
            else if (!_pool[i]->IsSpawned())
                return _pool[i];
        }
        return nullptr;
    }
    /// For copies made from now on.
    void SetDefaultParent(const Handle<Object>& parent) { _defaultParent = parent; }
    int count() const { return int(_pool.size()); }

private:
    std::vector<Item> _pool;
    Handle<Object> _defaultParent;
};

} // namespace game
