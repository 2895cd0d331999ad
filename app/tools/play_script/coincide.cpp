/*
 * Stress-tests the running game by letting a place, one or two moments and a few key presses fall
 * within a few frames of one another, then checking that the player can still move by ordinary
 * keys. Two tables of named actions feed it: Coincidence draws from both by index, while the
 * happen command picks a moment by its name. Coincide builds one Coincidence after another from a
 * single seeded Random, plays it frame by frame, asks WalksOn twice and then puts the player back
 * where he began. The first try that leaves him stuck ends the run with an exception.
 */
#include "app/tools/play_script/commands.h"
#include "app/tools/play_script/script.h"
#include "app/tools/play_script/words.h"
#include "core/start/provider_container.h"
#include "core/words.h"
#include "flow/damage/damage_handler.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/scenarios/dialogue_controller.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "jobs/orders/place_settings.h"
#include "jobs/taxi/taxi_settings.h"
#include "missions/missions_module.h"
#include "platform/interface/desktop_controls.h"
#include "platform/interface/interface.h"
#include "player/health/health_manager.h"
#include "progression/battlepass/bp_provider.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

namespace game
{

namespace
{

// A plain function pointer, so lambdas in the tables must capture nothing; that also lets both
// tables be constexpr.
struct Happening
{
    const char* name;
    void (*happen)(Script&);
};

GameMachine& Law(Script& script) { return script.root().machine(); }
MiniGameMachine& Jobs(Script& script) { return script.root().jobs().miniGameMachine(); }
MissionsHandler& Story(Script& script) { return script.root().missions().missionsHandler(); }

void Die(Script& script) { script.player().GetHealthManager()->Damage(10000, nullptr); }

void GetCaught(Script& script)
{
    // A wanted state that is already running is kept as it is; otherwise one is started first, so
    // that the arrest finds one.
    if (!Law(script).wantedState().isActive())
        Law(script).Wanted();
    Law(script).Arrest();
}

// Takes the first vehicle of that name that has no driver and can be entered, then gives him 1.5 s
// to get in. If there is none it returns silently, and what the caller does next happens on foot.
void Sit(Script& script, const char* vehicle)
{
    for (const Script::Found& found : script.Find(vehicle))
    {
        const Handle<IEnterableVehicle> free = found.object->FindDown<IEnterableVehicle>();
        if (!free || free->HasDriver() || !free->CanEnter())
            continue;
        script.root().playerMachine().TryEnterVehicle(free);
        return script.Run(1.5);
    }
}

constexpr Happening Places[] = {
    {"on foot", [](Script&) {}},
    {"at the wheel", [](Script& script) { Sit(script, "Sedan"); }},
    {"in the air",
     [](Script& script) {
         Sit(script, "Helicopter");
         script.Hold("Up", 3);
     }},
    {"in a taxi",
     [](Script& script) {
         Sit(script, "Taxi");
         const Handle<DestinationPlace> place = script.game.world().Find<DestinationPlace>();
         // Without a destination in the world, or if sitting down did not start the taxi job, he
         // just stays where he is and no order is made.
         if (!place || !Jobs(script).IsActive(MiniGameType::Taxi))
             return;
         const OrderPtr order = std::make_shared<Order>("order", 45);
         // Points into the settings' own list, which must not be empty and must outlive the order.
         order->Difficulty = &script.root().jobs().taxiManagerData->settings->orderDifficulties.front();
         order->Destination = {place->object(), place->GetSettings()};
         order->Time = 60;
         order->Distance = 300;
         Jobs(script).TaxiEnterOrder(order);
     }},
    {"in the kitchen", [](Script& script) { Jobs(script).KitchenPlay(); }},
    {"in the cell",
     [](Script& script) {
         // Ten seconds pass after the arrest, so that the moment hits what follows it and not the
         // arrest itself.
         GetCaught(script);
         script.Run(10);
     }},
    {"in the bed",
     [](Script& script) {
         Die(script);
         script.Run(10);
     }},
};

// Picked by index from a seeded Random, so adding, removing or moving an entry changes what an old
// seed brings about. The same holds for Places.
constexpr Happening Moments[] = {
    {"arrest", GetCaught},
    {"death", Die},
    {"explosion",
     [](Script& script) {
         script.root().damageHandler().TryDamageByBigExplosion(script.player().GetPosition(), nullptr);
     }},
    {"mission won", [](Script& script) { Story(script).FireMissionComplete(); }},
    {"mission lost", [](Script& script) { Story(script).FireMissionFail(); }},
    {"talk",
     [](Script& script) {
         script.root().dialogueController().StartDialogue(std::make_shared<DialogueTree>(std::vector{
             DialogueItem(WordIDs::dialogue_name_coach, WordIDs::mission_talk_to_coach, DialogueType::Mission)}));
     }},
    {"order done",
     [](Script& script) {
         // A running taxi job completes its own order; otherwise just the event is fired, as if a
         // kitchen order had paid 40 with 3 stars.
         if (Jobs(script).IsActive(MiniGameType::Taxi))
             return Jobs(script).TaxiCompleteOrder(nullptr);
         script.root().providerContainer().eventMachine().FireOrderComplete(
             {.MiniGameType = MiniGameType::Kitchen, .Price = 40, .Stars = 3});
     }},
    {"level", [](Script& script) { script.root().providerContainer().battlePassProvider().IncrementXp(2000); }},
    {"next day",
     [](Script& script) { script.game.clock().SetUnixTime(script.game.clock().unixTime() + std::int64_t(24) * 3600); }},
    {"wardrobe",
     [](Script& script) {
         script.root().providerContainer().eventMachine().FireSkinCustomizationStart(
             {{script.player().GetFeetPosition(), {}}});
     }},
    {"look around", [](Script& script) { script.root().playerMachine().StartCinematic(Cinematic::CityScanner); }},
    {"journey",
     [](Script& script) {
         script.root().providerContainer().eventMachine().FirePlayerFastTravel(
             script.player().GetPosition() + Vector3::Up * 0.5f, {}, "home");
     }},
    {"gift",
     [](Script& script) { script.root().providerContainer().eventMachine().FireLootPresent({.Title = "A gift"}); }},
};

/// Ordinary keys, until he gets on: those that answer or close what is on the screen, and at the wheel the way out.
bool WalksOn(Script& script, double seconds)
{
    // Tried in turn, one a round, while no joystick can be touched: a screen that ignores Escape
    // gets Enter in the next round. Rounds that press F count too, so they pass over one answer.
    constexpr const char* Answers[] = {"Escape", "Enter", "Digit1", "E", "Digit2"};
    Interface& interface = script.game.interface();
    const auto canMove = [&] {
        return interface.FindTouchable("Joystick") || interface.FindTouchable("VehicleJoystick");
    };
    // Looked at between rounds only, so a last round of four 0.7 s holds, an answer of 0.1 s and
    // 0.7 s of waiting can run about 3.6 s past the end.
    const double end = script.game.clock().exactUnscaledTime() + seconds;
    for (std::size_t i = 0; script.game.clock().exactUnscaledTime() < end; ++i)
    {
        // Four directions, since a wall may block some of them. Whether he can move is asked again
        // before each, because the key before may have opened something.
        for (const char* const key : {"W", "S", "A", "D"})
        {
            if (!canMove())
                break;
            const Vector3 before = script.player().GetMovingTransform()->position();
            script.Hold(key, 0.7);
            // Height is left out, so falling or being lifted does not pass for walking.
            if (Length(Flat(script.player().GetMovingTransform()->position() - before)) > 0.3f)
                return true;
        }
        script.Hold(canMove() ? "F" : Answers[i % std::size(Answers)], 0.1);
        script.Run(0.7);
    }
    return false;
}

/// One moment, and some keys or another moment within a few frames of it.
class Coincidence
{
public:
    // Draws the place, the steps and their frames here, so Happen itself uses no chance. The order
    // of the draws is part of what a seed means.
    Coincidence(Script& script, Random& random) : _random(random)
    {
        const DesktopTable& table = script.game.assets().Get<DesktopTable>("DesktopTable");
        const auto key = [&] {
            return NameOf(table.controls[std::size_t(random.Index(int(table.controls.size())))].key);
        };
        _place = &Places[random.Index(int(std::size(Places)))];
        AddMoment(Middle);
        // In one case of four a second moment joins in, possibly the same one again, at a frame of
        // its own.
        if (random.Index(4) == 0)
            AddMoment(random.Int(0, Last));
        for (int i = random.Int(1, 3); i > 0; --i)
            AddKey(key(), random.Int(0, Last));
    }

    void Happen(Script& script)
    {
        std::printf("  %s", _place->name);
        for (const Step& step : _steps)
            std::printf(", %s at %d", step.name.c_str(), step.frame);
        std::printf("\n");
        _place->happen(script);
        // Runs on to frame 24 + 12 = 36, so that a key pressed at frame 24 for the longest time,
        // 12 frames, is still released and stays down for nobody after it.
        for (int frame = 0; frame <= Last + LongestPress; ++frame)
        {
            for (const Step& step : _steps)
            {
                if (step.frame == frame)
                    step.moment ? step.moment->happen(script) : script.Press(step.name, true);
                if (!step.moment && step.frame + step.frames == frame)
                    script.Press(step.name, false);
            }
            script.Frame();
        }
    }

private:
    static constexpr int Middle = 12;
    static constexpr int Last = 24;
    static constexpr int LongestPress = 12;

    struct Step
    {
        std::string name;
        int frame;
        /// For which a key is down.
        int frames;
        // Null for a key; otherwise it points into Moments, which outlives the step.
        const Happening* moment;
    };

    void AddMoment(int frame)
    {
        const Happening& moment = Moments[_random.Index(int(std::size(Moments)))];
        _steps.push_back({moment.name, frame, 0, &moment});
    }
    // A repeated key is dropped and not drawn again, so there may be fewer keys than were asked
    // for. Kept twice, the first release would cut the second press short.
    void AddKey(const std::string& key, int frame)
    {
        // One key is down once.
        if (std::ranges::find(_steps, key, &Step::name) == _steps.end())
            _steps.push_back({key, frame, _random.Int(1, LongestPress), nullptr});
    }

    Random& _random;
    const Happening* _place;
    std::vector<Step> _steps;
};

} // namespace

void Happen(Script& script, Words& words)
{
    // Names may hold spaces, so the words are joined again: "order" and "done" become "order
    // done", which must match the table exactly.
    std::string name = words.Text();
    while (const std::optional<std::string> more = words.Next<std::string>())
        name += " " + *more;
    const auto moment = std::ranges::find(Moments, name, [](const Happening& one) { return std::string(one.name); });
    if (moment == std::end(Moments))
        throw std::runtime_error("no such moment");
    moment->happen(script);
}

void Coincide(Script& script, Words& words)
{
    constexpr double Patience = 120;
    const int tries = int(words.Number());
    // The same seed, 1 if none is given, draws the same sequence of tries.
    Random random(std::uint64_t(words.Number(1)));
    const Vector3 home = script.player().GetPosition();
    for (int i = 1; i <= tries; ++i)
    {
        // Taken before the try, so the report tells of errors from this one alone. Errors are
        // printed but do not fail it; being stuck does.
        const int failures = script.game.log().failures();
        script.root().providerContainer().inventoryMachine().ChangeMoneyAmount(500);
        Coincidence(script, random).Happen(script);
        const double start = script.game.clock().exactUnscaledTime();
        script.Run(double(random.Int(0, 3)));
        bool walksOn = WalksOn(script, Patience);
        // Some things come late.
        script.Run(2);
        // Asked again because what came up during those 2 s may hold him once more; skipped if he
        // was stuck already.
        walksOn = walksOn && WalksOn(script, Patience);
        std::printf("  %s after %.0f s%s\n", walksOn ? "walks on" : "stuck",
                    script.game.clock().exactUnscaledTime() - start,
                    script.game.log().failures() > failures ? ", with errors in the log" : "");
        if (!walksOn)
            throw std::runtime_error("he does not walk on after try " + std::to_string(i));
        // He is out of the vehicle for a second before the teleport. Beyond his place nothing is
        // reset here, so a later try can start with what an earlier one left behind, such as a
        // wanted level.
        if (script.player().GetCurrentVehicle())
            script.root().playerMachine().TryLeaveVehicle(VehicleExitReason::PlayerInput);
        script.Run(1);
        script.player().PlayerTeleport(home, {});
        script.Run(0.5);
    }
}

} // namespace game
