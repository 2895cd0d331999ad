#pragma once

#include "core/names.h"

namespace game
{

struct PlayerData;
template <class T>
class Storage;

/// Tells when the player's record is about to be saved and when it has been loaded.
class PlayerLoader
{
public:
    explicit PlayerLoader(Storage<PlayerData>& storage) : _storage(storage) {}
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    Event<> OnSerializeEvent;
    Event<> OnDeserializeEvent;

private:
    void OnBeforeSave() { OnSerializeEvent.Raise(); }
    void OnUpdateAfterLoading() { OnDeserializeEvent.Raise(); }

    Storage<PlayerData>& _storage;
    Subscriptions _listeners;
};

} // namespace game
