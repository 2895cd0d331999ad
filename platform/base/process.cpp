/*
 * Reads facts about the machine and the player from environment variables, /proc/meminfo and small
 * files. The constructor settles the device's id once, from the data folder. Afterwards the loop
 * calls Update, which looks at the free memory at intervals and raises the low-memory event. Start
 * hooks stand apart from this: their constructors fill one shared list, which RunAll goes through
 * in order of registration.
 */
#include "platform/base/process.h"

#include "platform/base/files.h"
#include "platform/base/log.h"
#include "platform/base/random.h"
#include "platform/game.h"

#include <cstdlib>
#include <fstream>
#include <limits>
#include <optional>

namespace platform
{
namespace
{

constexpr double MemoryCheckInterval = 5;

std::vector<StartHook::Step>& StartHooks()
{
    // Local to the function, so that the list exists at the first registration, even when a
    // constant of another source file is initialised before this file's own.
    static std::vector<StartHook::Step> hooks;
    return hooks;
}

int FreeMegabytes()
{
    std::ifstream info("/proc/meminfo");
    std::string name;
    long kilobytes = 0;
    // A line such as "MemAvailable: 204800 kB" gives name and number, here 200 megabytes; ignore
    // drops the unit.
    while (info >> name >> kilobytes)
    {
        if (name == "MemAvailable:")
            return int(kilobytes / 1024);
        info.ignore(std::numeric_limits<std::streamsize>::max(), '\n');
    }
    // Without the file or the entry, memory must not seem low, so Update raises nothing.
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
    // A first word of another length than a fresh id, as in a file cut short, counts as missing,
    // and the file is written anew.
    if (std::ifstream(file) >> kept && kept.size() == id.size())
        return kept;
    if (!WriteFileSafely(file, id))
        log.Error("The device's id could not be kept");
    return id;
}

/// None when it is not set or empty.
std::optional<std::filesystem::path> FromEnvironment(const char* variable)
{
    const char* const value = std::getenv(variable);
    return value && *value ? std::optional<std::filesystem::path>(value) : std::nullopt;
}

std::filesystem::path Home() { return FromEnvironment("HOME").value_or("."); }

} // namespace

Process::Process(std::filesystem::path data, Log& log) : _data(std::move(data)), _deviceId(KeptDeviceId(_data, log)) {}

std::filesystem::path Process::UserDataFolder()
{
    return FromEnvironment("XDG_DATA_HOME").value_or(Home() / ".local/share") / "tolvanek";
}

std::filesystem::path Process::UserPicturesFolder()
{
    if (const auto named = FromEnvironment("XDG_PICTURES_DIR"))
        return *named;
    // Most desktops only write it down, as in XDG_PICTURES_DIR="$HOME/Pictures".
    std::ifstream folders(FromEnvironment("XDG_CONFIG_HOME").value_or(Home() / ".config") / "user-dirs.dirs");
    constexpr std::string_view Begin = "XDG_PICTURES_DIR=\"";
    constexpr std::string_view InHome = "$HOME/";
    for (std::string line; std::getline(folders, line);)
    {
        // A line that is only Begin also ends with a quote, its opening one; the size check drops
        // it, since the length below would wrap around.
        if (!line.starts_with(Begin) || !line.ends_with('"') || line.size() <= Begin.size())
            continue;
        const std::string folder = line.substr(Begin.size(), line.size() - Begin.size() - 1);
        return folder.starts_with(InHome) ? Home() / folder.substr(InHome.size()) : std::filesystem::path(folder);
    }
    return {};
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
        // "de_DE.UTF-8" gives "de". "C.UTF-8" gives "C", which is not two letters and so becomes
        // "en" without asking the next variable.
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
    // Listeners are asked for first, so that the file is read only when somebody cares. While
    // memory stays low, the event comes again at each check.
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
