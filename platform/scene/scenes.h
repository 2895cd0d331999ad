#pragma once

#include "platform/data/assets.h"

#include <future>
#include <memory>
#include <string>
#include <vector>

namespace platform
{

class ObjectReader;

namespace detail
{
struct SceneLoading;
}

/// The change to a scene that was loaded: happens at the end of a frame.
class SceneActivation
{
public:
    SceneActivation() = default;
    bool done() const;
    /// 0 to 1.
    float progress() const { return done() ? 1.0f : 0.0f; }

private:
    friend class SceneLoad;
    explicit SceneActivation(std::shared_ptr<detail::SceneLoading> loading) : _loading(std::move(loading)) {}
    std::shared_ptr<detail::SceneLoading> _loading;
};

/// A scene on its way. It waits, complete and asleep, until it is activated.
class SceneLoad
{
public:
    SceneLoad() = default;
    /// Begun and not released.
    bool valid() const;
    /// Ready to activate.
    bool done() const;
    bool failed() const;
    std::exception_ptr error() const;
    /// 0 to 1.
    float share() const;
    /// Replaces the current scene at the end of the frame.
    SceneActivation Activate();
    /// Frees what was loaded and never shown. The scene that is shown ends with the next change.
    void Release();

private:
    friend class Scenes;
    explicit SceneLoad(std::shared_ptr<detail::SceneLoading> loading) : _loading(std::move(loading)) {}
    std::shared_ptr<detail::SceneLoading> _loading;
};

/// Loads scenes by address, each replacing the one before.
class Scenes
{
public:
    explicit Scenes(Game& game) : _game(game) {}
    ~Scenes();

    /// Higher priorities load first.
    SceneLoad Load(std::string_view address, int priority = 0);
    /// The whole change inside the call, for the start of a program and for tests.
    void LoadNow(std::string_view address);
    /// Starts the current scene anew at the end of the frame.
    void Reload();
    const std::string& active() const { return _active; }

    // The loop's side.
    void Update();
    void Change();

private:
    using Loading = std::shared_ptr<detail::SceneLoading>;
    void Advance(detail::SceneLoading& loading);
    void Show(detail::SceneLoading& loading);

    Game& _game;
    std::vector<Loading> _loading;
    std::string _active;
    bool _reloads = false;
};

} // namespace platform
