#include "platform/services/remoteconfig.h"

#include "platform/base/files.h"
#include "platform/data/json_reader.h"
#include "platform/game.h"

#include <charconv>

namespace platform
{
namespace
{

template <class Number>
std::optional<Number> Parse(const std::string& text)
{
    Number value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return value;
}

} // namespace

std::optional<std::int64_t> RemoteValue::integer() const { return Parse<std::int64_t>(_text); }
std::optional<double> RemoteValue::real() const { return Parse<double>(_text); }

std::optional<bool> RemoteValue::boolean() const
{
    for (const char* const yes : {"true", "True", "1", "yes", "on"})
    {
        if (_text == yes)
            return true;
    }
    for (const char* const no : {"false", "False", "0", "no", "off", ""})
    {
        if (_text == no)
            return false;
    }
    return std::nullopt;
}

std::string NameOf(FetchStatus status)
{
    switch (status)
    {
    case FetchStatus::Success: return "Success";
    case FetchStatus::Failure: return "Failure";
    case FetchStatus::Pending: return "Pending";
    }
    return "";
}

void RemoteConfig::CheckDependencies(std::function<void(bool)> completion)
{
    _game.dispatcher().Post([this, completion = std::move(completion)] { completion(available); });
}

void RemoteConfig::Fetch(std::int64_t, std::function<void(bool)> completion)
{
    auto arrive = [this, completion = std::move(completion)] {
        _status = FetchStatus::Failure;
        if (!fails)
        {
            try
            {
                _fetched = answer ? *answer : Read();
                _status = FetchStatus::Success;
            }
            catch (const std::exception& error)
            {
                _game.log().Error(std::string("Remote configuration: ") + error.what());
            }
        }
        completion(true);
    };
    if (delay > 0)
        _game.dispatcher().PostDelayed(std::move(arrive), delay);
    else
        _game.dispatcher().Post(std::move(arrive));
}

void RemoteConfig::Activate(std::function<void()> completion)
{
    _active = _fetched;
    _game.dispatcher().Post(std::move(completion));
}

RemoteValues RemoteConfig::Read() const
{
    RemoteValues values;
    if (_file.empty() || !std::filesystem::exists(_file))
        return values;
    for (const auto& [key, value] : ParseJson(ReadFile(_file)).items())
        values[key] = RemoteValue(value.is_string() ? value.get<std::string>() : value.dump());
    return values;
}

} // namespace platform
