/*
 * Answers fetches from a JSON file or a preset answer and gives the values out as text that is
 * parsed on demand. `Fetch` fills `_fetched` in a posted step, and `Activate` copies that into
 * `_active`, which is what `values` shows; so a fetch alone changes nothing for readers.
 */
#include "platform/services/remoteconfig.h"

#include "platform/base/files.h"
#include "platform/base/text.h"
#include "platform/data/json_reader.h"
#include "platform/game.h"

#include <algorithm>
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
    // The whole text must be the number: "12a", " 12" and numbers out of range give nothing.
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return value;
}

/// Of events one after the other the one that is on today, else the next.
const Json* FindCurrent(const Json& events, const DateTime& now)
{
    // Events must stand in order of their finish, as the first one not yet over wins: with
    // finishes on 1 and 10 May, 5 May gives the second. One with an unreadable date is passed
    // over.
    const auto current = std::ranges::find_if(events, [&now](const Json& event) {
        const std::optional<DateTime> finish =
            ParseDate(event.at("finishDateTime").get<std::string>(), "dd-MM-yyyy HH:mm:ss");
        return finish && now <= *finish;
    });
    return current != events.end() ? &*current : nullptr;
}

} // namespace

std::optional<std::int64_t> RemoteValue::integer() const { return Parse<std::int64_t>(_text); }
std::optional<double> RemoteValue::real() const { return Parse<double>(_text); }

std::optional<bool> RemoteValue::boolean() const
{
    // Only the exact spellings in these lists count; "TRUE" is neither yes nor no.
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
        // Failure stands until the values are in, so an exception leaves it in place, and the
        // values fetched before too.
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
        // True even after a failure: the outcome is in `lastFetchStatus`.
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
    {
        // Strings go in without quotes and everything else as JSON text, so 5 becomes "5" for
        // `integer` to read. A list whose events are all over leaves its key out.
        if (value.is_string())
            values[key] = RemoteValue(value.get<std::string>());
        else if (const Json* const record = value.is_array() ? FindCurrent(value, _game.clock().localTime()) : &value)
            values[key] = RemoteValue(record->dump());
    }
    return values;
}

} // namespace platform
