/*
 * Gives a script its vocabulary: a table of command words, each with its arguments, a help text
 * and a function that plays, changes or reports on the running game. A function pulls its
 * arguments from Words one after the other, so the order of the reads is the order in which they
 * are typed, and a read with a default makes its argument optional. What takes time lets the game
 * run on, frame by frame, through Script or Driver until a goal or a time limit is reached. A goal
 * that can't be found mostly ends in a runtime_error, while results are printed as indented lines.
 * Commands hands the table out.
 */
#include "app/tools/play_script/commands.h"

#include "analytics/records.h"
#include "app/tools/play_script/driver.h"
#include "app/tools/play_script/fugitive.h"
#include "app/tools/play_script/script.h"
#include "app/tools/play_script/words.h"
#include "core/saving/save_machine.h"
#include "core/settings/settings_provider.h"
#include "core/start/provider_container.h"
#include "core/words.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/inventory/items.h"
#include "flow/machines/game_machine.h"
#include "flow/scenarios/dialogue_controller.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "missions/missions_module.h"
#include "navigation/navigator/navigation_arrow.h"
#include "navigation/navigator/navigation_line_renderer.h"
#include "platform/interface/interface.h"
#include "platform/interface/widgets.h"
#include "platform/people/npc.h"
#include "platform/picture/camera.h"
#include "platform/services/analytics.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/progression_module.h"
#include "progression/quests/daily_quests_controller.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/vote/vote_provider.h"
#include "world/paths/path_handler.h"
#include "world/wanted/wanted_handler.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <optional>

namespace game
{

namespace
{

/// Where on the ground; he looks for its height by himself.
Vector3 Place(Script& script, Words& words)
{
    // Two numbers make a place, with his own height between them: "10 20" while he stands at
    // height 3 gives {10, 3, 20}.
    const float x = words.Number();
    return {x, script.player().GetPosition().y, words.Number()};
}

/// Pixels, from shares of the screen.
Vector2 Spot(Script& script, Words& words)
{
    // On a screen of 1920 by 1080, "0.5 0.25" becomes {960, 270}.
    const Screen& screen = script.game.screen();
    const float x = words.Number() * float(screen.width());
    return {x, words.Number() * float(screen.height())};
}

struct Pose
{
    Vector3 position;
    Quaternion rotation;
};

/// X Z [YAW [Y]]
Pose ReadPose(Words& words, float height)
{
    // The order typed is not that of the vector, since the height is optional and comes last: "5 7
    // 90 2" gives the position {5, 2, 7} with a yaw of 90, and "5 7" gives {5, height, 7} with a
    // yaw of 0. The height is a world coordinate, not one above the ground.
    const float x = words.Number();
    const float z = words.Number();
    const float yaw = words.Number(0);
    return {{x, words.Number(height), z}, FromEuler({0, yaw, 0})};
}

void Until(Script& script, Words& words)
{
    const std::string control = words.Text();
    const double end = script.game.clock().exactUnscaledTime() + double(words.Number(60));
    // Looks before it waits, so a control that is there already costs no frame. Once the time is
    // up, 60 s unless told otherwise, it throws, and the commands that rely on the control do not
    // run blindly.
    while (!script.game.interface().FindTouchable(control))
    {
        if (script.game.clock().exactUnscaledTime() > end)
            throw std::runtime_error(control + " does not come");
        script.Frame();
    }
}

void Hold(Script& script, Words& words)
{
    const std::string keys = words.Text();
    script.Hold(keys, double(words.Number()));
    // One frame more, so that the game has moved on since the hold ended when the next command
    // acts.
    script.Frame();
}

// A swipe that goes nowhere and lasts 0.05 s.
void Tap(Script& script, Vector2 place) { script.Swipe(place, place, 0.05); }

void TapControl(Script& script, Words& words)
{
    const std::string control = words.Text();
    // Does not wait: a control that can't be touched at this moment throws. Where it may come
    // late, the until command goes first.
    const Element* const element = script.game.interface().FindTouchable(control);
    if (!element)
        throw std::runtime_error(control + " can't be touched");
    Tap(script, element->placement().center());
}

void Aim(Script& script, Words& words)
{
    const std::vector<Script::Found> found = script.Find(words.Text());
    // Chosen once and kept, even if another one of the name comes nearer. With nothing found the
    // goal is null and the command ends at once, without using up its seconds.
    const Handle<Object> goal = found.empty() ? nullptr : found.front().body;
    const double end = script.game.clock().exactUnscaledTime() + double(words.Number());
    // The handle is tested before every frame, so aiming also ends early if it turns empty. The
    // point aimed at lies 1.2 m above the object's origin.
    for (; goal && script.game.clock().exactUnscaledTime() < end; script.Frame())
        script.TurnTowards(goal->position() + Vector3{0, 1.2f, 0});
}

/// To where the line on the ground leads, or else the arrow.
Handle<Object> GuidedTo(Script& script)
{
    // The line wins over the arrow if both have a target; null means that nobody leads him right
    // now. The callers ask again frame by frame, as the target may change or go.
    const Handle<NavigationLineRenderer> line = script.game.world().Find<NavigationLineRenderer>();
    if (line && line->ActiveTarget())
        return line->ActiveTarget();
    const Handle<NavigationArrow> arrow = script.game.world().Find<NavigationArrow>();
    return arrow ? arrow->ActiveTarget() : nullptr;
}

void WalkToTarget(Script& script, double end)
{
    /// So near the end he stops (m).
    constexpr float Reach = 1.6f;
    // Needs a PathHandler in the world, as it is dereferenced unchecked.
    const PathHandler& paths = *script.game.world().Find<PathHandler>();
    std::vector<Vector3> way;
    // Outlives the guidance for a short stretch: if the target goes away while he is 5 m off, he
    // walks on to its last place, but at 12 m the goal is dropped and he stops.
    std::optional<Vector3> goal;
    // Zero, so that the first round plans at once.
    double nextPlan = 0;
    script.Press("W", true);
    for (double now = 0; (now = script.game.clock().exactUnscaledTime()) < end; script.Frame())
    {
        const Vector3 at = script.player().GetFeetPosition();
        // The last steps nobody leads him.
        if (const Handle<Object> target = GuidedTo(script))
            goal = target->position();
        else if (goal && Length(Flat(*goal - at)) > 8)
            goal.reset();
        // Ends when nobody leads him, when he has got into a vehicle, or when he is within reach.
        // The vehicle matters because the walk is done with W, which would then drive.
        if (!goal || script.player().GetCurrentVehicle() || Length(Flat(*goal - at)) < Reach)
            break;
        // Planned anew about every 2 s, since the target may move meanwhile, but not every frame.
        if (now > nextPlan)
        {
            paths.IsReachableByPedestrian(at, *goal, way, 10);
            nextPlan = now + 2;
        }
        // Without a path he heads straight for the goal.
        if (way.empty())
            way.push_back(*goal);
        script.TurnAlong(way);
    }
    // Both the breaks and the time limit lead here, so W does not stay down for the next command.
    script.Press("W", false);
}

/// To one target after another, or to the first one only.
void DriveToTarget(Script& script, double end, bool goesOn, float haste)
{
    /// Well inside the circles on the ground.
    constexpr float Reach = 7;
    /// So long somebody gets in or out, while nobody leads him (s).
    constexpr double Patience = 8;
    Driver driver(script, haste);
    // The guidance may not be there yet, so he waits for it, at most until the end of the whole
    // command.
    while (!GuidedTo(script) && script.game.clock().exactUnscaledTime() < end)
        script.Frame();
    Handle<Object> target;
    while (driver.IsDriving() && script.game.clock().exactUnscaledTime() < end)
    {
        // Asked again each round, because a change of target is how this loop notices that one
        // place is done and the next one is due.
        const Handle<Object> wanted = GuidedTo(script);
        if (!wanted && goesOn)
        {
            // Between two places the guidance may be gone for a while. The car is stopped and
            // waits up to 8 s; a new target starts the round again, otherwise the check below ends
            // the drive.
            driver.Stop();
            const double enough = script.game.clock().exactUnscaledTime() + Patience;
            while (!GuidedTo(script) && script.game.clock().exactUnscaledTime() < enough)
                script.Frame();
            if (GuidedTo(script))
                continue;
        }
        // When just one place is wanted, a switch to another target means that the first is done.
        // The target is null in the first round, so the first one to appear does not count as a
        // switch.
        if (!wanted || (target && target != wanted && !goesOn))
            break;
        // Plans only for a new target or when the driver has lost his way. The target is set
        // inside the call, so the next round compares with the one that the way was planned for.
        if (target != wanted || driver.IsLost())
            driver.PlanWay((target = wanted)->position());
        driver.Frame(!goesOn);
        // With a single place he ends by himself: less than 2 left of the way, or closer than 7 to
        // the target in a straight line, even if the way goes round. When going on, arrival is
        // left to the game, which takes the guidance away or moves it.
        if (!goesOn && (driver.Left() < 2 ||
                        Distance(target->position(), script.player().GetMovingTransform()->position()) < Reach))
            break;
    }
    if (!goesOn)
        driver.Stop();
}

/// As long as he is led. Tells where it ends, or where he is stuck.
void Follow(Script& script, Words& words)
{
    const double end = script.game.clock().exactUnscaledTime() + double(words.Number());
    if (script.player().GetCurrentVehicle())
    {
        // Read into a variable of its own, as the haste comes after it and both go into one call,
        // where C++ does not fix the order of the arguments. A missing word compares unequal to
        // "on". On foot neither is read.
        const bool goesOn = words.Next<std::string>() == "on";
        DriveToTarget(script, end, goesOn, words.Number(1));
    }
    else
        WalkToTarget(script, end);
    script.Run(0.3);
    const Vector3 at = script.player().GetPosition();
    std::printf("  %.1f %.1f\n", double(at.x), double(at.z));
}

void Enter(Script& script, Words& words)
{
    const std::string name = words.Text();
    const std::vector<Script::Found> found = script.Find(name);
    // The first of that name that is a vehicle and has no driver. Things that merely share the
    // name are passed over.
    const auto parked = std::ranges::find_if(found, [](const Script::Found& one) {
        const Handle<IEnterableVehicle> vehicle = one.object->FindDown<IEnterableVehicle>();
        return vehicle && !vehicle->HasDriver();
    });
    if (parked == found.end())
        throw std::runtime_error("no parked " + name);
    const Object& vehicle = *parked->object;
    // Goes the way a player would, walking up, looking and pressing F, and so also tests that the
    // vehicle can be reached; Sit in coincide.cpp asks the player machine directly.
    script.Walk(vehicle.position(), 60, 2.6f);
    script.LookAt(vehicle.position() + Vector3::Up * 0.3f);
    script.Hold("F", 0.1);
    script.Run(2);
    // Just told, not thrown, so the script goes on with him on foot. No parked vehicle at all does
    // throw, above.
    if (!script.player().GetCurrentVehicle())
        std::printf("  he does not get in\n");
}

void Drive(Script& script, Words& words)
{
    constexpr float Reach = 8;
    Driver driver(script);
    // The place has to be read before the seconds, which follow it in the words.
    driver.PlanStraightWay(Place(script, words));
    const double end = script.game.clock().exactUnscaledTime() + double(words.Number(30));
    while (driver.IsDriving() && driver.Left() > Reach && script.game.clock().exactUnscaledTime() < end)
        driver.Frame(false);
}

/// Over one after the other, as long as there are any.
void Catch(Script& script, Words& words)
{
    // Longest time on one plan (s), so that goals and things to avoid that move are followed about
    // four times a second.
    constexpr double Plan = 0.25;
    const std::string name = words.Text();
    const double end = script.game.clock().exactUnscaledTime() + double(words.Number());
    const std::string avoidedName = words.Next<std::string>().value_or("");
    Driver driver(script);
    Handle<Object> goal;
    while (driver.IsDriving() && script.game.clock().exactUnscaledTime() < end)
    {
        const Object& car = *script.player().GetMovingTransform();
        // Rather ahead than behind, and rather the one that he is after.
        const auto effort = [&](const Script::Found& one) {
            // The lowest effort wins. Something 20 m straight ahead costs 20 - 30 = -10, something
            // 10 m straight behind 10 + 30 = 40, so he does not turn round for it. The present
            // goal gets 8 off, which keeps him from swinging between two that are about equal.
            return one.distance - (one.body == goal ? 8.0f : 0.0f) -
                   Dot(Normalized(one.body->position() - car.position()), car.forward()) * 30;
        };
        std::vector<Script::Found> found = script.Find(name);
        // Dead people drop out, or he would stay with those he has run over. Objects without an
        // Npc are kept, so things can be caught as well as people.
        std::erase_if(found, [](const Script::Found& one) {
            const Handle<Npc> mind = one.body->Find<Npc>();
            return mind && mind->dead();
        });
        if (found.empty())
            break;
        // The effort reads the goal by reference; it still sees the old one, as the assignment
        // comes after the search is done.
        goal = std::ranges::min_element(found, {}, effort)->body;
        std::vector<Vector3> avoided;
        if (!avoidedName.empty())
        {
            for (const Script::Found& one : script.Find(avoidedName))
                avoided.push_back(one.body->position());
        }
        driver.PlanStraightWay(goal->position(), avoided);
        const Vector3 place = goal->position();
        const double next = script.game.clock().exactUnscaledTime() + Plan;
        // The plan holds until the goal is gone or inactive, has moved 1 m from the place planned
        // for, or 0.25 s are over. Then the outer loop looks for everything anew.
        while (driver.IsDriving() && goal && goal->active() && Distance(goal->position(), place) < 1 &&
               script.game.clock().exactUnscaledTime() < next)
            driver.Frame(false);
    }
}

void Put(Script& script, Words& words)
{
    Object& object = script.Nearest(words.Text());
    const Pose pose = ReadPose(words, 0.8f);
    object.SetPose(pose.position, pose.rotation);
    // Half a second for the world to settle before the next command looks at it.
    script.Run(0.5);
}

void Teleport(Script& script, Words& words)
{
    const Pose pose = ReadPose(words, 0.5f);
    script.player().PlayerTeleport(pose.position, pose.rotation);
    script.Run(0.5);
}

void Give(Script& script, Words& words)
{
    const std::string name = words.Text();
    auto* const item = script.game.assets().Find<ItemObject>(name);
    // An unknown name throws before the inventory is touched.
    if (!item)
        throw std::runtime_error("no item " + name);
    script.root().providerContainer().inventoryMachine().AddItem(*item, int(words.Number(1)));
}

void Add(Script& script, Words& words)
{
    const std::string name = words.Text();
    const Object* const pattern = script.game.assets().FindTemplate(name);
    if (!pattern)
        throw std::runtime_error("no template " + name);
    script.game.world().Instantiate(*pattern);
    script.Run(0.1);
}

void RaiseStars(Script& script, Words& words)
{
    GameMachine& machine = script.root().machine();
    // Read before Wanted is called, which changes the answer: if he is not wanted yet, that call
    // counts as the first star. So "3" leaves 2 to add when he is not wanted, and 3 when he is.
    // With "1" and no wanted state, nothing is left and Wanted alone does it.
    const int missing = int(words.Number()) - (machine.wantedState().isActive() ? 0 : 1);
    machine.Wanted();
    if (missing > 0)
        machine.IncrementWantedLevel(missing);
}

void Kill(Script& script, Words& words)
{
    const std::string name = words.Text();
    // Stops after the first one alive. Dead ones and objects without an Npc are passed over, so
    // the exception also comes when people of that name are found but none of them lives.
    for (const Script::Found& found : script.Find(name))
    {
        const Handle<Npc> mind = found.object->FindDown<Npc>();
        if (mind && !mind->dead())
            return mind->Damage(1000, TargetType::Player, script.player().GetAttacker());
    }
    throw std::runtime_error("nobody is called " + name);
}

void Hurt(Script& script, Words& words)
{
    const float share = words.Number() / 100;
    const Handle<IEnterableVehicle> vehicle = script.player().GetCurrentVehicle();
    if (!vehicle)
        return script.player().SetHealthPercent(share);
    IDamage& damage = *vehicle->GetDamageSystem();
    // A vehicle is brought down by the difference, not set to a value: with 80 of 100 health, "25"
    // does 80 - 25 = 55 damage and leaves 25.
    damage.DoDamage(damage.GetHealth() - int(float(damage.GetMaxHealth()) * share), nullptr, false);
}

void Hear(Script& script, Words& words)
{
    std::vector<DialogueItem> lines;
    while (const std::optional<std::string> name = words.Next<std::string>())
    {
        int text = 0;
        // Looks up the name among the WordIDs and fills in its number. An unknown name throws
        // before the dialogue starts, so no half of it is heard. Whichever text is named, the
        // coach is shown as the speaker.
        if (!ValueOf(TypeOf<WordIDs>(), *name, text))
            throw std::runtime_error("no text " + *name);
        lines.emplace_back(WordIDs::dialogue_name_coach, WordIDs(text), DialogueType::Mission);
    }
    script.root().dialogueController().StartDialogue(std::make_shared<DialogueTree>(std::move(lines)));
}

void TakePicture(Script& script, Words& words)
{
    const std::string name = words.Text();
    // Whether this number is there decides between the two kinds of picture: his own view without
    // it, one of him with it.
    const std::optional<float> around = words.Next<float>();
    if (!around)
        return script.TakePicture(name);
    // Read ahead of the call, as two reads among the arguments of one call could happen in either
    // order and swap distance and height.
    const float distance = words.Number(3);
    script.TakePictureOfHim(name, *around, distance, words.Number(0.3f));
}

void TakeView(Script& script, Words& words)
{
    const std::string name = words.Text();
    const float x = words.Number();
    const float z = words.Number();
    // The height comes third in the words but second in the vector, and yaw comes before the tilt:
    // "1 2 5 90 10" gives the place {1, 5, 2} and the angles {10, 90, 0}.
    const Vector3 place{x, words.Number(), z};
    const float yaw = words.Number();
    script.TakeView(name, place, FromEuler({words.Number(0), yaw, 0}));
}

void ShowState(Script& script, Words&)
{
    const PlayerHandler& player = script.player();
    const Vector3 at = player.GetPosition();
    const Vector3 ahead = player.GetDirection();
    const WantedState& wanted = script.root().machine().wantedState();
    // The yaw is 0 when he looks along positive z and 90 along positive x, as in the angles that
    // teleport takes.
    std::printf("  %.1f s: at %.1f %.1f %.1f, yaw %.0f, health %d, money %d, stars %d, arrest %.2f, escape %.2f\n",
                script.game.clock().exactTime(), at.x, at.y, at.z, std::atan2(ahead.x, ahead.z) * RadiansToDegrees,
                player.GetHealth(), script.root().providerContainer().inventoryMachine().GetMoneyAmount(),
                wanted.level(), wanted.arrestPercent(), wanted.vanishPercent());
}

// Looks among the day's trackers for exactly this id. The commands that pin, claim or skip all
// come through here, so an unknown id throws before they change something.
QuestTrackerPtr Quest(Script& script, Words& words)
{
    const std::string id = words.Text();
    for (const QuestTrackerPtr& quest : script.root().progression().dailyQuestsController().GetTrackers())
    {
        if (quest->GetRuleId() == id)
            return quest;
    }
    throw std::runtime_error("no quest " + id + " today");
}

void ShowQuests(Script& script, Words& words)
{
    const ProviderContainer& services = script.root().providerContainer();
    // Not a filter: it has a checkup bundle created first, and the list below then reads the
    // trackers from the provider.
    if (words.Next<std::string>() == "all")
        services.dailyQuestsProvider().CreateCheckupBundle(true);
    for (const QuestTrackerPtr& quest : services.dailyQuestsProvider().GetTrackersSortedByPriority())
    {
        const QuestProgress& progress = quest->GetProgress();
        std::printf("  %s: %s, %d of %d%s%s, %s money, %s XP\n", quest->GetRuleId().c_str(),
                    quest->GetTitle().text().c_str(), progress.GetPlayerCount(), progress.GetTargetCount(),
                    services.dailyQuestsProvider().IsActive(*quest) ? ", pinned" : "",
                    quest->IsRewardReceived() ? ", paid" : "", quest->GetRewardMoneyText().c_str(),
                    quest->GetRewardXpText().c_str());
    }
    const BpDataProvider& battlePass = services.battlePassProvider().GetDataProvider();
    // Without an active season nothing is printed about the battle pass. The level is shown one
    // higher than its number, so number 0 appears as level 1.
    if (const BpSeasonData* const season = battlePass.GetActiveSeason())
        std::printf("  %s, level %d, %s\n", battlePass.GetTitle(*season).text().c_str(),
                    battlePass.GetCurrentLevelNum(*season) + 1,
                    battlePass.GetNextLevelXpCounter(*season).text().c_str());
}

void ShowAchievements(Script& script, Words&)
{
    // Needs the stored data to be loaded, as the pointer is dereferenced unchecked.
    const GameServiceData& data = *script.root().saveMachine().gameServiceStorage().GetData();
    for (const auto& [name, count] : data.counters)
        std::printf("  %s %d", name.c_str(), count);
    // The cast makes the score fit the format, whatever integer type it has. Counters and boards
    // share one line and achievements get the next; both line ends are printed even if there is
    // nothing on them.
    for (const auto& [name, score] : data.leaderboards)
        std::printf("  %s board %lld", name.c_str(), static_cast<long long>(score));
    std::printf("\n");
    for (const std::string& name : data.achievements)
        std::printf("  %s", name.c_str());
    std::printf("\n");
}

void ShowPolice(Script& script, Words&)
{
    // Generic, as officers and cars may be kept in lists of different types; a role needs just a
    // position, IsDead and a target mode.
    const auto show = [&](const auto& list, const char* what) {
        for (const auto& role : list)
        {
            const Vector3 at = role->GetPosition();
            std::printf("  %s %.1f m away at %.1f %.1f %.1f, %s\n", what, Distance(at, script.player().GetPosition()),
                        at.x, at.y, at.z, role->IsDead() ? "dead or left" : NameOf(role->targetMode()).c_str());
        }
    };
    // Those on duty are printed before the reserves, and both kinds look alike but for the label.
    const WantedHandler& police = script.root().wantedHandler();
    show(police.pedestrians(), "officer");
    show(police.riders(), "car");
    show(police.pedestriansReserve(), "officer off duty");
    show(police.ridersReserve(), "car off duty");
}

void ShowFound(Script& script, Words& words)
{
    constexpr std::size_t Most = 8;
    std::vector<Script::Found> found = script.Find(words.Text());
    // The smaller of both sizes, because resizing a shorter list to 8 would fill it up with empty
    // entries whose bodies are read below.
    found.resize(std::min(found.size(), Most));
    for (const Script::Found& one : found)
    {
        const Vector3 at = one.body->position();
        std::printf("  %s %.1f m away at %.1f %.1f %.1f\n", one.object->name().c_str(), one.distance, at.x, at.y, at.z);
    }
}

void ShowButtons(Script& script, Words&)
{
    for (const Handle<Button>& button : script.game.world().FindAll<Button>())
    {
        // The same lookup that until and tap use, so a name printed here works with them. It goes
        // by name: if two buttons share one and it can be touched, both are printed.
        if (script.game.interface().FindTouchable(button->object().name()))
            std::printf("  %s", button->object().name().c_str());
    }
    std::printf("\n");
}

void ShowReports(Script& script, Words&)
{
    // Stays subscribed after the command returns, tied to the life of the provider container. The
    // handler therefore captures nothing, neither the script nor the words.
    script.game.analytics().OnEvent.AddFor(script.root().providerContainer().life(),
                                           [](const std::string& name, const std::string& parameters) {
                                               std::printf("  %s %s\n", name.c_str(), parameters.c_str());
                                           });
}

void ShowMission(Script& script, Words& words)
{
    MissionsHandler& story = script.root().missions().missionsHandler();
    const std::string end = words.Next<std::string>().value_or("");
    // The end is fired before the current mission is read, so what is printed is the state after
    // it. Any other word is ignored.
    if (end == "done")
        story.FireMissionComplete();
    else if (end == "failed")
        story.FireMissionFail();
    const MissionPtr mission = story.GetCurrentMission();
    // The joined string is a temporary that lives until printf returns; a pointer to it kept in a
    // variable would dangle.
    std::printf("  %s\n", mission ? (mission->GetID() + ": " + mission->GetTitle().text()).c_str() : "none");
}

void ShowJob(Script& script, Words&)
{
    MiniGameMachine& jobs = script.root().jobs().miniGameMachine();
    // Dereferences the order and its difficulty, so the branches below check that there is an
    // order before they call it.
    const auto show = [&](const char* job, const OrderPtr& order, float left) {
        std::printf("  %s: %s, %.0f m, $%d, %.0f of %.0f s left, %s %s\n", job,
                    order->Difficulty->GetTitle(script.game).text().c_str(), order->Distance, order->Price, left,
                    order->Time, NameOf(order->Status).c_str(), NameOf(order->CancelReason).c_str());
    };
    // Tried one job after the other, and a job that runs without an order falls through to the
    // last line. An ambulance order holds two, and the one shown depends on whether the patient is
    // being delivered or still to be picked up.
    if (jobs.IsActive(MiniGameType::Taxi) && jobs.taxiState().order())
        show("taxi", jobs.taxiState().order(), jobs.taxiState().remainingTime());
    else if (jobs.IsActive(MiniGameType::Ambulance) && jobs.ambulanceState().order())
        show("ambulance",
             jobs.ambulanceState().IsDelivering() ? jobs.ambulanceState().order()->DeliveringOrder
                                                  : jobs.ambulanceState().order()->PickingOrder,
             jobs.ambulanceState().remainingTime());
    else if (jobs.IsActive(MiniGameType::Hunter) && jobs.hunterState().order())
        show("police", jobs.hunterState().order()->Order, jobs.hunterState().remainingTime());
    else
        std::printf("  no order\n");
    // Listed whatever job is running, as possible clients are there without an order too.
    for (const auto& client : script.root().jobs().taxiPassengersHandler().passengers())
    {
        const Vector3 at = client->GetPosition();
        std::printf("  client at %.0f %.0f: %s%s%s\n", at.x, at.z, NameOf(client->GetState()).c_str(),
                    client->IsDead() ? ", dead" : "",
                    client->humanBotUnit().brain()->object().Has<MiniGameClientMarker>() ? ", spared by taxis" : "");
    }
}

// Word, arguments, help and function. Brackets in the arguments stand for reads with a default or
// optional reads in the function, as [S] of until goes with its 60, so the two have to be changed
// together. Being constexpr, the table can hold just what is known at compile time.
constexpr Command List[] = {
    {"until", "CONTROL [S]", "waits until it can be touched", Until},
    {"wait", "S", "", [](Script& script, Words& words) { script.Run(double(words.Number())); }},
    {"rate", "N", "frames a second; 0 for uneven ones",
     [](Script& script, Words& words) { script.SetRate(double(words.Number())); }},

    {"hold", "KEYS S", "as in \"hold W+Shift 2\"", Hold},
    {"press", "KEYS", "until released", [](Script& script, Words& words) { script.Press(words.Text(), true); }},
    {"release", "KEYS", "", [](Script& script, Words& words) { script.Press(words.Text(), false); }},
    {"tap", "CONTROL", "by the name of its object, with a finger, whose controls are drawn until the next key",
     TapControl},
    {"at", "X Y", "taps there, in shares of the screen from its lower left",
     [](Script& script, Words& words) { Tap(script, Spot(script, words)); }},
    {"swipe", "X Y X Y S", "from there to there",
     [](Script& script, Words& words) {
         // Two statements, not two arguments of Swipe: there C++ leaves the order open, and start
         // and end could change places.
         const Vector2 from = Spot(script, words);
         const Vector2 to = Spot(script, words);
         script.Swipe(from, to, double(words.Number()));
     }},
    {"wheel", "X Y NOTCHES", "turns the mouse's, up positive, over that place",
     [](Script& script, Words& words) {
         // The pointer goes there first, since the wheel acts on what lies under it.
         script.game.input().MouseMoved(Spot(script, words), {});
         script.game.input().WheelTurned({0, words.Number()});
         script.Run(0.5);
     }},

    {"turn", "RIGHT [UP]", "by mouse",
     [](Script& script, Words& words) {
         const float right = words.Number();
         script.Turn({right, words.Number(0)});
     }},
    {"look", "X Z [Y]", "turns until that is in the middle",
     [](Script& script, Words& words) {
         const Vector3 place = Place(script, words);
         // Without a third number the height is his own, which Place has filled in: "10 20 5"
         // looks at {10, 5, 20}.
         script.LookAt({place.x, words.Number(place.y), place.z});
     }},
    {"aim", "NAME S", "keeps the nearest object of the name in the middle", Aim},
    {"go", "X Z [S]", "walks there in a straight line",
     [](Script& script, Words& words) {
         // The place is read before the time limit, which is 30 s here and 60 s for walk, whose
         // way may lead round corners.
         const Vector3 place = Place(script, words);
         script.Go(place, double(words.Number(30)));
     }},
    {"walk", "X Z [S]", "through doors and round corners",
     [](Script& script, Words& words) {
         const Vector3 place = Place(script, words);
         script.Walk(place, double(words.Number(60)));
     }},
    {"follow", "S [on [HASTE]]",
     "walks, or drives in a hurry, to where line or arrow lead; on: by car from one place to the next, at a share of "
     "the "
     "speed that he dares",
     Follow},
    {"enter", "NAME", "the nearest parked vehicle of the name", Enter},
    {"drive", "X Z [S]", "in a straight line", Drive},
    {"rush", "S [HASTE]", "through the city, and tells what throws, spins or rolls his vehicle", Rush},
    {"catch", "NAME S [NAME]", "drives over one object of the name after the other, and round those of the second",
     Catch},
    {"flee", "S", "runs or drives from the police, and tells how it ended",
     [](Script& script, Words& words) { Fugitive(script).Flee(double(words.Number())); }},

    {"fight", "S NAME...", "beats people of those names with what he holds", Fight},
    {"cook", "S [LATE]", "the pizza that is ordered, which stays in the oven for so many seconds too long", Cook},

    {"teleport", "X Z [YAW [Y]]", "", Teleport},
    {"put", "NAME X Z [YAW [Y]]", "the nearest object of the name there", Put},
    {"add", "TEMPLATE", "into the running city, such as DebugPanel", Add},
    {"money", "N", "gives him so much",
     [](Script& script, Words& words) {
         script.root().providerContainer().inventoryMachine().ChangeMoneyAmount(int(words.Number()));
     }},
    {"give", "ITEM [N]", "by the name of its asset", Give},
    {"stars", "N", "raises the wanted level by so many", RaiseStars},
    {"hurt", "PERCENT", "leaves his vehicle so much health, on foot himself", Hurt},
    {"language", "CODE", "of the game, as in \"de\"",
     [](Script&, Words& words) { ProviderContainer::Instance->settingsProvider().SetLanguage(words.Text()); }},
    {"later", "HOURS", "lets the wall clock jump ahead",
     [](Script& script, Words& words) {
         // Fractions of an hour count: "0.5" adds 1800 s.
         script.game.clock().SetUnixTime(script.game.clock().unixTime() + std::int64_t(words.Number() * 3600));
     }},
    {"kill", "NAME", "the nearest person whose name begins so, by the player's hand", Kill},
    {"hear", "TEXT...", "lines that somebody says, by their names in the texts", Hear},

    {"job", "", "the order of his job, or the last one", ShowJob},
    {"mission", "[done|failed]", "the one that runs; ends it first", ShowMission},
    {"pin", "QUEST", "by the name that quests shows; again to unpin it",
     [](Script& script, Words& words) {
         script.root().providerContainer().dailyQuestsProvider().ToggleTargetToTracker(Quest(script, words));
     }},
    {"claim", "QUEST", "what it pays",
     [](Script& script, Words& words) {
         script.root().progression().dailyQuestsController().ApplyItemReward(Quest(script, words));
     }},
    {"skip", "QUEST", "for an advert",
     [](Script& script, Words& words) {
         script.root().progression().dailyQuestsController().SkipItem(Quest(script, words));
     }},

    {"vote", "EVENT", "opens it, by the name of its asset",
     [](Script& script, Words& words) {
         ProviderContainer::Instance->voteProvider().Show(script.game.assets().Get<VoteEventData>(words.Text()),
                                                          "play_script");
     }},

    {"picture", "NAME [AROUND [FAR [UP]]]", "as he sees it, or of him: from 0, before his face", TakePicture},
    {"view", "NAME X Z Y YAW [DOWN]", "of the city near him from there, and nothing else", TakeView},
    {"sound", "NAME",
     "what he has heard since the last one, as a file, and how loud each second was: in LUFS, mean/loudest",
     [](Script& script, Words& words) { std::printf("  %s\n", script.TakeSound(words.Text()).c_str()); }},
    {"state", "", "where he is and how he does", ShowState},
    {"quests", "[all]", "of the day, and the battle pass; all: a day with every quest there is", ShowQuests},
    {"achieved", "", "what achievements and boards have counted", ShowAchievements},
    {"police", "", "who hunts him, and how", ShowPolice},
    {"find", "NAME", "the nearest objects whose names begin so", ShowFound},
    {"controls", "", "the buttons that can be touched", ShowButtons},
    {"reports", "", "from now on also what goes with each report", ShowReports},
    {"happen", "MOMENT", "arrest, death, explosion, talk, order done, level, journey...: see coincide.cpp", Happen},
    {"coincide", "N [SEED]",
     "brings things and keys about in the same moment, N times, and looks whether he walks on by ordinary keys",
     Coincide},
    {"watch", "S", "who appears, vanishes or jumps in sight, and who gets stuck",
     [](Script& script, Words& words) { Watch(script, double(words.Number())); }},
    {"count", "S [PAUSE]",
     "whom cars run over, where people pile up and which cars stand for long, in sight or not; he turns round after "
     "each pause",
     [](Script& script, Words& words) {
         // Read before the pause, for the same reason as with swipe. Without a pause it is
         // infinite, so none comes to an end and he does not turn round.
         const double seconds = double(words.Number());
         CountAccidents(script, seconds, double(words.Number(INFINITY)));
     }},
};

} // namespace

// A view of the table, which lasts as long as the program, so callers may keep it and own nothing.
std::span<const Command> Commands() { return List; }

} // namespace game
