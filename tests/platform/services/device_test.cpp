/*
 * Drives a game's device services against real files in a temporary folder: opening web pages,
 * capturing a frame as a picture, sharing and asking for a review. Public fields of the device
 * (browser, drawnFrame, copyToDesktop, pictures, hasStore) are set before the call that uses them,
 * and the outcome is read from disk, the log or the returned task. Captures and reviews end only
 * as frames run, so the tests step the game by hand, while a started browser is awaited by
 * polling.
 */
#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/services/device.h"

#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <thread>

using namespace platform;

namespace
{

/// Whether it comes true within some seconds.
template <class Condition>
bool WaitFor(Condition condition)
{
    // Gives up after 1000 naps of 10 ms, about ten seconds. The condition runs many times and once
    // more at the end, so it has to bear repetition; the capture test even runs a frame inside it.
    for (int i = 0; i < 1000 && !condition(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    return condition();
}

TEST(Device, OpensPagesOfTheWebWithoutAShell)
{
    const TemporaryFolder folder;
    const std::filesystem::path browser = folder.path() / "browser";
    const std::filesystem::path seen = folder.path() / "seen";
    // The script writes the number of its arguments and then each argument, all followed by a bar.
    // It writes to a ".new" file and renames it, so once the awaited file exists it is complete.
    WriteFileSafely(browser, "#!/bin/sh\nprintf '%s|' \"$#\" \"$@\" > " + seen.string() + ".new\nmv " + seen.string() +
                                 ".new " + seen.string() + "\n");
    std::filesystem::permissions(browser, std::filesystem::perms::owner_all);
    Game game;
    game.device().browser = browser.string();
    // A shell on the way would run the substitutions or split at the quotes; "1|" and the
    // unchanged address prove a single untouched argument.
    const std::string address = "https://example.org/?a=$(id)&b=';`id`;'";
    EXPECT_TRUE(game.device().OpenPage(address));
    ASSERT_TRUE(WaitFor([&] { return std::filesystem::exists(seen); }));
    EXPECT_EQ(ReadFile(seen), "1|" + address + "|");

    for (const char* const refused : {"file:///etc/passwd", "javascript:alert(1)", "--help", "", "http:example.org",
                                      "https://example.org/ --incognito", "https://example.org/\n"})
        EXPECT_FALSE(game.device().OpenPage(refused)) << refused;
    // With a good address, a browser that cannot be started is what makes this false. The scheme
    // in capitals is accepted, as the last call shows.
    game.device().browser = (folder.path() / "none").string();
    EXPECT_FALSE(game.device().OpenPage("HTTP://example.org"));
    game.device().browser.clear();
    EXPECT_TRUE(game.device().OpenPage("HTTP://example.org"));
}

TEST(Device, CapturesTheFrameThatAskedForIt)
{
    const TemporaryFolder folder;
    Game game({.data = folder.path()});
    int drawn = 0;
    // One pixel wide and two high; the first byte of the lower pixel tells at which moment the
    // picture was taken.
    game.device().drawnFrame = [&] { return Picture{1, 2, {9, 8, 7, 255, std::uint8_t(drawn), 0, 0, 255}}; };
    game.Frame(0.1);
    drawn = 1;
    // Asked for while drawn is 1, the capture must hold the 2 of the next frame, not the 3 of the
    // frames that run while it is being written.
    const Task<> capture = game.device().CaptureFrame("photo.png");
    // The drawing of this frame.
    drawn = 2;
    game.Frame(0.1);
    drawn = 3;
    ASSERT_TRUE(WaitFor([&] {
        game.Frame(0.1);
        return capture.ended();
    }));
    EXPECT_FALSE(capture.failed());
    const Picture photo = ReadPicture(ReadFile(folder.path() / "photo.png"));
    EXPECT_EQ(photo.height, 2);
    EXPECT_EQ(photo.At(0, 0)[0], 9);
    EXPECT_EQ(photo.At(0, 1)[0], 2);
    EXPECT_FALSE(std::filesystem::exists(folder.path() / "photo.png.new"));

    // With nothing to draw from, the task fails within two frames and leaves no file.
    game.device().drawnFrame = nullptr;
    const Task<> nothing = game.device().CaptureFrame("nothing.png");
    game.Frames(2, 0.1);
    EXPECT_TRUE(nothing.failed());
    EXPECT_FALSE(std::filesystem::exists(folder.path() / "nothing.png"));
}

TEST(Device, StandsInForSharingAndReviews)
{
    Game game;
    std::string desktop;
    game.device().copyToDesktop = [&](const std::string& text) { desktop = text; };
    const TemporaryFolder folder;
    const ShareContent content{.text = "Look!", .link = "https://example.org", .file = folder.path() / "photo.png"};
    WriteFileSafely(content.file, "photo");
    EXPECT_EQ(game.device().Share(content), content.file);
    EXPECT_EQ(game.device().clipboard(), "Look!\nhttps://example.org");
    EXPECT_EQ(desktop, game.device().clipboard());
    EXPECT_TRUE(game.log().Has(LogKind::Info, "shared photo.png"));
    game.device().pictures = folder.path() / "pictures";
    // The second round meets the copy left by the first, and the returned file must still hold the
    // content.
    for (int again = 0; again < 2; ++again)
        EXPECT_EQ(ReadFile(game.device().Share(content)), "photo");
    EXPECT_TRUE(std::filesystem::exists(folder.path() / "pictures/photo.png"));
    // Where nothing can be written it stays where it is.
    game.device().pictures = content.file;
    // The folder for pictures now names a regular file, so no copy can be put inside it.
    EXPECT_EQ(game.device().Share(content), content.file);

    const Task<ReviewTicket> ticket = game.device().RequestReview();
    EXPECT_FALSE(ticket.ended());
    // Frames of no length are enough to end the request. The ticket's result is read only after
    // them.
    game.Frames(2, 0);
    const Task<> launch = game.device().LaunchReview(ticket.result());
    game.Frames(2, 0);
    EXPECT_TRUE(launch.ended() && !launch.failed());
    EXPECT_EQ(game.device().reviews(), 1);
    game.device().hasStore = false;
    const Task<ReviewTicket> refused = game.device().RequestReview();
    game.Frames(2, 0);
    EXPECT_TRUE(refused.failed());
}

} // namespace
