#include "platform/base/files.h"
#include "platform/base/log.h"
#include "platform/data/preferences.h"

#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace platform;

namespace
{

TEST(Preferences, KeepTextsAndNumbersApart)
{
    Log log;
    Preferences preferences({}, log);
    preferences.SetText("a", "text");
    preferences.SetInt("b", -7);
    EXPECT_EQ(preferences.GetText("a"), "text");
    EXPECT_EQ(preferences.GetInt("a", 3), 3);
    EXPECT_EQ(preferences.GetText("b"), "");
    preferences.Delete("a");
    EXPECT_FALSE(preferences.Has("a"));
    EXPECT_TRUE(preferences.Flush());
}

TEST(Preferences, LastWhenTheProcessIsKilledTwoSecondsAfterTheChange)
{
    const TemporaryFolder folder;
    const pid_t child = fork();
    if (child == 0)
    {
        Log log;
        Preferences preferences(folder.path() / "preferences.json", log);
        preferences.SetText("key", "kept Größe");
        for (int frame = 0; frame < 120; ++frame)
            preferences.Update(frame / 60.0);
        std::raise(SIGKILL);
    }
    int status = 0;
    waitpid(child, &status, 0);
    Log log;
    EXPECT_EQ(Preferences(folder.path() / "preferences.json", log).GetText("key"), "kept Größe");
}

TEST(Preferences, PutAnUnreadableFileAsideAndIgnoreATornWrite)
{
    const TemporaryFolder folder;
    const auto file = folder.path() / "preferences.json";
    WriteFileSafely(file, R"({"a": 1})");
    WriteFileSafely(file.string() + ".new", R"({"a": )");
    Log log;
    EXPECT_EQ(Preferences(file, log).GetInt("a"), 1);
    EXPECT_EQ(log.Count(LogKind::Error), 0);
    WriteFileSafely(file, "{broken");
    EXPECT_FALSE(Preferences(file, log).Has("a"));
    EXPECT_EQ(log.Count(LogKind::Error), 1);
    EXPECT_EQ(ReadFile(file.string() + ".broken1"), "{broken");
    WriteFileSafely(file, R"({"a": 4294967297})");
    EXPECT_FALSE(Preferences(file, log).Has("a"));
    EXPECT_EQ(ReadFile(file.string() + ".broken2"), R"({"a": 4294967297})");
}

} // namespace
