/*
 * Loads the texts of all languages from one JSON file and hands them out by number in the current
 * language. The constructor fills a table indexed by key, in which each entry holds its texts in
 * the order of the Language constants; IndexOf turns a language into that position for Get, Step
 * and CodeOf. Changes of language go through SetLanguage, which tells the listeners.
 */
#include "platform/data/localisation.h"

#include "platform/base/files.h"
#include "platform/base/log.h"
#include "platform/data/json_reader.h"

#include <algorithm>

namespace platform
{
namespace
{

// Runs parallel to the constants of Language: a language added or moved there has to be added or
// moved here too.
constexpr std::string_view Codes[] = {"nl", "en", "fr", "de", "id", "it", "pt", "ru", "es", "tr"};

// The position among the constants, not the number: English is 10 but gives 1.
std::size_t IndexOf(Language language)
{
    const auto& constants = TypeOf<Language>().constants;
    return std::size_t(std::ranges::find(constants, int(language), &Constant::value) - constants.begin());
}

} // namespace

Localisation::Localisation(const std::filesystem::path& file, std::string_view systemLanguage, Log& log)
    : _log(log), _language(LanguageOf(systemLanguage))
{
    if (file.empty() || !std::filesystem::exists(file))
        return;
    try
    {
        const auto& languages = TypeOf<Language>().constants;
        Json content = ParseJson(ReadFile(file));
        for (auto& [name, json] : content.get_ref<Json::object_t&>())
        {
            const auto number = std::size_t(json.at("number").get<int>());
            // Numbers may come in any order and leave gaps. A gap stays an entry without texts,
            // which Get answers with an empty text.
            if (_entries.size() <= number)
                _entries.resize(number + 1);
            Entry& entry = _entries[number];
            entry.name = name;
            entry.texts.resize(languages.size());
            entry.has.resize(languages.size());
            for (std::size_t i = 0; i < languages.size(); ++i)
            {
                const auto text = json.find(languages[i].name);
                if (text == json.end())
                    continue;
                entry.texts[i] = std::move(text->get_ref<std::string&>());
                entry.has[i] = true;
            }
        }
    }
    catch (const std::exception& error)
    {
        // An error ends the loading, but the entries filled before it stay in use.
        log.Data(file.filename().string() + ": " + error.what());
    }
}

const std::string& Localisation::Get(int key)
{
    static const std::string Nothing;
    if (key < 0 || key >= int(_entries.size()))
        return Nothing;
    Entry& entry = _entries[std::size_t(key)];
    if (entry.texts.empty())
        return Nothing;
    const std::size_t wanted = IndexOf(_language);
    if (entry.has[wanted])
        return entry.texts[wanted];
    if (!entry.reported)
    {
        // Set once for the entry, not for each language, so a key that is missing in several is
        // logged for the first one only.
        entry.reported = true;
        _log.Warning("The text " + entry.name + " is missing in " + languageName());
    }
    const std::size_t english = IndexOf(Language::English);
    return entry.has[english] ? entry.texts[english] : entry.name;
}

void Localisation::SetLanguage(Language language)
{
    if (_language == language)
        return;
    // Set before the event is raised, so that listeners asking for texts already get the new
    // language.
    _language = language;
    _onLanguageChanged.Raise();
}

void Localisation::Step(int by)
{
    const auto& constants = TypeOf<Language>().constants;
    const std::size_t count = constants.size();
    // Adding the count first lets a step of -1 wrap round: from 0 the sum is 9, so Previous goes
    // from Dutch to Turkish.
    SetLanguage(Language(constants[(IndexOf(_language) + count + std::size_t(by)) % count].value));
}

std::string_view Localisation::CodeOf(Language language) { return Codes[IndexOf(language)]; }

Language Localisation::LanguageOf(std::string_view code)
{
    // Only the exact two letters match; "fr-FR" gives English.
    const auto found = std::ranges::find(Codes, code);
    if (found == std::end(Codes))
        return Language::English;
    return Language(TypeOf<Language>().constants[std::size_t(found - std::begin(Codes))].value);
}

} // namespace platform
