#include "platform/game.h"

#include <chrono>
#include <cstdio>
#include <cstring>
#include <limits>
#include <thread>

using namespace platform;

namespace
{

constexpr const char* Help = R"(Usage: play [option…]
  --headless       no window, drawing and sound; as fast as the machine can
  --seconds N      ends after so many seconds of game time
  --data DIR       where preferences and pictures are kept
  --seed N         makes chance repeat itself
)";

/// A longer frame throws no body through a wall.
constexpr double LongestFrame = 1.0 / 3;

struct Options
{
    GameOptions game{.assets = ASSETS_FOLDER, .data = Process::UserDataFolder()};
    bool headless = false;
    double seconds = std::numeric_limits<double>::infinity();
};

/// False for arguments that nobody understands, and for --help.
bool Read(int count, char** arguments, Options& options)
{
    for (int i = 1; i < count; ++i)
    {
        const std::string_view name = arguments[i];
        const char* const value = i + 1 < count ? arguments[i + 1] : nullptr;
        if (name == "--headless")
        {
            options.headless = true;
            continue;
        }
        char* end = nullptr;
        if (name == "--seconds" && value)
            options.seconds = std::strtod(value, &end);
        else if (name == "--seed" && value)
            options.game.seed = std::strtoull(value, &end, 10);
        else if (name == "--data" && value)
            options.game.data = value;
        else
            return false;
        if (end && (*end || end == value))
            return false;
        ++i;
    }
    return true;
}

void RunHeadless(Game& game, double seconds)
{
    const double frame = 1.0 / game.clock().targetFrameRate();
    while (game.clock().exactTime() < seconds - TimeTolerance && !game.quits())
        game.Frame(frame);
}

void RunInRealTime(Game& game, double seconds)
{
    auto last = std::chrono::steady_clock::now();
    while (game.clock().exactTime() < seconds && !game.quits())
    {
        const auto next = last + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                                     std::chrono::duration<double>(1.0 / game.clock().targetFrameRate()));
        std::this_thread::sleep_until(next);
        const auto now = std::chrono::steady_clock::now();
        game.Frame(std::chrono::duration<double>(now - last).count(), LongestFrame);
        last = now;
    }
}

} // namespace

int main(int count, char** arguments)
{
    Options options;
    if (!Read(count, arguments, options))
    {
        std::fputs(Help, stderr);
        return 2;
    }
    int failures = 0;
    {
        Game game(options.game);
        game.log().SetPrinting(true);
        StartHook::RunAll(game);
        if (options.headless)
            RunHeadless(game, options.seconds);
        else
            RunInRealTime(game, options.seconds);
        game.Close();
        failures = game.log().failures();
    }
    return failures == 0 ? 0 : 1;
}
