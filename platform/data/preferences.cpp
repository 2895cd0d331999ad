/*
 * Keeps settings in memory and in a JSON file guarded by a checksum, with the file before it as a
 * reserve. The constructor reads the file through Reading, which turns to Rescue when it is
 * damaged or missing. Setters only mark the store as changed; Update waits a little and then calls
 * Flush, which writes through Write, and the destructor flushes what is left. Write copies the
 * present file aside before WriteFile replaces it.
 */
#include "platform/data/preferences.h"

#include "platform/base/files.h"
#include "platform/base/log.h"
#include "platform/data/json_reader.h"

#include <sstream>
#include <stdexcept>
#include <unistd.h>

namespace platform
{
namespace
{

constexpr double WriteDelay = 0.8;
constexpr double RetryDelay = 10;
/// Under this key the file tells what all others together come to.
constexpr const char* CheckKey = "checksum";

std::filesystem::path FileBefore(const std::filesystem::path& file) { return file.string() + ".before"; }

std::string ToText(const Json& records, int indent)
{
    // Bytes that are no UTF-8 are replaced, where the library would otherwise throw and the store
    // could not be written.
    return records.dump(indent, ' ', false, Json::error_handler_t::replace);
}

/// Any single wrong bit changes it.
std::string Checksum(const Json& records)
{
    // Goes over the text without indentation, so the layout of the file does not matter, but the
    // order of the records does. Json keeps that order when read, so the same text comes out
    // again.
    std::uint64_t sum = 0xcbf29ce484222325;
    for (const char letter : ToText(records, -1))
        sum = (sum ^ static_cast<unsigned char>(letter)) * 0x100000001b3;
    return std::to_string(sum);
}

/// The records of a file that is as it was written. One without a sum comes from another hand.
Json ReadIntact(const std::filesystem::path& file)
{
    Json records = ParseJson(ReadFile(file));
    if (!records.is_object())
        throw JsonError("no object");
    const auto sum = records.find(CheckKey);
    if (sum == records.end())
        return records;
    // Copied before erase destroys it. The sum was made without itself, so it has to be gone
    // before the records are summed again.
    const Json written = *sum;
    records.erase(sum);
    if (written != Checksum(records))
        throw JsonError("the checksum is wrong");
    return records;
}

/// Those that can still be read: each stands on a line of its own.
Json ReadLines(const std::filesystem::path& file)
{
    Json records = Json::object();
    std::istringstream lines(ReadFile(file));
    for (std::string line; std::getline(lines, line);)
    {
        // Relies on the indentation that WriteFile asks for. The line "music": 1, loses its comma,
        // gets braces and parses as a record of one; the lines with only a brace do not parse and
        // are passed over.
        if (line.ends_with(','))
            line.pop_back();
        const Json record = Json::parse("{" + line + "}", nullptr, false);
        if (record.is_object())
            records.update(record);
    }
    // Else Take would store the sum as a preference.
    records.erase(CheckKey);
    return records;
}

/// Nobody may begin anew over files that he has no right to.
void CheckRights(const std::filesystem::path& file)
{
    if (access(file.c_str(), R_OK) != 0)
        throw std::runtime_error("cannot read " + file.string() +
                                 ": you have no right to. If the game was started by somebody else, such as with sudo, "
                                 "this makes its files yours:\nsudo chown -R \"$USER\" \"" +
                                 file.parent_path().string() + "\"");
}

} // namespace

/// Fills the store from its file.
struct Preferences::Reading
{
    Preferences& store;

    void Read();
    /// From the file before, and what is left of a damaged one.
    void Rescue();
    void Take(const Json& records);
    void Complain(const std::string& damage);
};

Preferences::Preferences(std::filesystem::path file, Log& log) : _file(std::move(file)), _log(log)
{
    // With an error code exists() does not throw, and a path that cannot be looked at counts as
    // missing.
    std::error_code unreachable;
    if (_file.empty())
        return;
    Reading reading{*this};
    if (std::filesystem::exists(_file, unreachable))
    {
        // Stands outside the try in Read, so that missing rights leave the constructor as an
        // exception instead of being handled as damage.
        CheckRights(_file);
        reading.Read();
    }
    else if (std::filesystem::exists(FileBefore(_file), unreachable))
    {
        reading.Complain("the file is missing");
        reading.Rescue();
    }
}

Preferences::~Preferences() { Flush(); }

void Preferences::Reading::Complain(const std::string& damage)
{
    store._damage += (store._damage.empty() ? "" : "; ") + damage;
    store._log.Error("Preferences: " + damage);
}

void Preferences::Reading::Take(const Json& records)
{
    for (const auto& [key, value] : records.items())
    {
        if (value.is_string())
        {
            store._values[key] = value.get<std::string>();
            continue;
        }
        // Each value is tried by itself: one that is no int is reported and left out, and the rest
        // is still taken.
        try
        {
            int number = 0;
            JsonReader().Read(TypeOf<int>(), &number, value);
            store._values[key] = number;
        }
        catch (const std::exception& error)
        {
            Complain("\"" + key + "\" was left out: " + error.what());
        }
    }
}

void Preferences::Reading::Read()
{
    try
    {
        // ReadIntact throws before Take begins, so no values of a damaged file are in the store
        // when Rescue starts.
        Take(ReadIntact(store._file));
    }
    catch (const std::exception& error)
    {
        Complain(std::string("the file is damaged: ") + error.what());
        Rescue();
    }
}

void Preferences::Reading::Rescue()
{
    const std::filesystem::path& damaged = store._file;
    const std::filesystem::path before = FileBefore(damaged);
    try
    {
        Take(ReadIntact(before));
        Complain("all is as it was before the last change");
    }
    catch (const std::exception&)
    {
        // The order matters: Take overwrites, so where both files still hold a key, the newer
        // value from the damaged one wins.
        for (const std::filesystem::path& file : {before, damaged})
        {
            std::error_code unreachable;
            if (std::filesystem::exists(file, unreachable))
                Take(ReadLines(file));
        }
        Complain(std::to_string(store._values.size()) + " values could be read");
    }
    std::error_code failure;
    if (!std::filesystem::exists(damaged, failure))
    {
        // Or the next write would put nothing in its place.
        store.WriteFile();
        return;
    }
    // Never overwrite what somebody may still want to rescue.
    std::filesystem::path aside = damaged;
    // Begins with the damaged file itself, which exists, and stops at the first free name: with
    // .broken1 there, it becomes .broken2.
    for (int number = 1; std::filesystem::exists(aside); ++number)
        aside = damaged.string() + ".broken" + std::to_string(number);
    // The store is then written with WriteFile, not Write, which would first copy the damaged file
    // over the good one before it. If copying fails, the file is moved instead.
    std::filesystem::copy_file(damaged, aside, failure);
    if (failure)
        std::filesystem::rename(damaged, aside, failure);
    else
        store.WriteFile();
    store._log.Info("The damaged preferences are kept as " + aside.filename().string());
}

bool Preferences::WriteFile() const
{
    Json json = Json::object();
    for (const auto& [key, value] : _values)
        std::visit([&](const auto& plain) { json[key] = plain; }, value);
    // Summed before the sum itself is added, as ReadIntact removes it before comparing.
    json[CheckKey] = Checksum(json);
    return WriteFileSafely(_file, ToText(json, 1));
}

bool Preferences::Write() const
{
    std::error_code failure;
    // A failure is passed over: at the first write there is no file to copy yet.
    std::filesystem::copy_file(_file, FileBefore(_file), std::filesystem::copy_options::overwrite_existing, failure);
    return WriteFile();
}

bool Preferences::Has(std::string_view key) const { return _values.contains(key); }

std::string Preferences::GetText(std::string_view key, std::string_view missing) const
{
    const auto found = _values.find(key);
    // get_if gives null when the key holds a number, so that reads like a missing key.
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
    // Setting an equal value leaves the store unchanged and so causes no write. A value of the
    // other type counts as different.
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
    // On failure _changed stays set, which makes Update try again. Without a path there is nothing
    // to write and the change counts as done.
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
    // The wait runs from the first Update that sees a change, and later changes do not prolong it.
    // Seen at 5.0, it is written from 5.8 on; if that fails at 5.8, the next try comes at 15.8.
    if (_writeAt == 0)
        _writeAt = unscaledTime + WriteDelay;
    else if (unscaledTime >= _writeAt && !Flush())
        _writeAt = unscaledTime + RetryDelay;
}

} // namespace platform
