#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "platform/base/files.h"
#include "platform/base/text.h"
#include "platform/interface/desktop_controls.h"
#include "platform/interface/interface.h"
#include "platform/interface/ui.h"
#include "platform/interface/widgets.h"
#include "platform/picture/camera.h"
#include "platform/picture/painter.h"
#include "platform/picture/window.h"
#include "platform/services/device.h"
#include "tests/without_film.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <sstream>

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
  aim NAME S             keeps the nearest object of the name in the middle
  teleport X Z [YAW [Y]]
  money N                gives him so much
  picture NAME
  state                  where he is and how he does
  find NAME              the nearest objects whose names begin so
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
    explicit Script(const std::filesystem::path& folder)
        : _folder(folder), _game({.assets = ASSETS_FOLDER, .data = folder / "data", .seed = 1})
    {
    }
    ~Script() { _game.Close(); }

    /// Throws std::runtime_error when it can't be done.
    void Do(const std::string& command, std::istream& words);

private:
    struct Found
    {
        float distance;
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
    std::vector<Found> Find(const std::string& name);
    void ShowState();
    void ShowControls();
    void TakePicture(const std::string& name);

    GamePlayHandler& root() { return *_game.world().Find<GamePlayHandler>(); }
    PlayerHandler& player() { return root().playerHandler(); }

    const std::filesystem::path _folder;
    Window _window{"", 64, 64, true};
    Painter _painter{std::string(ASSETS_FOLDER) + "/shaders"};
    Game _game;
    bool _isStarted = false;
    bool _hasFilm = false;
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
    T value;
    return words >> value ? value : otherwise;
}

void Script::Do(const std::string& command, std::istream& words)
{
    const auto number = [&] { return Read<float>(words); };
    if (command == "size")
    {
        const int width = Read<int>(words);
        _game.screen().SetSize(width, Read<int>(words), false);
        return;
    }
    if (command == "film")
    {
        _hasFilm = true;
        return;
    }
    Start();
    if (command == "until")
    {
        const std::string control = Read<std::string>(words);
        // Not by the game's clock, which a pause stops.
        double left = Read(words, 60.0);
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
        Swipe(place, place, 0.05);
    }
    else if (command == "at" || command == "swipe")
    {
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
    else if (command == "turn")
    {
        const float right = number();
        Turn({right, Read(words, 0.0f)});
    }
    else if (command == "look" || command == "go")
    {
        const float x = number();
        const Vector3 point{x, player().GetPosition().y, number()};
        if (command == "go")
            return Go(point, Read(words, 30.0));
        const float height = Read(words, point.y);
        for (int i = 0; i < 200 && TurnTowards({x, height, point.z}) > 0.3f; ++i)
            Frame();
    }
    else if (command == "aim")
    {
        const std::string name = Read<std::string>(words);
        const std::vector<Found> found = Find(name);
        if (found.empty())
            throw std::runtime_error("no " + name);
        for (const double end = _game.clock().exactTime() + number();
             _game.clock().exactTime() < end && found[0].object; Frame())
            TurnTowards(found[0].object->position() + Vector3{0, 1.2f, 0});
    }
    else if (command == "teleport")
    {
        const float x = number();
        const float z = number();
        const float yaw = Read(words, 0.0f);
        player().PlayerTeleport({x, Read(words, 0.5f), z}, FromEuler({0, yaw, 0}));
        Run(0.5);
    }
    else if (command == "money")
        root().providerContainer().inventoryMachine().ChangeMoneyAmount(Read<int>(words));
    else if (command == "picture")
        TakePicture(Read<std::string>(words));
    else if (command == "state")
        ShowState();
    else if (command == "find")
    {
        const std::vector<Found> found = Find(Read<std::string>(words));
        for (std::size_t i = 0; i < std::min(found.size(), std::size_t(8)); ++i)
        {
            const Vector3 at = found[i].object->position();
            std::printf("  %s %.1f m away at %.1f %.1f %.1f\n", found[i].object->name().c_str(), found[i].distance,
                        at.x, at.y, at.z);
        }
    }
    else if (command == "controls")
        ShowControls();
    else if (command == "rate")
        _rate = Read<double>(words);
    else
        throw std::runtime_error("no such command");
}

void Script::Start()
{
    if (std::exchange(_isStarted, true))
        return;
    _game.log().SetPrinting(true);
    _game.device().drawnFrame = [this] { return _painter.Capture(); };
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
    _game.Frame(_rate > 0 ? 1 / _rate : Uneven[++_frames % std::size(Uneven)]);
}

void Script::Run(double seconds)
{
    for (double time = 0; time < seconds; time += _game.clock().unscaledFrameTime())
        Frame();
}

void Script::Press(const std::string& keys, bool down)
{
    std::istringstream names(keys);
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
    Frame();
    for (double time = 0; time < seconds; time += _game.clock().unscaledFrameTime())
    {
        _game.input().FingerMoved(Finger, Lerp(from, to, float(std::min(time / seconds, 1.0))));
        Frame();
    }
    _game.input().FingerMoved(Finger, to);
    _game.input().FingerUp(Finger);
    Frame();
}

void Script::Turn(Vector2 degrees)
{
    const Camera* const camera = _game.screen().mainCamera();
    const Vector3 ahead = ToEuler(camera->object().rotation());
    const Vector3 goal = FromEuler({ahead.x - degrees.y, ahead.y + degrees.x, 0}) * Vector3::Forward;
    for (int i = 0; i < 200 && TurnTowards(_game.screen().mainCamera()->object().position() + goal * 100) > 0.3f; ++i)
        Frame();
}

float Script::TurnTowards(Vector3 point)
{
    // Of the mouse for each degree; less than it takes, so that the view does not swing.
    constexpr float Pixels = 3;
    const Object& camera = _game.screen().mainCamera()->object();
    const Vector3 local = Inverse(camera.rotation()) * Normalized(point - camera.position());
    const Vector2 missing{std::atan2(local.x, local.z) * RadiansToDegrees, std::asin(local.y) * RadiansToDegrees};
    _game.input().MouseMoved({}, missing * Pixels);
    return Length(missing);
}

void Script::Go(Vector3 point, double seconds)
{
    const double end = _game.clock().exactTime() + seconds;
    Press("W", true);
    const auto missing = [&] { return Length(Flat(point - player().GetPosition())); };
    while (missing() > 0.7f && _game.clock().exactTime() < end)
    {
        TurnTowards({point.x, _game.screen().mainCamera()->object().position().y, point.z});
        Frame();
    }
    Press("W", false);
    Run(0.3);
    if (missing() > 1.5f)
        std::printf("  %.1f m are missing\n", missing());
}

std::vector<Script::Found> Script::Find(const std::string& name)
{
    std::vector<Found> found;
    const Vector3 from = player().GetPosition();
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

void Script::ShowState()
{
    GamePlayHandler& scene = root();
    const Vector3 at = player().GetPosition();
    const Vector3 ahead = player().GetDirection();
    const WantedState& wanted = scene.machine().wantedState();
    std::printf("  %.1f s: at %.1f %.1f %.1f, yaw %.0f, health %d, money %d, stars %d, arrest %.2f, escape %.2f\n",
                _game.clock().exactTime(), at.x, at.y, at.z, std::atan2(ahead.x, ahead.z) * RadiansToDegrees,
                player().GetHealth(), scene.providerContainer().inventoryMachine().GetMoneyAmount(), wanted.level(),
                wanted.arrestPercent(), wanted.vanishPercent());
}

void Script::ShowControls()
{
    for (const Handle<Button>& button : _game.world().FindAll<Button>())
    {
        if (_game.interface().FindTouchable(button->object().name()))
            std::printf("  %s", button->object().name().c_str());
    }
    std::printf("\n");
}

void Script::TakePicture(const std::string& name)
{
    _painter.Draw(_game, _game.interface().Draw(), _game.interface().atlas());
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
        std::fflush(stdout);
        try
        {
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
