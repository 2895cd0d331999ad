#include "platform/data/preferences.h"

#include "platform/base/files.h"
#include "platform/base/log.h"
#include "platform/data/json_reader.h"

namespace platform
{
namespace
{

constexpr double WriteDelay = 0.8;
constexpr double RetryDelay = 10;

} // namespace

Preferences::Preferences(std::filesystem::path file, Log& log) : _file(std::move(file)), _log(log)
{
    std::error_code unreachable;
    if (!_file.empty() && std::filesystem::exists(_file, unreachable))
        Read();
}

Preferences::~Preferences() { Flush(); }

void Preferences::Read()
{
    try
    {
        const Json json = ParseJson(ReadFile(_file));
        if (!json.is_object())
            throw JsonError("no object");
        for (const auto& [key, value] : json.items())
        {
            if (value.is_string())
                _values[key] = value.get<std::string>();
            else
            {
                int number = 0;
                JsonReader().Read(TypeOf<int>(), &number, value);
                _values[key] = number;
            }
        }
    }
    catch (const std::exception& error)
    {
        // Never overwrite what somebody may still want to rescue.
        _values.clear();
        std::filesystem::path aside = _file;
        for (int number = 1; std::filesystem::exists(aside); ++number)
            aside = _file.string() + ".broken" + std::to_string(number);
        std::error_code failure;
        std::filesystem::rename(_file, aside, failure);
        _log.Error("Unreadable preferences " +
                   (failure ? "could not be put aside" : "were put aside as " + aside.filename().string()) + ": " +
                   error.what());
    }
}

bool Preferences::Write() const
{
    Json json = Json::object();
    for (const auto& [key, value] : _values)
        std::visit([&](const auto& plain) { json[key] = plain; }, value);
    return WriteFileSafely(_file, json.dump(1, ' ', false, Json::error_handler_t::replace));
}

bool Preferences::Has(std::string_view key) const { return _values.contains(key); }

std::string Preferences::GetText(std::string_view key, std::string_view missing) const
{
    const auto found = _values.find(key);
    const std::string* const text = found != _values.end() ? std::get_if<std::string>(&found->second) : nullptr;
    return text ? *text : std::string(missing);
}

int Preferences::GetInt(std::string_view key, int missing) const
{
    const auto found = _values.find(key);
    const int* const number = found != _values.end() ? std::get_if<int>(&found->second) : nullptr;
    return number ? *number : missing;
}

void Preferences::Set(std::string_view key, Value value)
{
    const auto found = _values.find(key);
    if (found == _values.end())
        _values.emplace(key, std::move(value));
    else if (found->second != value)
        found->second = std::move(value);
    else
        return;
    _changed = true;
}

void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }

void Preferences::Delete(std::string_view key)
{
    const auto found = _values.find(key);
    if (found == _values.end())
        return;
    _values.erase(found);
    _changed = true;
}

bool Preferences::Flush()
{
    if (!_changed)
        return true;
    if (!_file.empty() && !Write())
    {
        _log.Error("The preferences could not be written");
        return false;
    }
    _changed = false;
    _writeAt = 0;
    return true;
}

void Preferences::Update(double unscaledTime)
{
    if (!_changed)
        return;
    if (_writeAt == 0)
        _writeAt = unscaledTime + WriteDelay;
    else if (unscaledTime >= _writeAt && !Flush())
        _writeAt = unscaledTime + RetryDelay;
}

} // namespace platform
