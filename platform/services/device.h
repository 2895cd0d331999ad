#pragma once

#include "platform/base/tasks.h"
#include "platform/picture/picture.h"

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <thread>
#include <vector>

namespace platform
{

class Game;

/// What the player hands on to others.
struct ShareContent
{
    std::string text;
    std::string link;
    std::filesystem::path file;
};

/// The store's leave to show its review dialogue once.
struct ReviewTicket
{
};

/// What the system offers beside the game: its browser, sharing, the store's review dialogue, pictures of the screen.
class Device
{
public:
    explicit Device(Game& game) : _game(game) {}

    /// The program that shows pages; without one they are only noted.
    std::string browser;
    /// Shows a page of the web; refuses every other kind of address.
    bool OpenPage(const std::string& address);
    const std::vector<std::string>& openedPages() const { return _openedPages; }

    /// Puts a text where other programs can paste it.
    void CopyText(const std::string& text);
    /// What was copied last in this run.
    const std::string& clipboard() const { return _clipboard; }
    /// Reaches the desktop's clipboard. Set by who has a window.
    std::function<void(const std::string&)> copyToDesktop;
    /// Where the player looks for pictures; none when empty.
    std::filesystem::path pictures;
    /// Stands in for a phone's share sheet: text and link go to the clipboard, the file to the pictures. Returns where it
    /// lies then.
    std::filesystem::path Share(const ShareContent& content);

    /// Stands in for the store's review dialogue, which this machine does not have.
    Task<ReviewTicket> RequestReview();
    Task<> LaunchReview(ReviewTicket ticket);
    int reviews() const { return _reviews; }
    /// For tests: whether the store answers.
    bool hasStore = true;

    /// The first screen is whole: a phone notes how long the start took.
    void ReportFullyDrawn();
    /// Unscaled time of the first report.
    const std::optional<float>& fullyDrawnAt() const { return _fullyDrawnAt; }

    /// Gives the frame that was drawn last. Set by who draws.
    std::function<Picture()> drawnFrame;
    /// What the screen shows at the end of this frame, as a PNG file in the data folder. The file is there once it is
    /// complete.
    Task<> CaptureFrame(std::string file);

private:
    Task<bool> Write(std::filesystem::path file, Picture picture);

    Game& _game;
    std::vector<std::string> _openedPages;
    std::vector<int> _browsers;
    std::string _clipboard;
    int _reviews = 0;
    std::optional<float> _fullyDrawnAt;
    std::jthread _writer;
};

} // namespace platform
