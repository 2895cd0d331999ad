/*
 * Checks what a game learns from and keeps on its system: device id, language, pictures folder,
 * memory shortage and start hooks. Some tests change environment variables, which belong to the
 * whole process, so they note the old values and put them back at the end.
 */
#include "platform/base/files.h"
#include "platform/base/process.h"
#include "platform/game.h"

#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <optional>
#include <stdexcept>
#include <vector>

using namespace platform;

namespace
{

TEST(Process, KeepsADeviceIdThatChanceAndLostPreferencesLeaveAlone)
{
    const TemporaryFolder folder;
    const TemporaryFolder other;
    const GameOptions options{.data = folder.path(), .seed = 1};
    std::string id;
    float firstDraw = 0;
    {
        // The block ends the first game before the second one opens the same folder.
        Game game(options);
        id = game.process().deviceId();
        firstDraw = game.random().Float(0, 1);
    }
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(id.find_first_not_of("0123456789abcdef"), std::string::npos);
    std::filesystem::remove(folder.path() / "preferences.json");
    Game again(options);
    EXPECT_EQ(again.process().deviceId(), id);
    // The first game had to make its id and the second found one, yet both draw the same number:
    // making an id takes nothing from the seeded draws.
    EXPECT_EQ(again.random().Float(0, 1), firstDraw);
    // The same seed in another folder gives another id, so the seed does not decide it.
    EXPECT_NE(Game({.data = other.path(), .seed = 1}).process().deviceId(), id);
}

TEST(Process, TellsTheSystemsLanguageInTwoLetters)
{
    const char* const before = std::getenv("LC_ALL");
    // Copied, because setenv may overwrite the text that getenv pointed to.
    const std::string kept = before ? before : "";
    for (const auto& [value, language] : {std::pair("de_DE.UTF-8", "de"),
                                          {"pt", "pt"},
                                          {"C.UTF-8", "en"},
                                          {"C", "en"},
                                          {"POSIX", "en"},
                                          {"fil_PH", "en"}})
    {
        setenv("LC_ALL", value, 1);
        EXPECT_EQ(Process::systemLanguage(), language) << value;
    }
    before ? setenv("LC_ALL", kept.c_str(), 1) : unsetenv("LC_ALL");
}

TEST(Process, FindsThePicturesOfTheDesktop)
{
    const TemporaryFolder home;
    std::vector<std::pair<const char*, std::optional<std::string>>> before;
    for (const char* const variable : {"HOME", "XDG_CONFIG_HOME", "XDG_PICTURES_DIR"})
    {
        const char* const value = std::getenv(variable);
        before.emplace_back(variable, value ? std::optional<std::string>(value) : std::nullopt);
        // Cleared so that the settings of the machine running the test cannot leak in.
        unsetenv(variable);
    }
    setenv("HOME", home.path().c_str(), 1);
    EXPECT_EQ(Process::UserPicturesFolder(), "");
    const std::filesystem::path folders = home.path() / ".config/user-dirs.dirs";
    std::filesystem::create_directory(folders.parent_path());
    // A leading $HOME is filled in, an absolute path is kept, and a value without its closing
    // quote yields an empty path. The music line written before it must not be mistaken for the
    // pictures.
    for (const auto& [line, folder] : {std::pair("XDG_PICTURES_DIR=\"$HOME/My pictures\"", home.path() / "My pictures"),
                                       {"XDG_PICTURES_DIR=\"/srv/pictures\"", "/srv/pictures"},
                                       {"XDG_PICTURES_DIR=\"", ""}})
    {
        WriteFileSafely(folders,
                        std::string("# Written by the desktop\nXDG_MUSIC_DIR=\"$HOME/Music\"\n") + line + "\n");
        EXPECT_EQ(Process::UserPicturesFolder(), folder) << line;
    }
    setenv("XDG_PICTURES_DIR", "/mnt/photos", 1);
    // The variable is enough by itself: the file still holds the broken line.
    EXPECT_EQ(Process::UserPicturesFolder(), "/mnt/photos");
    for (const auto& [variable, value] : before)
        value ? setenv(variable, value->c_str(), 1) : unsetenv(variable);
}

TEST(Process, SignalsLowMemoryAgainWhileItLasts)
{
    Game game;
    int signals = 0;
    const Subscription low = game.process().OnLowMemory().Subscribe([&] { ++signals; });
    game.process().SetLowMemoryLimit(0);
    game.Frames(10, 1);
    EXPECT_EQ(signals, 0);
    game.process().SetLowMemoryLimit(std::numeric_limits<int>::max());
    game.Frames(40, 0.25);
    // The shortage lasts for 40 frames of 0.25 s. Ten seconds bring two signals, not one per
    // frame.
    EXPECT_EQ(signals, 2);
}

TEST(Process, RunsTheOtherStartHooksWhenOneFails)
{
    // Static, so that the hook can count without capturing anything.
    static int runs = 0;
    const StartHook failing([](Game&) { throw std::runtime_error("no assets"); });
    const StartHook counting([](Game&) { ++runs; });
    Game game;
    StartHook::RunAll(game);
    EXPECT_EQ(runs, 1);
    EXPECT_TRUE(game.log().Has(LogKind::Uncaught, "no assets"));
}

} // namespace
