/*
 * Tests the lookup of texts by number and language, first on a small table of its own and then on
 * the table the game ships with. The second test ties that table to the WordIDs enumeration, so a
 * text added to one of them needs its partner in the other.
 */
#include "core/word_ids.h"
#include "core/words.h"
#include "platform/base/files.h"
#include "platform/base/log.h"
#include "platform/data/json_reader.h"
#include "platform/data/localisation.h"

#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <set>

using namespace platform;

namespace
{

TEST(Localisation, FallsBackToEnglishThenToTheName)
{
    const TemporaryFolder folder;
    const auto file = folder.path() / "words.json";
    // Number 1 is missing on purpose, "no" has no German text and "maybe" has no text at all.
    WriteFileSafely(file,
                    R"({"yes": {"number": 0, "English": "Yes", "German": "Ja"}, "no": {"number": 2, "English": "No"},
                              "maybe": {"number": 3}})");
    Log log;
    Localisation words(file, "xx", log);
    EXPECT_EQ(words.language(), Language::English);
    int changes = 0;
    const Subscription heard = words.OnLanguageChanged().Subscribe([&] { ++changes; });
    words.SetLanguage(Language::German);
    EXPECT_EQ(words.Get(0), "Ja");
    EXPECT_EQ(words.Get(2), "No");
    EXPECT_EQ(words.Get(2), "No");
    EXPECT_EQ(words.Get(3), "maybe");
    EXPECT_EQ(words.Get(1), "");
    // Four of the lookups above found no German text, yet only two warnings stand in the log, so
    // asking again must not fill it.
    EXPECT_EQ(log.Count(LogKind::Warning), 2);
    words.Next();
    EXPECT_EQ(words.languageName(), "Indonesian");
    words.SetLanguage(Language::Dutch);
    words.Previous();
    EXPECT_EQ(words.CodeOf(words.language()), "tr");
    // German, the step forward, Dutch and the step back. The language chosen on construction came
    // before the subscription.
    EXPECT_EQ(changes, 4);
    EXPECT_EQ(Localisation(file, "ru", log).language(), Language::Russian);
}

TEST(Localisation, TheTableHoldsEveryKeyOnceInAllLanguagesWithTheSamePlaceholders)
{
    const auto placeholders = [](const std::string& text) {
        std::set<std::string> found;
        // Takes the brace and the two characters after it, as in "{0}". Being a set, it ignores
        // order and repetition, since translations may move a placeholder.
        for (std::size_t i = text.find('{'); i != std::string::npos; i = text.find('{', i + 1))
            found.insert(text.substr(i, 3));
        return found;
    };
    const Type& keys = TypeOf<game::WordIDs>();
    std::set<int> numbers;
    for (const auto& [name, entry] : ParseJson(ReadFile(ASSETS_FOLDER "/texts/words.json")).items())
    {
        const int number = entry["number"].get<int>();
        EXPECT_TRUE(numbers.insert(number).second) << name;
        int constant = -1;
        EXPECT_TRUE(ValueOf(keys, name, constant)) << name;
        EXPECT_EQ(constant, number) << name;
        const std::set<std::string> expected = placeholders(entry["English"].get<std::string>());
        for (const Constant& language : TypeOf<Language>().constants)
        {
            ASSERT_TRUE(entry.contains(language.name)) << name << " in " << language.name;
            EXPECT_EQ(placeholders(entry[language.name].get<std::string>()), expected)
                << name << " in " << language.name;
        }
    }
    // Each entry has matched a constant and no number came twice, so equal counts mean that no
    // constant is without a text.
    EXPECT_EQ(numbers.size(), keys.constants.size());
    // Others rely on the numbers up to this one; the city's own texts follow.
    const auto last = numbers.find(int(game::WordIDs::mini_game_menu_title));
    ASSERT_NE(last, numbers.end());
    // The set is sorted, so the distance plus one counts the numbers up to and including this one.
    // Texts added or removed before it would shift that count.
    EXPECT_EQ(std::distance(numbers.begin(), last) + 1, 1441);
    // These numbers have to stay unused.
    for (const int gap : {775, 1223, 1230, 1276})
        EXPECT_FALSE(numbers.contains(gap));
    EXPECT_EQ(NameOf(game::WordIDs::vehicle_4x4), "vehicle_4x4");
    EXPECT_EQ(int(game::WordIDs::level_num), 917);
    EXPECT_EQ(int(game::NoText), 972);
}

} // namespace
