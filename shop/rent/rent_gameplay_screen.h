/*
 * Declares the view that holds the handles of the rent widgets and the presenter that copies those
 * handles and passes listener calls on to them.
 */
#pragma once

#include "shop/rent/rent_spawn_list.h"
#include "shop/rent/rent_widget.h"

namespace game
{

/// What the player sees of his rents while he roams.
class RentGameplayScreenView : public Component
{
    REFLECTED(RentGameplayScreenView)
public:
    Handle<RentWidget> rentCounter;
    Handle<RentExtendWidget> rentExtender;
    Handle<RentSpawnWidget> rentSpawner;
    Handle<RentSpawnListWidget> rentSpawnerList;
};

class RentGameplayScreenPresenter
{
public:
    RentGameplayScreenPresenter(RentProvider& rentProvider, RentSpawnProvider& spawnProvider,
                                const RentGameplayScreenView& view);
    void AddListeners();
    void RemoveListeners();

private:
    Handle<RentWidget> _counter;
    Handle<RentExtendWidget> _extender;
    Handle<RentSpawnWidget> _spawner;
    // Kept by value, so it lives exactly as long as this presenter; the view is needed only during
    // construction.
    RentSpawnListPresenter _spawnListPresenter;
};

} // namespace game
