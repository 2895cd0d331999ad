/*
 * Starts the game from the command line and runs it in one of two ways: in a window, paced by the
 * screen and measured by a steady clock, or without one, in equal steps with no waiting. Read
 * fills the Options, Play locks the data folder, makes the Game and picks the loop, and main turns
 * the outcome into an exit code. Both loops move the game on through Game::Frame until the asked
 * seconds are over or the game quits. A picture is written after the loop but before Game::Close,
 * because it still draws the game.
 */
#include "platform/base/files.h"
#include "platform/base/folder_lock.h"
#include "platform/game.h"
#include "platform/interface/desktop_controls.h"
#include "platform/interface/interface.h"
#include "platform/painter/painter.h"
#include "platform/picture/camera.h"
#include "platform/picture/frame_pace.h"
#include "platform/picture/render.h"
#include "platform/picture/window.h"
#include "platform/services/device.h"
#include "platform/sound/audio.h"
#include "platform/sound/pause.h"

#include <chrono>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <limits>
#include <stdexcept>
#include <string>
#include <thread>

using namespace platform;

namespace
{

constexpr const char* Help = R"(Usage: play [option…]
  --headless       no window, drawing and sound; as fast as the machine can
  --picture FILE   without a window too; writes what the player sees at the end as a PNG file
  --seconds N      ends after so many seconds; 1 for a picture if not given
  --scene NAME     shows this scene alone, without the game
  --data DIR       where preferences and pictures are kept
  --seed N         makes chance repeat itself
)";

/// A longer frame throws no body through a wall.
constexpr double LongestFrame = 1.0 / 3;

struct Options
{
    GameOptions game{.assets = ASSETS_FOLDER, .data = Process::UserDataFolder()};
    bool headless = false;
    std::string picture;
    std::string scene;
    double seconds = std::numeric_limits<double>::infinity();

    // A run for a picture takes the path without a window even if --headless is not given.
    bool hasWindow() const { return !headless && picture.empty(); }
};

/// False for arguments that nobody understands.
bool Read(int count, char** arguments, Options& options)
{
    for (int i = 1; i < count; ++i)
    {
        const std::string_view name = arguments[i];
        // Null behind the last argument, so an option that lacks its value matches no branch below
        // and is refused.
        const char* const value = i + 1 < count ? arguments[i + 1] : nullptr;
        if (name == "--headless")
        {
            options.headless = true;
            continue;
        }
        // Stays null for options whose value is text, which skips the check of numbers below.
        char* end = nullptr;
        if (name == "--seconds" && value)
            options.seconds = std::strtod(value, &end);
        else if (name == "--seed" && value)
            options.game.seed = std::strtoull(value, &end, 10);
        else if (name == "--picture" && value)
            options.picture = value;
        else if (name == "--scene" && value)
            options.scene = value;
        else if (name == "--data" && value)
            options.game.data = value;
        else
            return false;
        // "12x" leaves end at the x and is refused; an empty value leaves end at its terminator,
        // which only the comparison with value catches.
        if (end && (*end || end == value))
            return false;
        ++i;
    }
    // Without a window nobody could end the run that the picture waits for.
    if (!options.picture.empty() && std::isinf(options.seconds))
        options.seconds = 1;
    return true;
}

// Both loops choose drawnBy before they call this, so what starts here finds the choice made.
void Begin(Game& game, const Options& options)
{
    if (options.scene.empty())
        StartHook::RunAll(game);
    else
        game.scenes().LoadNow(options.scene);
}

void AddDesktopControls(Game& game)
{
    Object& controls = game.world().Create("DesktopControls");
    game.world().Keep(controls);
    DesktopControls& keys = controls.Add<DesktopControls>();
    keys.SetTable(game.assets().Get<DesktopTable>("DesktopTable"));
    keys.SetKeyNames(&Window::NameOf);
}

void RunHeadless(Game& game, const Options& options)
{
    if (!options.picture.empty())
        game.rendering().drawnBy = DrawnBy::ProcessorAtLeisure;
    Begin(game, options);
    // They belong to what the player sees.
    if (!options.picture.empty())
        AddDesktopControls(game);
    // At 60 frames a second a step is 1/60 s, and one second takes 60 of them. Sixty added
    // sixtieths may end a hair below 1, and TimeTolerance keeps that from costing a 61st step.
    const double frame = 1.0 / game.clock().targetFrameRate();
    while (game.clock().exactUnscaledTime() < options.seconds - TimeTolerance && !game.quits())
        game.Frame(frame);
}

const std::string Shaders = std::string(ASSETS_FOLDER) + "/shaders";

bool WritePicture(Game& game, const std::string& file)
{
    const Window window("", 64, 64, true);
    Painter painter(Shaders);
    painter.Draw(game, game.interface().Draw(), game.interface().atlas());
    return WriteFileSafely(file, ToPng(painter.Capture()));
}

/// Closing the terminal or logging out ends the game as TERM does, which saves; unless somebody wants it to outlive them.
void EndOnHangUp()
{
    // The former handler comes back from signal. SIG_IGN, as nohup leaves it, is put back at once.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN);
}

void RunInWindow(Game& game, const Options& options)
{
    Window window("City", game.screen().width(), game.screen().height());
    EndOnHangUp();
    if (window.hasGraphicsCard())
        game.rendering().drawnBy = DrawnBy::GraphicsCard;
    Begin(game, options);
    Painter painter(Shaders);
    game.device().browser = "xdg-open";
    game.device().pictures = Process::UserPicturesFolder();
    // This hook and the next ones hold references to locals of this function, so they must be
    // cleared before it returns.
    game.device().copyToDesktop = [&window](const std::string& text) { window.CopyText(text); };
    game.device().drawnFrame = [&painter] { return painter.Capture(); };
    game.drawFrame = [&] {
        if (game.rendering().drawnBy == DrawnBy::Processor)
            painter.worldShare = game.rendering().worldShare;
        painter.Draw(game, game.interface().Draw(), game.interface().atlas());
    };
    AddDesktopControls(game);

    const auto start = std::chrono::steady_clock::now();
    const auto time = [&start] {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    FramePace pace;
    int pictures = 1;
    double last = time();
    int width = game.screen().width();
    int height = game.screen().height();
    bool isHeld = false;
    while (game.clock().exactUnscaledTime() < options.seconds && !game.quits())
    {
        pace.SetRates(window.screenRate(), game.clock().targetFrameRate());
        // The window is asked only when the number changes, not in each round.
        if (pictures != pace.picturesPerFrame())
        {
            pictures = pace.picturesPerFrame();
            if (!window.WaitForPictures(pictures))
                pace.Distrust();
        }
        // The rest comes before the clock is read, so it counts as part of this frame's length.
        std::this_thread::sleep_for(std::chrono::duration<double>(pace.RestBefore(time())));
        const double now = time();
        window.Pump(game);
        // A window of another size than asked for gets a picture of its own shape.
        if ((window.width() != width || window.height() != height) && window.width() > 0 && window.height() > 0)
        {
            width = window.width();
            height = window.height();
            game.screen().SetSize(width, height, game.screen().fullScreen());
        }
        // Nobody is hunted while he reads his mail.
        if (window.hasFocus() == isHeld)
        {
            // Focus and hold should be opposites. Only when they agree has something changed, so
            // the sound is switched once for each change.
            isHeld = !isHeld;
            PauseSound(isHeld);
        }
        if (!isHeld)
            game.Frame(now - last, LongestFrame);
        // Moves on while the game is held too; otherwise the time away would be handed to the
        // first frame afterwards.
        last = now;
        // Still done while the game is held, so the window goes on showing the last picture drawn.
        painter.Show(window.width(), window.height());
        window.Swap();
    }
    // The game outlives the window and the painter, which end with this function, and is closed
    // only later in Play.
    game.drawFrame = nullptr;
    game.device().drawnFrame = nullptr;
    game.device().copyToDesktop = nullptr;
}

/// The number of mistakes that the log has counted.
int Play(const Options& options)
{
    // Made before the Game and so released after it: no second run gets the folder while this one
    // may still write.
    const FolderLock lock(options.game.data);
    if (lock.isTaken())
        throw std::runtime_error("The game is running already.");
    Game game(options.game);
    game.log().SetPrinting(true);
    if (options.hasWindow())
    {
        game.audio().Open();
        RunInWindow(game, options);
    }
    else
        RunHeadless(game, options);
    if (!options.picture.empty() && !WritePicture(game, options.picture))
        throw std::runtime_error("cannot write " + options.picture);
    // The failures are read after closing, so those that closing itself logs count as well.
    game.Close();
    return game.log().failures();
}

} // namespace

int main(int count, char** arguments)
{
    if (count == 2 && arguments[1] == std::string_view("--help"))
    {
        std::fputs(Help, stdout);
        return 0;
    }
    Options options;
    if (!Read(count, arguments, options))
    {
        std::fputs(Help, stderr);
        return 2;
    }
    // Has to stand before Play, which makes the Game from these options.
    options.game.realTime = options.hasWindow();
    try
    {
        // The count itself would not do as an exit code: a shell sees eight bits of it, and 256
        // failures would look like 0.
        return Play(options) == 0 ? 0 : 1;
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        if (options.hasWindow())
            ShowFailure(error.what());
        return 1;
    }
}
