#pragma once

#include "platform/base/events.h"

#include <filesystem>
#include <string>

namespace platform
{

class Game;
class Log;

/// Facts about the program and the machine that it runs on.
class Process
{
public:
    /// An empty folder keeps nothing: each run is a new device then.
    Process(std::filesystem::path data, Log& log);

    /// Made once and kept in a file of its own; no number of the hardware.
    const std::string& deviceId() const { return _deviceId; }
    /// Where pictures and other files of the player are kept.
    const std::filesystem::path& dataFolder() const { return _data; }
    /// The folder for a player who names none.
    static std::filesystem::path UserDataFolder();
    /// Where the player's desktop keeps pictures; empty when it names no place.
    static std::filesystem::path UserPicturesFolder();
    static std::string version();
    /// Two letters, "en" when the system tells none.
    static std::string systemLanguage();

    /// Free memory fell below the limit, possibly again and again.
    EventView<>& OnLowMemory() { return _onLowMemory; }
    void RaiseLowMemory() { _onLowMemory.Raise(); }
    void SetLowMemoryLimit(int megabytes) { _lowMemoryLimit = megabytes; }

    /// Whether the screen may go dark while nobody touches it.
    void SetScreenSleep(bool allowed) { _screenSleep = allowed; }
    bool screenSleep() const { return _screenSleep; }

    /// The loop's side.
    void Update(double unscaledTime);

private:
    std::filesystem::path _data;
    std::string _deviceId;
    Event<> _onLowMemory;
    int _lowMemoryLimit = 200;
    bool _screenSleep = true;
    double _nextMemoryCheck = 0;
};

/// A step that runs once in a program, before any scene exists. One that fails is logged and holds up no
/// other. Registered by a constant beside its code:
///
///     static const StartHook bootstrapper(&Bootstrapper::BeforeSceneLoadedExecute);
class StartHook
{
public:
    using Step = void (*)(Game& game);
    explicit StartHook(Step step);
    static void RunAll(Game& game);
};

} // namespace platform
