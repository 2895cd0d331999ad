/*
 * Plays the game from a list of commands, one a line, and prints what it finds. Script::Do reads
 * the words of a command and turns most of them into keys, finger and mouse movements; others,
 * such as teleport or money, change the game directly. Time passes only through Frame, in steps
 * that _rate sets, so a run does not depend on the speed of the machine. The first command other
 * than size and film starts the game. A command that fails with std::runtime_error is reported and
 * the next one still runs, but the exit code becomes 1.
 */
#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/inventory/items.h"
#include "flow/machines/game_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "flow/scenarios/dialogue_controller.h"
#include "platform/base/files.h"
#include "platform/base/text.h"
#include "platform/interface/desktop_controls.h"
#include "platform/interface/interface.h"
#include "platform/interface/ui.h"
#include "platform/interface/widgets.h"
#include "platform/people/npc.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"
#include "platform/picture/painter.h"
#include "platform/picture/window.h"
#include "platform/scene/layers.h"
#include "platform/services/device.h"
#include "tests/without_film.h"
#include "world/units/spawn_manager.h"
#include "world/units/view.h"
#include "world/wanted/wanted_handler.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <sstream>
#include <unordered_map>

using namespace game;

namespace
{

constexpr const char* Help = R"(Usage: play_script FOLDER [SCRIPT]
Plays the game by commands, one a line, and writes pictures into the folder. Seconds, metres and degrees.
  until CONTROL [S]      waits until it can be touched
  wait S
  hold KEYS S            as in "hold W+Shift 2"
  press KEYS             until released
  release KEYS
  tap CONTROL            by the name of its object
  at X Y                 taps there, in shares of the screen from its lower left
  swipe X Y TOX TOY S
  turn RIGHT [UP]        by mouse
  look X Z [Y]           turns until that is in the middle
  go X Z [S]             walks there
  drive X Z [S]          the same at the wheel
  aim NAME S             keeps the nearest object of the name in the middle
  teleport X Z [YAW [Y]]
  put NAME X Z [YAW [Y]] the nearest object of the name there
  money N                gives him so much
  stars N                raises the wanted level by so many
  kill NAME              the nearest person whose name begins so, by the player's hand
  police                 who hunts him, and how
  hear TEXT...           lines that somebody says, by their names in the texts
  give ITEM [N]          by the name of its asset
  picture NAME [AROUND [FAR [UP]]]   as he sees it, or of him from a place so far around him: 0 is before his face
  state                  where he is and how he does
  find NAME              the nearest objects whose names begin so
  watch S                who appears, vanishes or jumps in sight, and who stands where he should walk or drive
  controls               the buttons that can be touched
  rate N                 frames a second; 0 for uneven ones
  size W H               of the picture, before anything else
  film                   begins with it, before anything else
)";

/// A finger of its own, beside those of keys and mouse.
constexpr int Finger = 50;

class Script
{
public:
    // The fixed seed makes chance fall alike in each run of a script.
    explicit Script(const std::filesystem::path& folder)
        : _folder(folder), _game({.assets = ASSETS_FOLDER, .data = folder / "data", .seed = 1})
    {
    }
    // Runs before the members are destroyed, so the game closes while window and painter still
    // exist.
    ~Script() { _game.Close(); }

    /// Throws std::runtime_error when it can't be done.
    void Do(const std::string& command, std::istream& words);

private:
    struct Found
    {
        float distance;
        // A handle, since the object may be gone some frames later; aim tests it in each round.
        Handle<Object> object;
    };

    void Start();
    void Frame();
    void Run(double seconds);
    void Press(const std::string& keys, bool down);
    void Swipe(Vector2 from, Vector2 to, double seconds);
    void Turn(Vector2 degrees);
    /// One frame of it. Returns the degrees that were missing.
    float TurnTowards(Vector3 point);
    void Go(Vector3 point, double seconds);
    void Drive(Vector3 point, double seconds);
    std::vector<Found> Find(const std::string& name);
    void Watch(double seconds);
    bool IsInSight(Vector3 point, float reach);
    void ShowState();
    void ShowPolice();
    void ShowControls();
    void Draw() { _painter.Draw(_game, _game.interface().Draw(), _game.interface().atlas()); }
    void TakePicture(const std::string& name);
    /// Puts the camera around him for a picture.
    void StepAside(float around, float distance, float up);

    GamePlayHandler& root() { return *_game.world().Find<GamePlayHandler>(); }
    PlayerHandler& player() { return root().playerHandler(); }

    const std::filesystem::path _folder;
    // The order matters: members are destroyed from the last to the first, so the game, whose
    // hooks draw with the painter, goes before painter and window.
    Window _window{"", 64, 64, true};
    Painter _painter{std::string(ASSETS_FOLDER) + "/shaders"};
    Game _game;
    bool _isStarted = false;
    bool _hasFilm = false;
    // Zero or less makes Frame take its uneven steps.
    double _rate = 60;
    int _frames = 0;
};

template <class T>
T Read(std::istream& words)
{
    T value;
    if (!(words >> value))
        throw std::runtime_error("something is missing or no number");
    return value;
}

template <class T>
T Read(std::istream& words, T otherwise)
{
    // A word that can't be read counts as absent. It also leaves the stream failed, so optional
    // words behind it get their defaults as well.
    T value;
    return words >> value ? value : otherwise;
}

void Script::Do(const std::string& command, std::istream& words)
{
    const auto number = [&] { return Read<float>(words); };
    if (command == "size")
    {
        // Read ahead of the call, because C++ leaves open in which order the arguments of a call
        // are worked out. Braces, as used for the vectors below, keep their order.
        const int width = Read<int>(words);
        _game.screen().SetSize(width, Read<int>(words), false);
        return;
    }
    if (command == "film")
    {
        _hasFilm = true;
        return;
    }
    // Size and film have returned by now, as both have to take effect before the game starts.
    Start();
    if (command == "until")
    {
        const std::string control = Read<std::string>(words);
        // Not by the game's clock, which a pause stops.
        double left = Read(words, 60.0);
        // The control is looked for before the first frame, so one that is there already costs no
        // time.
        for (; !_game.interface().FindTouchable(control); left -= _game.clock().unscaledFrameTime())
        {
            if (left < 0)
                throw std::runtime_error(control + " does not come");
            Frame();
        }
    }
    else if (command == "wait")
        Run(number());
    else if (command == "hold")
    {
        const std::string keys = Read<std::string>(words);
        Press(keys, true);
        Run(number());
        Press(keys, false);
        // Lets the game see the keys go up before the next command.
        Frame();
    }
    else if (command == "press" || command == "release")
        Press(Read<std::string>(words), command == "press");
    else if (command == "tap")
    {
        const std::string control = Read<std::string>(words);
        const Element* const element = _game.interface().FindTouchable(control);
        if (!element)
            throw std::runtime_error(control + " can't be touched");
        const Vector2 place = element->placement().center();
        // A tap is a swipe that goes nowhere, about three frames long at 60 a second.
        Swipe(place, place, 0.05);
    }
    else if (command == "at" || command == "swipe")
    {
        // Shares become pixels: 0.5 0.5 on a picture of 1280 by 720 is the point 640, 360.
        const Vector2 size{float(_game.screen().width()), float(_game.screen().height())};
        const auto place = [&] {
            const float x = number();
            return Vector2{x * size.x, number() * size.y};
        };
        const Vector2 from = place();
        if (command == "at")
            return Swipe(from, from, 0.05);
        const Vector2 to = place();
        Swipe(from, to, number());
    }
    else if (command == "drive")
    {
        const float x = number();
        const float z = number();
        Drive({x, 0, z}, Read(words, 30.0));
    }
    else if (command == "turn")
    {
        const float right = number();
        Turn({right, Read(words, 0.0f)});
    }
    else if (command == "look" || command == "go")
    {
        const float x = number();
        // At the player's own height, which is also what look falls back on when no height is
        // given.
        const Vector3 point{x, player().GetPosition().y, number()};
        if (command == "go")
            return Go(point, Read(words, 30.0));
        const float height = Read(words, point.y);
        // Each round sends a mouse movement and lets a frame apply it. The limit of 200 ends the
        // command if the view can't get there.
        for (int i = 0; i < 200 && TurnTowards({x, height, point.z}) > 0.3f; ++i)
            Frame();
    }
    else if (command == "aim")
    {
        const std::string name = Read<std::string>(words);
        const std::vector<Found> found = Find(name);
        if (found.empty())
            throw std::runtime_error("no " + name);
        // The end is fixed once, in the game's time. The object is followed as it moves, at a
        // point 1.2 above its position, and lost when its handle is empty.
        for (const double end = _game.clock().exactTime() + number();
             _game.clock().exactTime() < end && found[0].object; Frame())
            TurnTowards(found[0].object->position() + Vector3{0, 1.2f, 0});
    }
    else if (command == "teleport")
    {
        const float x = number();
        const float z = number();
        // The yaw comes before the height in the command, so it has to be read before the call
        // that reads the height.
        const float yaw = Read(words, 0.0f);
        player().PlayerTeleport({x, Read(words, 0.5f), z}, FromEuler({0, yaw, 0}));
        Run(0.5);
    }
    else if (command == "put")
    {
        const std::string name = Read<std::string>(words);
        const std::vector<Found> found = Find(name);
        if (found.empty())
            throw std::runtime_error("no " + name);
        const float x = number();
        const float z = number();
        const float yaw = Read(words, 0.0f);
        found[0].object->SetPose({x, Read(words, 0.8f), z}, FromEuler({0, yaw, 0}));
        Run(0.5);
    }
    else if (command == "money")
        root().providerContainer().inventoryMachine().ChangeMoneyAmount(Read<int>(words));
    else if (command == "stars")
    {
        GameMachine& machine = root().machine();
        // Wanted() is taken to bring the first star. From an unwanted state, "stars 3" therefore
        // adds 2 more; when he is wanted already, it adds all 3. The state has to be asked before
        // Wanted() changes it.
        const int missing = Read<int>(words) - (machine.wantedState().isActive() ? 0 : 1);
        machine.Wanted();
        if (missing > 0)
            machine.IncrementWantedLevel(missing);
    }
    else if (command == "kill")
    {
        const std::string name = Read<std::string>(words);
        const std::vector<Found> found = Find(name);
        // Find sorts by distance, so the first match is the nearest one alive. Objects without an
        // Npc of their own are passed over.
        const auto victim = std::ranges::find_if(found, [](const Found& one) {
            const Handle<Npc> mind = one.object->Find<Npc>();
            return mind && !mind->dead();
        });
        if (victim == found.end())
            throw std::runtime_error("nobody is called " + name);
        // Given as the player's attack, so that the game can hold him responsible.
        victim->object->Find<Npc>()->Damage(1000, TargetType::Player, player().GetAttacker());
    }
    else if (command == "hear")
    {
        // The names are looked up before the dialogue starts, so one unknown name means that
        // nothing is said.
        std::vector<DialogueItem> lines;
        for (std::string name; words >> name;)
        {
            int text = 0;
            if (!ValueOf(TypeOf<WordIDs>(), name, text))
                throw std::runtime_error("no text " + name);
            lines.emplace_back(WordIDs::dialogue_name_coach, WordIDs(text), DialogueType::Mission);
        }
        root().dialogueController().StartDialogue(std::make_shared<DialogueTree>(std::move(lines)));
    }
    else if (command == "police")
        ShowPolice();
    else if (command == "give")
    {
        const std::string name = Read<std::string>(words);
        auto* const item = _game.assets().Find<ItemObject>(name);
        if (!item)
            throw std::runtime_error("no item " + name);
        root().providerContainer().inventoryMachine().AddItem(*item, Read(words, 1));
    }
    else if (command == "picture")
    {
        const std::string name = Read<std::string>(words);
        if (float around; words >> around)
        {
            // Read on its own line so that FAR is taken before UP.
            const float distance = Read(words, 3.0f);
            StepAside(around, distance, Read(words, 0.3f));
        }
        TakePicture(name);
        // StepAside has moved the object of the brain, so the brain is updated by hand before a
        // later command uses its view.
        _game.world().Find<CameraBrain>()->ManualUpdate();
    }
    else if (command == "state")
        ShowState();
    else if (command == "find")
    {
        const std::vector<Found> found = Find(Read<std::string>(words));
        // Find sorts by distance, so these are the eight nearest.
        for (std::size_t i = 0; i < std::min(found.size(), std::size_t(8)); ++i)
        {
            const Vector3 at = found[i].object->position();
            std::printf("  %s %.1f m away at %.1f %.1f %.1f\n", found[i].object->name().c_str(), found[i].distance,
                        at.x, at.y, at.z);
        }
    }
    else if (command == "watch")
        Watch(number());
    else if (command == "controls")
        ShowControls();
    else if (command == "rate")
        _rate = Read<double>(words);
    else
        throw std::runtime_error("no such command");
}

void Script::Start()
{
    // The flag is set before the work begins, so a start that throws is not tried again by the
    // next command.
    if (std::exchange(_isStarted, true))
        return;
    _game.log().SetPrinting(true);
    _game.device().drawnFrame = [this] { return _painter.Capture(); };
    // Of the other frames nobody sees anything.
    _game.drawFrame = [this] {
        // While the photo state is active each frame is drawn, so that drawnFrame captures a
        // current picture. The handle is tested because frames also run before that scene exists.
        const Handle<GamePlayHandler>& scene = GamePlayHandler::Instance;
        if (scene && scene->playerMachine().walkingMakePhotoState().isActive())
            Draw();
    };
    // Has to come before the start hooks, which is why the film command is of use only at the
    // beginning of a script.
    if (!_hasFilm)
        LeaveOutFilm(_game);
    StartHook::RunAll(_game);
    Object& controls = _game.world().Create("DesktopControls");
    _game.world().Keep(controls);
    controls.Add<DesktopControls>().SetTable(_game.assets().Get<DesktopTable>("DesktopTable"));
}

void Script::Frame()
{
    // Of 15 to 90 frames a second.
    constexpr double Uneven[] = {1 / 90.0, 1 / 60.0, 1 / 15.0, 1 / 60.0, 1 / 30.0, 1 / 75.0, 1 / 24.0};
    // The uneven steps repeat after seven frames in a fixed order, so such a run can be repeated
    // too. The count is raised before it is used: the first uneven step is 1/60 s.
    _game.Frame(_rate > 0 ? 1 / _rate : Uneven[++_frames % std::size(Uneven)]);
}

void Script::Run(double seconds)
{
    // Counts unscaled time, so that waiting also ends while the game is paused. The last frame may
    // run over the end by a part of its length.
    for (double time = 0; time < seconds; time += _game.clock().unscaledFrameTime())
        Frame();
}

void Script::Press(const std::string& keys, bool down)
{
    std::istringstream names(keys);
    // "W+Shift" is taken apart into W and Shift, and each part must be the name of a Key.
    for (std::string name; std::getline(names, name, '+');)
    {
        int key = 0;
        if (!ValueOf(TypeOf<Key>(), name, key))
            throw std::runtime_error("no key " + name);
        down ? _game.input().KeyDown(Key(key)) : _game.input().KeyUp(Key(key));
    }
}

void Script::Swipe(Vector2 from, Vector2 to, double seconds)
{
    _game.input().FingerDown(Finger, from);
    // The game sees the finger touch at the start before it moves.
    Frame();
    for (double time = 0; time < seconds; time += _game.clock().unscaledFrameTime())
    {
        // After 0.25 s of a swipe of 0.5 s the finger is halfway. The cap keeps it from passing
        // the goal.
        _game.input().FingerMoved(Finger, Lerp(from, to, float(std::min(time / seconds, 1.0))));
        Frame();
    }
    // The loop ends before a step at the full time, so its last point may lie short of the goal.
    // The finger gets there before it is lifted, and the frame afterwards shows the lifting to the
    // game.
    _game.input().FingerMoved(Finger, to);
    _game.input().FingerUp(Finger);
    Frame();
}

void Script::Turn(Vector2 degrees)
{
    const Camera* const camera = _game.screen().mainCamera();
    const Vector3 ahead = ToEuler(camera->object().rotation());
    // The goal is fixed as a direction before the first frame, since the camera's own angles
    // change with each round. Looking up lowers the first angle, hence the minus.
    const Vector3 goal = FromEuler({ahead.x - degrees.y, ahead.y + degrees.x, 0}) * Vector3::Forward;
    // The point is set 100 ahead of where the camera is now, so a camera that moves along does not
    // bend the direction.
    for (int i = 0; i < 200 && TurnTowards(_game.screen().mainCamera()->object().position() + goal * 100) > 0.3f; ++i)
        Frame();
}

float Script::TurnTowards(Vector3 point)
{
    // Of the mouse for each degree; less than it takes, so that the view does not swing.
    constexpr float Pixels = 3;
    const Object& camera = _game.screen().mainCamera()->object();
    // Seen from the camera, the direction gives both angles: one of (0.5, 0, 0.87) lies 30 degrees
    // to the right, which sends a mouse movement of 90.
    const Vector3 local = Inverse(camera.rotation()) * Normalized(point - camera.position());
    const Vector2 missing{std::atan2(local.x, local.z) * RadiansToDegrees, std::asin(local.y) * RadiansToDegrees};
    _game.input().MouseMoved({}, missing * Pixels);
    // What was missing before this movement. It takes effect with the next Frame, so callers have
    // to run one between two calls.
    return Length(missing);
}

void Script::Go(Vector3 point, double seconds)
{
    const double end = _game.clock().exactTime() + seconds;
    Press("W", true);
    const auto missing = [&] { return Length(Flat(point - player().GetPosition())); };
    // He stops holding W at 0.7 but may roll on or fall short, so only more than 1.5 is reported
    // after the pause below.
    while (missing() > 0.7f && _game.clock().exactTime() < end)
    {
        // W walks where the view points. Taking the goal at the camera's height keeps that view
        // level.
        TurnTowards({point.x, _game.screen().mainCamera()->object().position().y, point.z});
        Frame();
    }
    Press("W", false);
    Run(0.3);
    if (missing() > 1.5f)
        std::printf("  %.1f m are missing\n", missing());
}

void Script::Drive(Vector3 point, double seconds)
{
    // Within Reach he has arrived. Below Straight degrees he does not steer, and above Sharp
    // degrees he brakes if he is too fast.
    constexpr float Reach = 8;
    constexpr float Straight = 4;
    constexpr float Sharp = 25;
    /// In sharp turns, in metres a second.
    constexpr float TurningSpeed = 7;
    std::string held;
    const auto hold = [&](const std::string& keys) {
        // Keys are touched only when the combination changes. Going from "W" to "W+D" lets W go
        // and presses it again without a frame between.
        if (keys == held)
            return;
        if (!held.empty())
            Press(held, false);
        Press(held = keys, true);
    };
    const double end = _game.clock().exactTime() + seconds;
    // Also ends when he is no longer in a vehicle.
    while (player().GetCurrentVehicle() && _game.clock().exactTime() < end)
    {
        const Object& car = *player().GetMovingTransform();
        const Vector3 way = Flat(point - car.position());
        if (Length(way) < Reach)
            break;
        const float turn = SignedAngle(Flat(car.forward()), way, Vector3::Up);
        const bool isFast =
            Length(player().GetCurrentVehicle()->GetVehicleGo().Find<IVehicle>()->GetRigidBody()->velocity()) >
            TurningSpeed;
        // At 40 degrees to the right he holds "S+D" at 10 m/s but "W+D" at 5 m/s; 10 degrees to
        // the left gives "W+A", and 2 degrees plain "W".
        hold(std::string(std::fabs(turn) > Sharp && isFast ? "S" : "W") + (std::fabs(turn) < Straight ? ""
                                                                           : turn > 0                 ? "+D"
                                                                                                      : "+A"));
        Frame();
    }
    // Nothing is held if the loop never got to steering; otherwise the last keys would stay down
    // for later commands.
    if (!held.empty())
        Press(held, false);
    Frame();
}

std::vector<Script::Found> Script::Find(const std::string& name)
{
    std::vector<Found> found;
    const Vector3 from = player().GetPosition();
    // A lambda can't call itself by name, so it is handed to itself. An inactive object hides its
    // whole branch from the search.
    const auto gather = [&](const auto& self, Object& object) -> void {
        if (!object.active())
            return;
        if (object.name().starts_with(name))
            found.push_back({Distance(object.position(), from), Handle<Object>(&object)});
        for (int i = 0; i < object.childCount(); ++i)
            self(self, object.child(i));
    };
    for (int i = 0; i < _game.world().rootCount(); ++i)
        gather(gather, _game.world().root(i));
    std::ranges::sort(found, {}, &Found::distance);
    return found;
}

bool Script::IsInSight(Vector3 point, float reach)
{
    const Camera& camera = *_game.screen().mainCamera();
    const Vector3 eye = camera.object().position();
    const Vector3 shown = camera.WorldToScreen(point);
    // Leaves out vehicles and body parts, so that neither the unit looked at nor another one
    // blocks the view.
    const int mask = _game.layers().rayMask() & ~_game.layers().Mask({"Vehicles", "BodyParts"});
    // A z above zero lies before the camera. The tests go from cheap to dear, so the view is
    // checked for obstacles only for points that are on the screen and near enough.
    return shown.z > 0 && Distance(eye, point) < reach && shown.x > 0 && shown.x < float(_game.screen().width()) &&
           shown.y > 0 && shown.y < float(_game.screen().height()) &&
           !View::IsViewBlocked(_game.physics(), eye, point, mask);
}

void Script::Watch(double seconds)
{
    // What the last look saw of a unit. stoodAt and stoodSince tell where and when it last counted
    // as moving.
    struct Watched
    {
        bool isSpawned = false;
        Vector3 position;
        Vector3 stoodAt;
        double stoodSince = 0;
    };
    constexpr Vector3 Middle{0, 1, 0};
    constexpr float Jump = 1.5f;
    constexpr double LongStand = 15;
    std::unordered_map<const IUnit*, Watched> known;
    const double start = _game.clock().exactTime();
    const auto tell = [&](const IUnit& unit, Vector3 at, const char* what) {
        std::printf("  %.1f s: %s %s at %.1f %.1f %.1f, %.0f m away\n", _game.clock().exactTime(),
                    unit.Template()->assetName().c_str(), what, at.x, at.y, at.z,
                    Distance(at, _game.screen().mainCamera()->object().position()));
    };
    const auto look = [&](const auto& units, const char* layer, const auto& shouldMove) {
        // Beyond the cull distance of its layer a unit is not drawn, so nothing that happens there
        // counts as seen.
        const float reach = _game.screen().mainCamera()->cullDistances[std::size_t(_game.layers().Number(layer))];
        for (const auto& unit : units)
        {
            if (!unit->Exists())
                continue;
            const double now = _game.clock().exactTime();
            const Vector3 position = unit->position();
            const auto [place, isNew] = known.try_emplace(unit.get());
            Watched& last = place->second;
            // Who was there before the watch began did not appear.
            const bool isFirst = isNew && now < start + 0.1;
            if (unit->isSpawned() && !last.isSpawned && !isFirst && IsInSight(position + Middle, reach))
                tell(*unit, position, "appears");
            // Tested at the last known place, since a unit that is no longer spawned need not
            // stand there any more.
            if (!unit->isSpawned() && last.isSpawned && IsInSight(last.position + Middle, reach))
                tell(*unit, last.position, "vanishes");
            // At 60 frames a second, 1.5 m in one frame would be 90 m/s.
            if (unit->isSpawned() && last.isSpawned && Distance(position, last.position) > Jump &&
                IsInSight(position + Middle, reach))
                tell(*unit, position, "jumps");
            // The wait begins anew when the unit is not spawned, has no reason to move or has come
            // more than a metre from where it stood.
            if (!unit->isSpawned() || !last.isSpawned || !shouldMove(*unit) || Distance(position, last.stoodAt) > 1)
            {
                last.stoodAt = position;
                last.stoodSince = now;
            }
            else if (now > last.stoodSince + LongStand)
            {
                tell(*unit, position, "does not get on");
                // Keeps the unit from being told of in each frame; once it moves on, the branch
                // above sets a real time again.
                last.stoodSince = INFINITY;
            }
            // Written last, because the tests above compare with the look before.
            last.isSpawned = unit->isSpawned();
            last.position = position;
        }
    };
    SpawnManager& spawned = root().spawnManager();
    while (_game.clock().exactTime() < start + seconds)
    {
        Frame();
        look(spawned.Npc.All(), "Characters", [](const HumanBotUnit& unit) {
            // Only a living, active walker on waypoints that is moving and not stopped is expected
            // to get on; others may stand as long as they like.
            const Handle<Npc>& mind = unit.brain();
            return mind && !mind->dead() && mind->activated() && mind->moving() && !mind->stopped() &&
                   mind->wanderType() == WanderType::Waypoints;
        });
        look(spawned.Car.All(), "Vehicles",
             [](const CarUnit& unit) { return unit.enterableVehicle() && unit.enterableVehicle()->HasDriver(); });
    }
    constexpr float Around = 70;
    const auto count = [&](const auto& units) {
        return std::ranges::count_if(units, [&](const auto& unit) {
            return unit->isSpawned() && Distance(unit->position(), player().GetPosition()) < Around;
        });
    };
    std::printf("  %d people and %d cars within %.0f m\n", int(count(spawned.Npc.All())), int(count(spawned.Car.All())),
                Around);
}

void Script::ShowState()
{
    GamePlayHandler& scene = root();
    const Vector3 at = player().GetPosition();
    const Vector3 ahead = player().GetDirection();
    const WantedState& wanted = scene.machine().wantedState();
    // The yaw comes from the direction: 0 along z and 90 along x, the same measure that teleport
    // takes.
    std::printf("  %.1f s: at %.1f %.1f %.1f, yaw %.0f, health %d, money %d, stars %d, arrest %.2f, escape %.2f\n",
                _game.clock().exactTime(), at.x, at.y, at.z, std::atan2(ahead.x, ahead.z) * RadiansToDegrees,
                player().GetHealth(), scene.providerContainer().inventoryMachine().GetMoneyAmount(), wanted.level(),
                wanted.arrestPercent(), wanted.vanishPercent());
}

void Script::ShowPolice()
{
    // Generic, because officers and cars need not be in lists of the same type.
    const auto show = [this](const auto& list, const char* what) {
        for (const auto& role : list)
        {
            const Vector3 at = role->GetPosition();
            std::printf("  %s %.1f m away at %.1f %.1f %.1f, %s\n", what, Distance(at, player().GetPosition()), at.x,
                        at.y, at.z, role->IsDead() ? "dead or left" : NameOf(role->targetMode()).c_str());
        }
    };
    const WantedHandler& police = root().wantedHandler();
    show(police.pedestrians(), "officer");
    show(police.riders(), "car");
    show(police.pedestriansReserve(), "officer off duty");
    show(police.ridersReserve(), "car off duty");
}

void Script::ShowControls()
{
    for (const Handle<Button>& button : _game.world().FindAll<Button>())
    {
        // Prints the name that tap and until look for, so it can be copied into a script.
        if (_game.interface().FindTouchable(button->object().name()))
            std::printf("  %s", button->object().name().c_str());
    }
    std::printf("\n");
}

void Script::StepAside(float around, float distance, float up)
{
    const Object& body = *player().GetMovingTransform();
    // The angle is added to the body's own yaw: with the body at 90, an AROUND of 180 makes 270,
    // which is behind him. The camera then looks back at the body's position, so a greater UP
    // looks down on him.
    const Vector3 place = body.position() + Vector3::Up * up +
                          AngleAxis(body.eulerAngles().y + around, Vector3::Up) * Vector3::Forward * distance;
    Object& view = _game.world().Find<CameraBrain>()->object();
    view.SetPose(place, LookRotation(body.position() - place));
    view.FindDown<Camera>()->fieldOfView = 50;
}

void Script::TakePicture(const std::string& name)
{
    // No frame of the game runs before the capture, so the view that StepAside has set is still in
    // place.
    Draw();
    if (!WriteFileSafely((_folder / (name + ".png")).string(), ToPng(_painter.Capture())))
        throw std::runtime_error("cannot write " + name);
}

} // namespace

int main(int count, char** arguments)
try
{
    if (count != 2 && count != 3)
    {
        std::fputs(Help, stderr);
        return 2;
    }
    std::ifstream file;
    if (count == 3)
        file.open(arguments[2]);
    std::istream& lines = count == 3 ? file : std::cin;
    Script script(arguments[1]);
    bool isDone = true;
    for (std::string line; std::getline(lines, line);)
    {
        std::istringstream words(line);
        std::string command;
        if (!(words >> command) || command.starts_with('#'))
            continue;
        std::printf("%s\n", line.c_str());
        // Sends the command out at once, so that it stands before what the log prints and is seen
        // even if the command brings the program down.
        std::fflush(stdout);
        try
        {
            // Only std::runtime_error lets the script go on. Other exceptions end the run in the
            // handler of main, after the Script has been destroyed and its game closed.
            script.Do(command, words);
        }
        catch (const std::runtime_error& error)
        {
            std::printf("  %s\n", error.what());
            isDone = false;
        }
    }
    return isDone ? 0 : 1;
}
catch (const std::exception& error)
{
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
