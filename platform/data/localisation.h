#pragma once

#include "platform/base/events.h"
#include "platform/data/reflection.h"

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace platform
{

class Log;

/// In the order in which "next" goes through them.
ENUMERATION(Language, Dutch = 9, English = 10, French = 14, German = 15, Indonesian = 20, Italian = 21, Portuguese = 28,
            Russian = 30, Spanish = 34, Turkish = 37)

/// The game's texts by key, in the player's language.
class Localisation
{
public:
    /// Starts in the system's language, given by its two letters, if the game speaks it, else in English.
    Localisation(const std::filesystem::path& file, std::string_view systemLanguage, Log& log);

    /// A missing text falls back to English, then to the key's name, and is logged once.
    const std::string& Get(int key);

    Language language() const { return _language; }
    void SetLanguage(Language language);
    void Next() { Step(1); }
    void Previous() { Step(-1); }
    std::string languageName() const { return NameOf(_language); }
    /// Two letters, as in "en".
    static std::string_view CodeOf(Language language);
    /// English for a code that the game does not speak.
    static Language LanguageOf(std::string_view code);
    EventView<>& OnLanguageChanged() { return _onLanguageChanged; }

private:
    struct Entry
    {
        std::string name;
        /// In the order of the languages; empty with `has` off where a translation is missing.
        std::vector<std::string> texts;
        std::vector<char> has;
        bool reported = false;
    };

    void Step(int by);

    Log& _log;
    Language _language;
    std::vector<Entry> _entries;
    Event<> _onLanguageChanged;
};

} // namespace platform
