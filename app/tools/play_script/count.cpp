/*
 * Watches the people and cars of the spawn manager and prints each accident as it happens, then
 * the sums. CountAccidents passes a frame and then calls Look, which updates a record for each
 * unit in _known, keyed by its address. From these records come the standing times, on which the
 * search for heaps and the reports of standing cars rest. Blows arrive separately, through the
 * damage event of each person, and are compared with the health that the last Look has stored.
 */
#include "app/tools/play_script/commands.h"
#include "app/tools/play_script/script.h"
#include "platform/people/npc.h"
#include "platform/physics/physics.h"
#include "world/units/spawn_manager.h"

#include <algorithm>
#include <cstdio>
#include <unordered_map>

namespace game
{

namespace
{

/// Counts what goes wrong in the streets by itself, wherever the player looks.
class StreetCount
{
public:
    explicit StreetCount(Script& script) : _script(script) {}

    /// Once a frame.
    void Look()
    {
        SpawnManager& spawned = _script.root().spawnManager();
        for (const auto& person : spawned.Npc.All())
        {
            if (person->Exists() && person->brain())
                Follow(*person);
        }
        // A second pass, after everybody's record is up to date, because a heap is judged by the
        // standing times of several people.
        for (const auto& person : spawned.Npc.All())
        {
            if (StandsFor(*person, LongForPeople))
                LookForHeap(*person);
        }
        for (const auto& car : spawned.Car.All())
        {
            if (car->Exists())
                Follow(*car);
        }
    }

    void Tell() const
    {
        std::printf("  %d run over, %d of them while they fled, %d killed, the fastest car at %.0f km/h; %d heaps; %d "
                    "cars stood for long\n",
                    _blows, _fled, _killed, _fastest, _heaps, _stoodCars);
    }

private:
    static constexpr double LongForPeople = 15;
    static constexpr double LongForCars = 60;
    /// Who backs up and comes back doesn't stand, and yet gets no farther than this (m) in so long (s).
    static constexpr float Progress = 12;
    static constexpr double LongWithoutProgress = 120;

    // The first three fields belong to standing within a metre, the next two to the progress of
    // cars, and the last two to people who are hit.
    struct Watched
    {
        Vector3 stoodAt;
        double stoodSince = 0;
        bool isTold = false;
        Vector3 gotTo;
        double gotThereAt = 0;
        int health = 0;
        // So long ago that the first blow is never taken for part of an earlier one.
        double runOverAt = -INFINITY;
    };

    // Game time, unlike the unscaled time by which CountAccidents measures its end and its pauses.
    double now() const { return _script.game.clock().exactTime(); }

    // Starts the standing time anew unless the unit should move and is still within a metre of
    // where it began. Who has a reason to stand therefore never grows old here.
    void Stand(const IUnit& unit, bool shouldMove)
    {
        Watched& watched = _known[&unit];
        if (shouldMove && Distance(unit.position(), watched.stoodAt) < 1)
            return;
        watched.stoodAt = unit.position();
        watched.stoodSince = now();
        watched.isTold = false;
    }

    // Looks up without adding a record; a unit that is not known yet does not stand.
    bool StandsFor(const IUnit& unit, double seconds) const
    {
        const auto found = _known.find(&unit);
        return found != _known.end() && now() > found->second.stoodSince + seconds;
    }

    void Follow(const HumanBotUnit& person)
    {
        Npc& mind = *person.brain();
        // Must come before Stand, which adds the record: its absence is what makes this
        // subscription happen just once for each person.
        if (!_known.contains(&person))
            mind.OnDamaged.AddFor(_life, [this, &person] { Hurt(person); });
        Stand(person,
              person.isSpawned() && !mind.dead() && mind.moving() && mind.wanderType() == WanderType::Waypoints);
        _known[&person].health = mind.health();
    }

    void Follow(const CarUnit& car)
    {
        const Handle<IEnterableVehicle>& vehicle = car.enterableVehicle();
        // Leaves out cars without a driver, and the one the player sits in.
        const bool drives =
            car.isSpawned() && vehicle && vehicle->HasDriver() && _script.player().GetCurrentVehicle() != vehicle;
        Stand(car, drives);
        Watched& watched = _known[&car];
        // A car that shuttles over five metres keeps renewing its standing time, but never gets 12
        // m from this point, and so is told after 120 seconds.
        if (!drives || Distance(car.position(), watched.gotTo) > Progress)
        {
            watched.gotTo = car.position();
            watched.gotThereAt = now();
        }
        if (now() > watched.gotThereAt + LongWithoutProgress)
        {
            // Starts the time anew, so that the next such report takes another 120 seconds.
            watched.gotThereAt = now();
            ++_stoodCars;
            Tell(car, "has not got on for two minutes");
        }
        // The mark is set only once the car has stood long enough, and Stand clears it when the
        // car moves on: one report for each stand.
        if (!StandsFor(car, LongForCars) || std::exchange(watched.isTold, true))
            return;
        ++_stoodCars;
        Tell(car, "has stood for a minute");
    }

    void LookForHeap(const HumanBotUnit& person)
    {
        constexpr int Few = 3;
        constexpr float Close = 1.5f;
        std::vector<Watched*> heap;
        for (const auto& other : _script.root().spawnManager().Npc.All())
        {
            // The person himself is among them, at distance zero, so two others nearby are enough
            // for a heap.
            if (StandsFor(*other, LongForPeople) && Distance(other->position(), person.position()) < Close)
                heap.push_back(&_known[other.get()]);
        }
        if (int(heap.size()) < Few)
            return;
        // Whoever joins a heap that has been told is marked as well, and does not make it a new
        // one. With three told and a fourth arriving, the count stays at one.
        const bool isKnown = std::ranges::any_of(heap, &Watched::isTold);
        for (Watched* const one : heap)
            one->isTold = true;
        if (isKnown)
            return;
        ++_heaps;
        Tell(person, "stands in a heap");
    }

    void Hurt(const HumanBotUnit& person)
    {
        // One blow meets several parts of the body.
        constexpr double SameBlow = 3;
        const Npc& mind = *person.brain();
        const Handle<Object> car = mind.lastAttacker();
        Watched& watched = _known[&person];
        // Only vehicles count, and only when health is below what the last Look saw: from 100, a
        // hit that leaves 100 is ignored.
        if (!car || !car->Has<IVehicle>() || mind.health() >= watched.health)
            return;
        // Before the check for the same blow, so that a death from a later part of it is still
        // counted.
        _killed += mind.dead();
        // Each hit renews the time, even one that is skipped. Hits at 0, 2 and 4 seconds are one
        // blow, and one at 8 seconds is the next.
        if (now() < std::exchange(watched.runOverAt, now()) + SameBlow)
            return;
        // From metres a second: 10 m/s are 36 km/h.
        const float speed = Length(car->Find<Body>()->velocity()) * 3.6f;
        _fastest = std::max(_fastest, speed);
        ++_blows;
        _fled += mind.fleeing();
        char what[100];
        std::snprintf(what, sizeof(what), "is run over by %s at %.0f km/h%s%s", car->name().c_str(), speed,
                      mind.fleeing() ? ", fleeing" : "", mind.dead() ? ", and dies" : "");
        Tell(person, what);
    }

    void Tell(const IUnit& unit, const char* what) const
    {
        const Vector3 at = unit.position();
        std::printf("  %.1f s: %s %s at %.1f %.1f, %.0f m away\n", now(), unit.Template()->assetName().c_str(), what,
                    at.x, at.z, Distance(at, _script.player().GetPosition()));
    }

    Script& _script;
    std::unordered_map<const IUnit*, Watched> _known;
    int _blows = 0;
    int _fled = 0;
    int _killed = 0;
    float _fastest = 0;
    int _heaps = 0;
    int _stoodCars = 0;
    // Declared last and so destroyed first, before the records and sums that the damage callbacks
    // use.
    OwnLife _life;
};

} // namespace

void CountAccidents(Script& script, double seconds, double pause)
{
    StreetCount count(script);
    const auto now = [&] { return script.game.clock().exactUnscaledTime(); };
    double nextTurn = now() + pause;
    for (const double end = now() + seconds; now() < end;)
    {
        script.Frame();
        count.Look();
        if (now() < nextTurn)
            continue;
        script.Turn({180, 0});
        // Counted from after the turn, so that the time it takes does not shorten the next pause.
        nextTurn = now() + pause;
    }
    count.Tell();
}

} // namespace game
