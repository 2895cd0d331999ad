#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/data/reflection.h"

#include <memory>
#include <string>

namespace platform
{
class Game;
}

namespace game
{

/// What all storages share: one record under one key of the preferences.
class StorageBase
{
public:
    StorageBase(Game& game, std::string key) : _game(game), _key(std::move(key)) {}
    StorageBase(const StorageBase&) = delete;
    virtual ~StorageBase() = default;

    const std::string& key() const { return _key; }
    /// Sets the preference; whoever wants it on disk at once flushes them. Reports it when a record that nobody has loaded
    /// replaces a stored one.
    void Save();
    /// Replaces the record in memory by the stored one, or by a new one. Damaged text is reported, kept under the key
    /// with ".broken" behind it, and costs only this record.
    void Load();
    /// Deletes the stored text; the record in memory stays.
    void Clear();
    /// Tells the scene to take over the record.
    void Update() { OnUpdateAfterLoadingEvent.Raise(); }

    Event<> OnBeforeSaveEvent;
    Event<> OnSavedEvent;
    Event<> OnLoadedEvent;
    Event<> OnUpdateAfterLoadingEvent;

protected:
    virtual const Type& type() const = 0;
    virtual const void* record() const = 0;
    /// Puts a new record in place of the old one and returns it.
    virtual void* Renew() = 0;

    Game& _game;

private:
    std::string _key;
    /// What is stored came from here or went into memory: writing over it loses nothing.
    bool _isKnown = false;
};

/// Holds one saved record. Every load replaces it, so ask for it each time and keep none.
template <class T>
class Storage : public StorageBase
{
public:
    using StorageBase::StorageBase;

    /// Outlives the next load for whoever still works with it.
    std::shared_ptr<T> GetData() const { return _data; }

private:
    const Type& type() const override { return TypeOf<T>(); }
    const void* record() const override { return _data.get(); }
    void* Renew() override
    {
        _data = std::make_shared<T>();
        return _data.get();
    }

    std::shared_ptr<T> _data = std::make_shared<T>();
};

} // namespace game
