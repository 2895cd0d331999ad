/*
 * Tests that stored preferences survive what can happen to their file: a killed process, flipped
 * bits, torn writes, a lost file and missing rights. Next to the file itself stand its
 * predecessor, ".before", and copies of damaged files, such as ".broken1". Most checks open a new
 * Preferences on the same path, because what counts is what a later start would read. The lock
 * that keeps a folder to one user at a time is tested at the end.
 */
#include "platform/base/files.h"
#include "platform/base/folder_lock.h"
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
    // Without a path there is no file to write, and Flush still has to succeed.
    Preferences preferences({}, log);
    preferences.SetText("a", "text");
    preferences.SetInt("b", -7);
    EXPECT_EQ(preferences.GetText("a"), "text");
    // A text asked for as a number gives the caller's default.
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
        // The times run from 0 to 119/60, just under two seconds, so Update must have written the
        // change by then.
        for (int frame = 0; frame < 120; ++frame)
            preferences.Update(frame / 60.0);
        // This signal ends the process without destructors, so nothing can be saved on the way
        // out.
        std::raise(SIGKILL);
    }
    int status = 0;
    // Waits until the child is dead, so the file is read only when nobody writes it any more.
    waitpid(child, &status, 0);
    Log log;
    EXPECT_EQ(Preferences(folder.path() / "preferences.json", log).GetText("key"), "kept Größe");
}

TEST(Preferences, AnyWrongBitCostsTheNewestChangeAtMost)
{
    const TemporaryFolder folder;
    const auto file = folder.path() / "preferences.json";
    {
        Log log;
        Preferences preferences(file, log);
        preferences.SetText("inventory", "eyJpdGVtcyI6WzEsMiwzXX0=");
        preferences.SetText("name", "Größe");
        preferences.SetInt("sessions", 7);
        preferences.Flush();
        // Written when the block ends. The flushed state with 7 sessions then becomes ".before",
        // and the file itself holds 8.
        preferences.SetInt("sessions", 8);
    }
    const std::string good = ReadFile(file);
    const std::string before = ReadFile(file.string() + ".before");
    // Testing each bit would take long. As 23 is odd, the steps still visit all eight positions
    // within a byte: bit 23 is the last of byte 2, bit 46 the seventh of byte 5.
    for (std::size_t bit = 0; bit < good.size() * 8; bit += 23)
    {
        std::string damaged = good;
        damaged[bit / 8] = char(damaged[bit / 8] ^ (1 << bit % 8));
        WriteFileSafely(file, damaged);
        // Both files are put back in each round, as opening the damaged one may have changed them.
        WriteFileSafely(file.string() + ".before", before);
        Log log;
        const Preferences preferences(file, log);
        ASSERT_EQ(preferences.GetText("inventory"), "eyJpdGVtcyI6WzEsMiwzXX0=") << damaged;
        ASSERT_EQ(preferences.GetText("name"), "Größe") << damaged;
        ASSERT_GE(preferences.GetInt("sessions"), 7) << damaged;
        ASSERT_LE(preferences.GetInt("sessions"), 8) << damaged;
        // A blank more or less is no harm.
        ASSERT_EQ(preferences.damage().empty(), preferences.GetInt("sessions") == 8) << damaged;
        // A damaged file is kept under this name; removing it lets each round start alike.
        if (!preferences.damage().empty())
            std::filesystem::remove(file.string() + ".broken1");
    }
}

TEST(Preferences, LeaveOutWhatCannotBeReadAndKeepTheFile)
{
    const TemporaryFolder folder;
    const auto file = folder.path() / "preferences.json";
    WriteFileSafely(file, R"({"a": 1})");
    // A write that broke off leaves its half in ".new". The file itself is whole, so this is no
    // error.
    WriteFileSafely(file.string() + ".new", R"({"a": )");
    Log log;
    EXPECT_EQ(Preferences(file, log).GetInt("a"), 1) << "a torn write";
    EXPECT_EQ(log.Count(LogKind::Error), 0);

    // 4294967297 is 2^32 + 1 and would become 1 if it were cut to 32 bits. It and the null are
    // left out with an error each, and "c" is still read.
    WriteFileSafely(file, R"({"a": 4294967297, "b": null, "c": 3})");
    EXPECT_EQ(Preferences(file, log).GetInt("c"), 3);
    EXPECT_EQ(log.Count(LogKind::Error), 2);

    // Without a file from before, what stands on whole lines is saved.
    const std::string torn = "{\n \"a\": 1,\n \"b: \"text\",\n \"c\": 3\n}";
    // Only the middle line is broken, so "a" and "c" are saved and add up to 4.
    WriteFileSafely(file, torn);
    std::filesystem::remove(file.string() + ".before");
    {
        const Preferences preferences(file, log);
        EXPECT_EQ(preferences.GetInt("a") + preferences.GetInt("c"), 4);
        EXPECT_NE(preferences.damage(), "");
    }
    EXPECT_EQ(ReadFile(file.string() + ".broken1"), torn);
    // The first opening has left a readable file behind, so the second finds no damage.
    EXPECT_EQ(Preferences(file, log).damage(), "");
}

TEST(Preferences, ComeBackFromTheFileBefore)
{
    const TemporaryFolder folder;
    const auto file = folder.path() / "preferences.json";
    Log log;
    {
        Preferences preferences(file, log);
        preferences.SetInt("a", 1);
        preferences.Flush();
        preferences.SetInt("a", 2);
    }
    std::filesystem::remove(file);
    {
        Preferences preferences(file, log);
        // The 1 comes from ".before"; the 2 was lost with the removed file.
        EXPECT_EQ(preferences.GetInt("a"), 1);
        preferences.SetInt("b", 1);
    }
    EXPECT_EQ(Preferences(file, log).GetInt("a"), 1) << "the next write keeps it";
}

TEST(Preferences, OfSomebodyElseSayWhatToDo)
{
    const TemporaryFolder folder;
    folder.Write("preferences.json", "{}");
    std::filesystem::permissions(folder.path() / "preferences.json", std::filesystem::perms::none);
    const pid_t child = fork();
    if (child == 0)
    {
        // The administrator may read everything.
        constexpr uid_t Nobody = 65534;
        // The child tells its result by exit code: 0 for the expected advice, 1 for a wrong error
        // or none, 2 if it could not change its user. It leaves by _exit, so it neither goes on
        // with the tests nor removes the parent's folder.
        if (getuid() == 0 && setuid(Nobody) != 0)
            _exit(2);
        Log log;
        try
        {
            const Preferences preferences(folder.path() / "preferences.json", log);
        }
        catch (const std::exception& error)
        {
            _exit(std::string(error.what()).contains("sudo chown -R") ? 0 : 1);
        }
        _exit(1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
}

TEST(FolderLock, KeepsOtherProcessesOut)
{
    const TemporaryFolder folder;
    // Tries a second lock for the length of one expression. It is refused even within the same
    // process, so no child is needed.
    const auto isTaken = [&] { return FolderLock(folder.path()).isTaken(); };
    {
        const FolderLock first(folder.path());
        EXPECT_FALSE(first.isTaken());
        EXPECT_TRUE(isTaken());
    }
    EXPECT_FALSE(isTaken());
    // A folder in which no lock can be made doesn't count as taken.
    EXPECT_FALSE(FolderLock("/proc/nowhere").isTaken());
}

} // namespace
