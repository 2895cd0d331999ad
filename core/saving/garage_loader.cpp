/*
 * Passes the garage record on to the handler after each save and each scene update; until Init has
 * supplied a handler, both events go by without effect.
 */
#include "core/saving/garage_loader.h"

#include "core/saving/storage.h"

namespace game
{

void GarageLoader::AddListeners()
{
    _listeners.Add(_storage.OnSavedEvent, this, &GarageLoader::OnSaved);
    _listeners.Add(_storage.OnUpdateAfterLoadingEvent, this, &GarageLoader::OnUpdateAfterLoading);
}

void GarageLoader::OnSaved()
{
    if (_garageHandler)
        _garageHandler->OnSaved(*_storage.GetData());
}

void GarageLoader::OnUpdateAfterLoading()
{
    if (_garageHandler)
        _garageHandler->OnUpdateAfterLoading(*_storage.GetData());
}

} // namespace game
