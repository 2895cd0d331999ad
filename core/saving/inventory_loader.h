#pragma once

#include "core/names.h"

namespace game
{

struct InventoryData;
class InventorySettings;
template <class T>
class Storage;

/// Carries the inventory between its saved record and the live one.
class InventoryLoader
{
public:
    InventoryLoader(Storage<InventoryData>& storage, InventorySettings& settings)
        : _storage(storage), _settings(settings)
    {
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// The item manager of a scene joins in here.
    Event<InventoryData&> OnSerialize;
    Event<InventoryData&> OnDeserialize;

private:
    void OnBeforeSave();
    void OnUpdateAfterLoading();

    Storage<InventoryData>& _storage;
    InventorySettings& _settings;
    Subscriptions _listeners;
};

} // namespace game
