#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>

namespace platform
{

class Log;

/// Texts and whole numbers by key that outlast the run. Setting never fails and does not write: a changed store is
/// written by Flush, within one real second, when the program pauses and when it ends. The file before the last one
/// stays beside it: a damaged one costs the newest changes, not everything.
class Preferences
{
public:
    /// An empty path keeps everything in memory. A damaged file is put aside and reported.
    Preferences(std::filesystem::path file, Log& log);
    ~Preferences();

    bool Has(std::string_view key) const;
    /// The default also when the key holds the other type.
    std::string GetText(std::string_view key, std::string_view missing = "") const;
    int GetInt(std::string_view key, int missing = 0) const;
    void SetText(std::string_view key, std::string_view value);
    void SetInt(std::string_view key, int value);
    void Delete(std::string_view key);

    /// What was wrong with the file at the start; empty for a good one.
    const std::string& damage() const { return _damage; }

    /// False when the file could not be written; the store stays changed then.
    bool Flush();

    /// The loop's side.
    void Update(double unscaledTime);

private:
    using Value = std::variant<std::string, int>;

    struct Hash : std::hash<std::string_view>
    {
        using is_transparent = void;
    };

    void Set(std::string_view key, Value value);
    struct Reading;
    /// Keeps the file before.
    bool Write() const;
    bool WriteFile() const;

    std::filesystem::path _file;
    Log& _log;
    std::unordered_map<std::string, Value, Hash, std::equal_to<>> _values;
    std::string _damage;
    bool _changed = false;
    /// Unscaled time at which a change is written by itself; 0 when none waits.
    double _writeAt = 0;
};

} // namespace platform
