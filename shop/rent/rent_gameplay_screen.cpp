/*
 * Ties the rent widgets of the roaming screen to their providers. The constructor takes the
 * handles from the view and initialises the widgets, so they know their provider before
 * AddListeners can subscribe them. The list of spawns has a presenter of its own, which gets its
 * provider and widget at construction and no listener calls from here.
 */
#include "shop/rent/rent_gameplay_screen.h"

namespace game
{

RentGameplayScreenPresenter::RentGameplayScreenPresenter(RentProvider& rentProvider, RentSpawnProvider& spawnProvider,
                                                         const RentGameplayScreenView& view)
    : _counter(view.rentCounter), _extender(view.rentExtender), _spawner(view.rentSpawner),
      _spawnListPresenter(spawnProvider, view.rentSpawnerList)
{
    _counter->Init(rentProvider);
    _extender->Init(rentProvider);
    _spawner->Init(spawnProvider);
}

void RentGameplayScreenPresenter::AddListeners()
{
    _counter->AddListeners();
    _extender->AddListeners();
    _spawner->AddListeners();
}

void RentGameplayScreenPresenter::RemoveListeners()
{
    // The screen may end before the root of its scene.
    if (!_counter)
        return;
    _counter->RemoveListeners();
    _extender->RemoveListeners();
    _spawner->RemoveListeners();
}

REFLECT(RentGameplayScreenView, Component)
{
    FIELDS(RentGameplayScreenView, rentCounter, rentExtender, rentSpawner, rentSpawnerList)
}

} // namespace game
