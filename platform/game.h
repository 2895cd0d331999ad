#pragma once

#include "platform/base/clock.h"
#include "platform/base/dispatcher.h"
#include "platform/base/events.h"
#include "platform/base/log.h"
#include "platform/base/process.h"
#include "platform/base/random.h"
#include "platform/base/routines.h"
#include "platform/base/tasks.h"
#include "platform/base/tweens.h"
#include "platform/data/assets.h"
#include "platform/data/localisation.h"
#include "platform/data/preferences.h"
#include "platform/scene/scene.h"
#include "platform/scene/scenes.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <limits>
#include <memory>
#include <optional>

namespace platform
{

class Adverts;
class Analytics;
class Animators;
class Audio;
class Crash;
class Device;
class GameServices;
class Input;
class Interface;
class Layers;
class Physics;
class Rendering;
class RemoteConfig;
class Screen;

/// How a game is set up. The defaults make one for a test: it keeps nothing on disk and draws nothing.
struct GameOptions
{
    /// Where scenes, templates, settings and texts lie; empty for none.
    std::filesystem::path assets;
    /// Where preferences and pictures are kept; empty to keep them in memory.
    std::filesystem::path data;
    std::optional<std::uint64_t> seed;
    /// Loads and writes go on while frames pass, each with its share of real time. Otherwise the frame waits for
    /// them, so that a run goes alike on a busy machine.
    bool realTime = false;
};

/// Owns everything of a run and advances it frame by frame. Tests make one in a line, step it by hand and throw it
/// away.
class Game
{
public:
    explicit Game(const GameOptions& options = {});
    ~Game();

    Log& log() { return _log; }
    Clock& clock() { return _clock; }
    Random& random() { return _random; }
    Preferences& preferences() { return _preferences; }
    Process& process() { return _process; }
    Localisation& localisation() { return _localisation; }
    Dispatcher& dispatcher() { return _dispatcher; }
    Tasks& tasks() { return _tasks; }
    Routines& routines() { return _routines; }
    Tweens& tweens() { return _tweens; }
    Animators& animators() { return *_animators; }
    Assets& assets() { return _assets; }
    Physics& physics() { return *_physics; }
    World& world() { return _world; }
    Audio& audio() { return *_audio; }
    Device& device() { return *_device; }
    Screen& screen() { return *_screen; }
    Rendering& rendering() { return *_rendering; }
    Input& input() { return *_input; }
    Interface& interface() { return *_interface; }
    Scenes& scenes() { return _scenes; }
    const Layers& layers() const { return *_layers; }
    bool realTime() const { return _realTime; }

    // The services of others; in this build all are stand-ins that send nothing out.
    Adverts& adverts() { return *_adverts; }
    Analytics& analytics() { return *_analytics; }
    Crash& crash() { return *_crash; }
    GameServices& gameServices() { return *_gameServices; }
    RemoteConfig& remoteConfig() { return *_remoteConfig; }

    /// Makes the picture of each frame, before the routines that wait for its end. Set by who has a window.
    std::function<void()> drawFrame;

    /// One frame, `seconds` of real time after the last. Game time grows by at most `longest` before its scale.
    void Frame(double seconds, double longest = std::numeric_limits<double>::infinity());
    /// So many frames of equal length.
    void Frames(int count, double seconds);

    /// Asks the program to end after the current frame.
    void Quit() { _quits = true; }
    bool quits() const { return _quits; }
    /// Everything still stands and works: who has something to keep does it now.
    Event<> OnClosing;
    /// Ends all objects, those of the scene first, while everything else still works; then writes the preferences.
    void Close();

private:
    void StepPhysics();

    const bool _realTime;
    Log _log;
    Clock _clock;
    Random _random;
    Preferences _preferences;
    Process _process;
    Localisation _localisation;
    Dispatcher _dispatcher;
    Tasks _tasks;
    Routines _routines;
    Tweens _tweens;
    std::unique_ptr<Animators> _animators;
    std::unique_ptr<Device> _device;
    std::unique_ptr<Adverts> _adverts;
    std::unique_ptr<Analytics> _analytics;
    std::unique_ptr<Crash> _crash;
    std::unique_ptr<GameServices> _gameServices;
    std::unique_ptr<RemoteConfig> _remoteConfig;
    Assets _assets;
    const Layers* _layers;
    std::unique_ptr<Physics> _physics;
    std::unique_ptr<Audio> _audio;
    std::unique_ptr<Screen> _screen;
    std::unique_ptr<Rendering> _rendering;
    std::unique_ptr<Input> _input;
    std::unique_ptr<Interface> _interface;
    World _world;
    Scenes _scenes;
    /// Game time for which physics has not run yet; less than zero while its last step reaches beyond the frame.
    double _timeToStep = 0;
    bool _quits = false;
};

} // namespace platform
