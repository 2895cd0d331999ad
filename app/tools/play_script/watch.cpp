#include "app/tools/play_script/commands.h"
#include "app/tools/play_script/script.h"
#include "platform/people/npc.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"
#include "platform/scene/layers.h"
#include "world/city_module.h"
#include "world/streets/riders_handler.h"
#include "world/units/spawn_manager.h"
#include "world/units/view.h"

#include <algorithm>
#include <cstdio>
#include <unordered_map>

namespace game
{

namespace
{

/// Follows people and cars while the player looks at the street.
class StreetWatch
{
public:
    explicit StreetWatch(Script& script) : _script(script), _start(script.game.clock().exactTime()) {}

    /// Once a frame.
    void Look()
    {
        SpawnManager& spawned = _script.root().spawnManager();
        for (const auto& person : spawned.Npc.All())
            Follow(*person, "Characters", IsWalking(*person));
        for (const auto& car : spawned.Car.All())
            Follow(*car, "Vehicles", car->enterableVehicle() && car->enterableVehicle()->HasDriver());
    }

    void Count() const
    {
        constexpr float Around = 70;
        const Vector3 here = _script.player().GetPosition();
        const auto count = [&](const auto& units) {
            return int(std::ranges::count_if(units, [&](const auto& unit) {
                return unit->isSpawned() && Distance(unit->position(), here) < Around;
            }));
        };
        SpawnManager& spawned = _script.root().spawnManager();
        const auto inView = std::ranges::count_if(spawned.Npc.All(), [&](const auto& unit) {
            return unit->isSpawned() && IsInSight(unit->position(), "Characters");
        });
        std::printf("  %d people and %d cars within %.0f m; %d people in view; %d cars in the traffic\n",
                    count(spawned.Npc.All()), count(spawned.Car.All()), Around, int(inView),
                    int(_script.root().city().ridersHandler().riders().size()));
    }

private:
    struct Watched
    {
        bool isSpawned = false;
        Vector3 position;
        Vector3 stoodAt;
        double stoodSince = 0;
    };

    static bool IsWalking(const HumanBotUnit& unit)
    {
        const Handle<Npc>& mind = unit.brain();
        return mind && !mind->dead() && mind->activated() && mind->moving() && !mind->stopped() &&
               mind->wanderType() == WanderType::Waypoints;
    }

    void Follow(const IUnit& unit, const char* layer, bool shouldMove)
    {
        constexpr float Jump = 1.5f;
        constexpr double LongStand = 15;
        if (!unit.Exists())
            return;
        const double now = _script.game.clock().exactTime();
        const Vector3 position = unit.position();
        const auto [place, isNew] = _known.try_emplace(&unit);
        Watched& last = place->second;
        // Who was there before the watch began did not appear.
        const bool isFirst = isNew && now < _start + 0.1;
        if (unit.isSpawned() && !last.isSpawned && !isFirst && IsInSight(position, layer))
            Tell(unit, position, "appears");
        if (!unit.isSpawned() && last.isSpawned && IsInSight(last.position, layer))
            Tell(unit, last.position, "vanishes");
        if (unit.isSpawned() && last.isSpawned && Distance(position, last.position) > Jump &&
            IsInSight(position, layer))
            Tell(unit, position, "jumps");
        if (!unit.isSpawned() || !last.isSpawned || !shouldMove || Distance(position, last.stoodAt) > 1)
        {
            last.stoodAt = position;
            last.stoodSince = now;
        }
        else if (now > last.stoodSince + LongStand)
        {
            Tell(unit, position, "does not get on");
            last.stoodSince = INFINITY;
        }
        last.isSpawned = unit.isSpawned();
        last.position = position;
    }

    bool IsInSight(Vector3 feet, const char* layer) const
    {
        Game& game = _script.game;
        const Camera& camera = *game.screen().mainCamera();
        const Vector3 eye = camera.object().position();
        const Vector3 point = feet + Vector3::Up;
        const Vector3 shown = camera.WorldToScreen(point);
        const float reach = camera.cullDistances[std::size_t(game.layers().Number(layer))];
        const int mask = game.layers().rayMask() & ~game.layers().Mask({"Vehicles", "BodyParts"});
        return shown.z > 0 && Distance(eye, point) < reach && shown.x > 0 && shown.x < float(game.screen().width()) &&
               shown.y > 0 && shown.y < float(game.screen().height()) &&
               !View::IsViewBlocked(game.physics(), eye, point, mask);
    }

    void Tell(const IUnit& unit, Vector3 at, const char* what) const
    {
        std::printf("  %.1f s: %s %s at %.1f %.1f %.1f, %.0f m away\n", _script.game.clock().exactTime(),
                    unit.Template()->assetName().c_str(), what, at.x, at.y, at.z,
                    Distance(at, _script.game.screen().mainCamera()->object().position()));
    }

    Script& _script;
    const double _start;
    std::unordered_map<const IUnit*, Watched> _known;
};

} // namespace

void Watch(Script& script, double seconds)
{
    StreetWatch watch(script);
    for (const double end = script.game.clock().exactUnscaledTime() + seconds;
         script.game.clock().exactUnscaledTime() < end;)
    {
        script.Frame();
        if (!script.game.screen().mainCamera())
        {
            std::printf("  a screen covers the city\n");
            return;
        }
        watch.Look();
    }
    watch.Count();
}

} // namespace game
