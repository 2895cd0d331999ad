#include "world/groups/placed_people.h"

namespace game
{

PlacedPeople::PlacedPeople(const PlacedPeopleBindings& bindings, UnitManager<HumanBotUnit>& pool,
                           SpawnerServices services)
    : _services(std::move(services)),
      _sellers(pool, bindings.sellers, *bindings.sellersSettings, *bindings.charactersCatalog, _services),
      _pedestrians(pool, bindings.pedestrians, *bindings.pedestriansSettings, *bindings.charactersCatalog, _services),
      _gangsters(pool, bindings.gangsters, *bindings.gangstersSettings, *bindings.charactersCatalog, _services)
{
}

void PlacedPeople::AddListeners()
{
    _sellers.AddListeners();
    _pedestrians.AddListeners();
    _gangsters.AddListeners();
}

void PlacedPeople::RemoveListeners()
{
    _sellers.RemoveListeners();
    _pedestrians.RemoveListeners();
    _gangsters.RemoveListeners();
}

void PlacedPeople::Starting()
{
    _sellers.Starting();
    _pedestrians.Starting();
    _gangsters.Starting();
}

REFLECT(PlacedPeopleBindings, Component)
{
    FIELDS(PlacedPeopleBindings, charactersCatalog, sellers, sellersSettings, pedestrians, pedestriansSettings,
           gangsters, gangstersSettings)
}

} // namespace game
