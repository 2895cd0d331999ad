#include "platform/process.h"

#include "platform/game.h"
#include "platform/preferences.h"
#include "platform/random.h"

#include <cctype>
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

} // namespace

Process::Process(std::filesystem::path data, Preferences& preferences, Random& random) : _data(std::move(data))
{
    constexpr const char* Key = "platform.device";
    if (!preferences.Has(Key))
        preferences.SetText(Key, random.Id());
    _deviceId = preferences.GetText(Key);
}

std::filesystem::path Process::UserDataFolder()
{
    if (const char* const data = std::getenv("XDG_DATA_HOME"); data && *data)
        return std::filesystem::path(data) / "tolvanek";
    const char* const home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share/tolvanek";
}

std::string Process::version()
{
    return GAME_VERSION;
}

std::string Process::systemLanguage()
{
    for (const char* const variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
    {
        const char* const value = std::getenv(variable);
        if (value && std::isalpha(static_cast<unsigned char>(value[0])) && std::string_view(value).size() >= 2 &&
            std::string_view(value) != "POSIX")
            return {value, 2};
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

StartHook::StartHook(Step step)
{
    StartHooks().push_back(step);
}

void StartHook::RunAll(Game& game)
{
    for (const Step step : StartHooks())
        step(game);
}

} // namespace platform
