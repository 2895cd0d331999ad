#pragma once

#include "core/names.h"

namespace game
{

struct GarageData;
template <class T>
class Storage;

/// Shows in the garages what their record says.
class IGarageHandler
{
public:
    virtual ~IGarageHandler() = default;
    virtual void OnSaved(const GarageData& data) = 0;
    virtual void OnUpdateAfterLoading(const GarageData& data) = 0;
};

/// Hands the garages' record on, whenever it was saved or loaded.
class GarageLoader
{
public:
    explicit GarageLoader(Storage<GarageData>& storage) : _storage(storage) {}
    /// Without garages in the scene there is nobody to hear of their record.
    void Init(IGarageHandler& garageHandler) { _garageHandler = &garageHandler; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnSaved();
    void OnUpdateAfterLoading();

    Storage<GarageData>& _storage;
    IGarageHandler* _garageHandler = nullptr;
    Subscriptions _listeners;
};

} // namespace game
