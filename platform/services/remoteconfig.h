#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <unordered_map>

namespace platform
{

class Game;

/// One value of the remote configuration: text that may be read as another type.
class RemoteValue
{
public:
    RemoteValue() = default;
    explicit RemoteValue(std::string text) : _text(std::move(text)) {}

    const std::string& text() const { return _text; }
    /// Nothing when the text is none of that type.
    std::optional<std::int64_t> integer() const;
    std::optional<double> real() const;
    std::optional<bool> boolean() const;

private:
    std::string _text;
};

enum class FetchStatus
{
    Success,
    Failure,
    Pending,
};
std::string NameOf(FetchStatus status);

using RemoteValues = std::unordered_map<std::string, RemoteValue>;

/// Stands in for the remote configuration service: its answers come from a local JSON file of keys and values, or from
/// a test. Of a list of events that each have a `finishDateTime` it hands out the one that is on, else the next. No
/// callback runs inside the call that caused it.
class RemoteConfig
{
public:
    RemoteConfig(Game& game, std::filesystem::path file) : _game(game), _file(std::move(file)) {}

    /// Whether everything that the service needs is there.
    void CheckDependencies(std::function<void(bool available)> completion);
    void Fetch(std::int64_t cacheSeconds, std::function<void(bool completed)> completion);
    FetchStatus lastFetchStatus() const { return _status; }
    /// Puts the fetched values in force.
    void Activate(std::function<void()> completion);
    const RemoteValues& values() const { return _active; }

    // For tests.
    bool available = true;
    bool fails = false;
    /// Game seconds until a fetch is answered.
    float delay = 0;
    /// Takes the place of the file.
    std::optional<RemoteValues> answer;

private:
    RemoteValues Read() const;

    Game& _game;
    std::filesystem::path _file;
    FetchStatus _status = FetchStatus::Pending;
    RemoteValues _fetched;
    RemoteValues _active;
};

} // namespace platform
