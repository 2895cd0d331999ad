#pragma once

#include "core/names.h"
#include "platform/base/tasks.h"
#include "platform/picture/sprite.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace platform
{
class Game;
}

namespace game
{

class MediaServiceData;

/// One screenshot.
struct ShareTaskContext
{
    std::filesystem::path Path;
};

/// Pictures of the screen that the player takes and hands on. Their files stay in the data folder; those that he hands on
/// lie among his own pictures, too.
class ScreenShareProvider
{
public:
    /// Seconds.
    static constexpr float TaskTimeout = 10;

    ScreenShareProvider(Game& game, const MediaServiceData& data) : _game(game), _data(data) {}

    const Life& life() const { return _life; }

    /// Exactly one of both is called, on a later frame.
    void MakeScreenshot(std::function<void(const ShareTaskContext&)> onSuccess, std::function<void()> onFailure = {});
    /// Null, and a report, for a file that is no picture.
    std::unique_ptr<Sprite> CreateSprite(const ShareTaskContext& context);
    /// Returns where the player finds it; empty, and a report, when that fails.
    std::filesystem::path ShareScreenshot(const ShareTaskContext& context);
    std::string GetMessageText() const;
    std::string GetUrl() const;

private:
    std::string CreateFileName();
    std::filesystem::path CreateFullPath(const std::string& file) const;
    Task<> Capture(std::function<void(const ShareTaskContext&)> onSuccess, std::function<void()> onFailure);
    /// The exception that is being handled.
    void Report(const char* failed);

    Game& _game;
    const MediaServiceData& _data;
    OwnLife _life;
};

} // namespace game
