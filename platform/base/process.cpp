#include "platform/base/process.h"

#include "platform/base/files.h"
#include "platform/base/log.h"
#include "platform/base/random.h"
#include "platform/game.h"

#include <cstdlib>
#include <fstream>
#include <limits>

namespace platform
{
namespace
{

constexpr double MemoryCheckInterval = 5;

std::vector<StartHook::Step>& StartHooks()
{
    static std::vector<StartHook::Step> hooks;
    return hooks;
}

int FreeMegabytes()
{
    std::ifstream info("/proc/meminfo");
    std::string name;
    long kilobytes = 0;
    while (info >> name >> kilobytes)
    {
        if (name == "MemAvailable:")
            return int(kilobytes / 1024);
        info.ignore(std::numeric_limits<std::streamsize>::max(), '\n');
    }
    return std::numeric_limits<int>::max();
}

std::string KeptDeviceId(const std::filesystem::path& data, Log& log)
{
    // The game's own source may be seeded, which would make all such devices one.
    std::string id = Random().Id();
    if (data.empty())
        return id;
    const std::filesystem::path file = data / "device";
    std::string kept;
    if (std::ifstream(file) >> kept && kept.size() == id.size())
        return kept;
    if (!WriteFileSafely(file, id))
        log.Error("The device's id could not be kept");
    return id;
}

} // namespace

Process::Process(std::filesystem::path data, Log& log) : _data(std::move(data)), _deviceId(KeptDeviceId(_data, log)) {}

std::filesystem::path Process::UserDataFolder()
{
    if (const char* const data = std::getenv("XDG_DATA_HOME"); data && *data)
        return std::filesystem::path(data) / "tolvanek";
    const char* const home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share/tolvanek";
}

std::string Process::version() { return GAME_VERSION; }

std::string Process::systemLanguage()
{
    // The first that is set decides, as in "de_DE.UTF-8"; "C" and "POSIX" name no language.
    for (const char* const variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    {
        const char* const value = std::getenv(variable);
        if (!value || !*value)
            continue;
        const std::string_view language =
            std::string_view(value).substr(0, std::string_view(value).find_first_of("_.@"));
        return language.size() == 2 ? std::string(language) : "en";
    }
    return "en";
}

void Process::Update(double unscaledTime)
{
    if (unscaledTime < _nextMemoryCheck)
        return;
    _nextMemoryCheck = unscaledTime + MemoryCheckInterval;
    if (_onLowMemory.HasListeners() && FreeMegabytes() < _lowMemoryLimit)
        _onLowMemory.Raise();
}

StartHook::StartHook(Step step) { StartHooks().push_back(step); }

void StartHook::RunAll(Game& game)
{
    for (const Step step : StartHooks())
    {
        try
        {
            step(game);
        }
        catch (...)
        {
            game.log().Uncaught(std::current_exception(), "a start hook");
        }
    }
}

} // namespace platform
