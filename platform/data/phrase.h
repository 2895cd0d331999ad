#pragma once

#include "platform/base/text.h"
#include "platform/data/reflection.h"

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

namespace platform
{

class Localisation;

/// A text for the player that knows how it came about: by a key of the localisation or by letters that are the same in
/// every language, with values in its placeholders. It can so be read again in another language, which a Label does by
/// itself: hand it over whole, and ask for `text()` only where plain letters are wanted.
///
///     label->SetText(Ln::Get(game(), WordIDs::level_num, 5));
class Phrase
{
    REFLECTED(Phrase)
public:
    Phrase() = default;
    Phrase(std::string text) : _letters(std::move(text)) {}
    Phrase(std::string_view text) : _letters(text) {}
    Phrase(const char* text) : _letters(text) {}
    Phrase(Localisation& words, int key) : _words(&words), _key(key) {}
    /// `pattern` with its placeholders filled by numbers, texts and other phrases.
    template <class... Args>
    static Phrase Of(Phrase pattern, const Args&... values)
    {
        pattern._values = {Value(values)...};
        return pattern;
    }

    /// In the player's language as it is now.
    std::string text() const;
    /// Whether another language would change it.
    bool isLocalised() const;
    bool operator==(const Phrase&) const = default;
    /// Whether it reads so in the language of now.
    bool operator==(const std::convertible_to<std::string_view> auto& letters) const { return text() == letters; }
    friend Phrase operator+(const Phrase& a, const Phrase& b) { return Of("{0}{1}", a, b); }

private:
    static Phrase Value(const Phrase& phrase) { return phrase; }
    template <class T>
        requires(!std::same_as<T, Phrase>)
    static Phrase Value(const T& value)
    {
        return Argument(value).text();
    }

    /// None for letters that stand for themselves.
    Localisation* _words = nullptr;
    int _key = 0;
    std::string _letters;
    std::vector<Phrase> _values;
};

} // namespace platform
