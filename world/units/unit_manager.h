#pragma once

#include "platform/base/events.h"
#include "platform/game.h"
#include "platform/people/npc.h"
#include "player/figures/outfit.h"
#include "world/units/unit.h"

#include <algorithm>
#include <cmath>
#include <concepts>
#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

namespace game
{

/// The pool of one class of units, by their settings. Units are made while the population grows and then reused.
template <std::derived_from<IUnit> T>
class UnitManager
{
public:
    explicit UnitManager(Game& game) : _game(game) {}
    UnitManager(const UnitManager&) = delete;

    /// A free unit of that kind, or a new one, standing there. Nobody else looks like it near its place and its way,
    /// if it has one, as far as its wardrobe allows.
    T& Pool(UnitSettings& settings, Vector3 position, Quaternion rotation, std::span<const Vector3> way = {})
    {
        std::vector<T*>& units = _pool[&settings];
        // One without its scene object would stay the first free unit for ever.
        std::erase_if(units, [](const T* unit) { return !unit->isSpawned() && !unit->Exists(); });
        const auto free = std::ranges::find_if(units, [](const T* unit) { return !unit->isSpawned(); });
        T* unit = nullptr;
        if (free != units.end())
        {
            unit = *free;
            unit->Respawn(position, rotation);
        }
        else
        {
            unit = _all.emplace_back(std::make_unique<T>()).get();
            unit->Init(_game.world().Instantiate(*settings.Template(), position, rotation));
            unit->SetTemplate(settings);
            units.push_back(unit);
        }
        unit->CountSpawn();
        if (settings.wardrobe)
            unit->Wear(FindOutfit(*unit, *settings.wardrobe, way));
        OnSpawned.Raise(*unit);
        return *unit;
    }

    /// Nothing for a locked unit; the event comes for each release, also of a unit that was free.
    void Release(T& unit)
    {
        if (unit.IsReleaseLocked())
            return;
        unit.Release();
        OnReleased.Raise(unit);
    }

    /// Only of those in the world.
    T* GetInstanceById(int id) const
    {
        const auto found =
            std::ranges::find_if(_all, [id](const auto& unit) { return unit->isSpawned() && unit->id() == id; });
        return found == _all.end() ? nullptr : found->get();
    }
    /// Every unit ever made, in that order.
    const std::vector<std::unique_ptr<T>>& All() const { return _all; }

    OwnedEvent<UnitManager, T&> OnSpawned;
    OwnedEvent<UnitManager, T&> OnReleased;

private:
    /// The one whose other wearers keep farthest away.
    const Outfit& FindOutfit(const T& wearer, const Wardrobe& wardrobe, std::span<const Vector3> way) const
    {
        const std::vector<Outfit>& outfits = wardrobe.outfits;
        const auto first = std::size_t(People::Of(_game).random().Index(int(outfits.size())));
        const Outfit* chosen = nullptr;
        float farthest = -1;
        for (std::size_t i = 0; i < outfits.size(); ++i)
        {
            const Outfit* const outfit = &outfits[(first + i) % outfits.size()];
            float nearest = INFINITY;
            for (const auto& other : _all)
            {
                if (other->outfit() != outfit || other.get() == &wearer || !other->isSpawned() || !other->Exists())
                    continue;
                nearest = std::min(nearest, other->GetDistance(wearer.position()));
                for (const Vector3 place : way)
                    nearest = std::min(nearest, other->GetDistance(place));
            }
            if (nearest <= farthest)
                continue;
            chosen = outfit;
            farthest = nearest;
        }
        return *chosen;
    }

    Game& _game;
    std::unordered_map<const UnitSettings*, std::vector<T*>> _pool;
    std::vector<std::unique_ptr<T>> _all;
};

} // namespace game
