/*
 * Carries out what the game asks of the system with the means of a desktop: a spawned browser, a
 * clipboard string, a copied file, a PNG in the data folder. A page or a copy that fails is logged
 * and shows in the return value, while the coroutines throw. A capture waits a frame, takes the
 * picture, has a writer thread pack it and comes back through the dispatcher.
 */
#include "platform/services/device.h"

#include "platform/base/files.h"
#include "platform/game.h"

#include <algorithm>
#include <spawn.h>
#include <stdexcept>
#include <strings.h>
#include <sys/wait.h>
#include <unistd.h>

namespace platform
{
namespace
{

bool IsWebAddress(const std::string& address)
{
    const bool hasScheme =
        strncasecmp(address.c_str(), "http://", 7) == 0 || strncasecmp(address.c_str(), "https://", 8) == 0;
    return hasScheme && std::ranges::all_of(address, [](char letter) {
               const auto code = static_cast<unsigned char>(letter);
               return code > ' ' && code != 127;
           });
}

/// Starts a program with one argument, apart from the game; its process, or 0.
int Spawn(const std::string& program, const std::string& argument)
{
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    // A session of its own keeps signals from the game's terminal away from the program.
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    // Every descriptor above the standard three is closed, so the program inherits none of the
    // game's open files or sockets.
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    char* const arguments[] = {const_cast<char*>(program.c_str()), const_cast<char*>(argument.c_str()), nullptr};
    pid_t process = 0;
    // No shell takes part: the address arrives as one argument, whatever letters it holds.
    const int error = posix_spawnp(&process, program.c_str(), &files, &attributes, arguments, environ);
    posix_spawn_file_actions_destroy(&files);
    posix_spawnattr_destroy(&attributes);
    return error == 0 ? process : 0;
}

} // namespace

bool Device::OpenPage(const std::string& address)
{
    if (!IsWebAddress(address))
    {
        _game.log().Warning("no address of the web: " + address);
        return false;
    }
    _openedPages.push_back(address);
    if (browser.empty())
        return true;
    // Zero means still running. Ended browsers are collected here and forgotten, so they do not
    // pile up as zombies.
    std::erase_if(_browsers, [](int process) { return waitpid(process, nullptr, WNOHANG) != 0; });
    const int process = Spawn(browser, address);
    if (process == 0)
    {
        _game.log().Warning("cannot start " + browser);
        return false;
    }
    _browsers.push_back(process);
    return true;
}

void Device::CopyText(const std::string& text)
{
    _clipboard = text;
    if (copyToDesktop)
        copyToDesktop(text);
}

std::filesystem::path Device::Share(const ShareContent& content)
{
    std::string text = content.text;
    if (!content.link.empty())
        text += (text.empty() ? "" : "\n") + content.link;
    CopyText(text);
    _game.log().Info("shared " + content.file.filename().string() + "; text and link are in the clipboard");
    if (pictures.empty())
        return content.file;
    std::error_code error;
    std::filesystem::create_directories(pictures, error);
    const std::filesystem::path copy = pictures / content.file.filename();
    // A failed copy is not fatal: it is logged, and the caller gets the original path.
    if (std::filesystem::copy_file(content.file, copy, std::filesystem::copy_options::overwrite_existing, error))
        return copy;
    _game.log().Warning("cannot write " + copy.string() + ": " + error.message());
    return content.file;
}

Task<ReviewTicket> Device::RequestReview()
{
    co_await _game.tasks().NextFrame();
    if (!hasStore)
        throw std::runtime_error("the store does not answer");
    co_return ReviewTicket();
}

Task<> Device::LaunchReview(ReviewTicket /*ticket*/)
{
    co_await _game.tasks().NextFrame();
    if (!hasStore)
        throw std::runtime_error("the store does not answer");
    ++_reviews;
}

void Device::ReportFullyDrawn()
{
    if (!_fullyDrawnAt)
        _fullyDrawnAt = _game.clock().unscaledTime();
}

Task<> Device::CaptureFrame(std::string file)
{
    const std::filesystem::path& folder = _game.process().dataFolder();
    // This frame is drawn when its steps are done.
    co_await _game.tasks().NextFrame();
    Picture picture = drawnFrame ? drawnFrame() : Picture();
    if (picture.pixels.empty())
        throw std::runtime_error("nothing is drawn that " + file + " could show");
    if (folder.empty() || !co_await Write(folder / file, std::move(picture)))
        throw std::runtime_error("cannot write " + file);
}

// Not a coroutine itself: it returns the task of a source that the writer's posted step completes.
// Assigning `_writer` joins the one before, so a second capture waits here for the first file.
Task<bool> Device::Write(std::filesystem::path file, Picture picture)
{
    TaskSource<bool> source;
    // Packing a large picture takes longer than a frame.
    _writer = std::jthread([&game = _game, file = std::move(file), picture = std::move(picture), source]() mutable {
        const bool written = WriteFileSafely(file, ToPng(picture));
        game.dispatcher().Post([source = std::move(source), written] { source.Complete(written); });
    });
    // Without real time the game waits here, so the file is done before a later frame runs.
    if (!_game.realTime())
        _writer.join();
    return source.task();
}

} // namespace platform
