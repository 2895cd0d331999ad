/*
 * Moves a record between memory and its key in the preferences. Saving lets listeners fill the
 * record, then turns it into JSON, escapes it to ASCII and encodes it as Base64; loading undoes
 * this on a fresh record. Damaged text is moved to another key, so a load still ends with a usable
 * record and the loaded event.
 */
#include "core/saving/storage.h"

#include "core/start/crash_logger.h"
#include "platform/data/json.h"
#include "platform/game.h"

namespace game
{
namespace
{

/// The character at `place`, which moves behind it. A byte that belongs to none stands as "?": it would make
/// the whole record unreadable.
char32_t TakeCharacter(const std::string& text, std::size_t& place)
{
    // Only this byte is consumed unless the whole sequence proves valid, so after a "?" reading
    // resumes at the very next byte.
    const auto first = static_cast<unsigned char>(text[place++]);
    if (first < 0x80)
        return first;
    const std::size_t following = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
    // Keeps the payload bits of the first byte: c3 a9 gives 3, then 3 << 6 | 29 in hex, which is
    // e9.
    char32_t character = first & (0x3fu >> following);
    for (std::size_t i = 0; i < following; ++i)
    {
        // A sequence cut off by the end of the text reads as 0 and fails the test below.
        const unsigned char next = place + i < text.size() ? static_cast<unsigned char>(text[place + i]) : 0;
        if ((next & 0xc0) != 0x80)
            return '?';
        character = character << 6 | (next & 0x3fu);
    }
    // The lowest value each length may carry, by number of following bytes. c0 80 would give 0,
    // below 80 in hex, and is refused as overlong.
    constexpr char32_t Lowest[] = {0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = character >= 0xd800 && character < 0xe000;
    if (first < 0xc0 || first >= 0xf8 || character < Lowest[following] || character > 0x10ffff || isSurrogate)
        return '?';
    place += following;
    return character;
}

/// Stored texts are ASCII: other characters stand as \uXXXX, in pairs beyond the basic plane.
std::string ToAscii(const std::string& json)
{
    std::string ascii;
    ascii.reserve(json.size());
    const auto append = [&](char32_t unit) {
        constexpr const char* Digits = "0123456789abcdef";
        ascii += "\\u";
        for (int shift = 12; shift >= 0; shift -= 4)
            ascii += Digits[unit >> shift & 15];
    };
    for (std::size_t place = 0; place < json.size();)
    {
        const char32_t character = TakeCharacter(json, place);
        if (character < 0x80)
        {
            ascii += char(character);
        }
        else if (character < 0x10000)
        {
            append(character);
        }
        else
        {
            // For 1f600 the rest is f600: its upper ten bits give d83d, its lower ten de00.
            append(0xd800 + ((character - 0x10000) >> 10));
            append(0xdc00 + ((character - 0x10000) & 0x3ff));
        }
    }
    return ascii;
}

} // namespace

void StorageBase::Save()
{
    // Must come first: listeners write the live state into the record here.
    OnBeforeSaveEvent.Raise();
    // Checked before the flag is set and the text replaced, or there would be nothing left to
    // notice.
    if (!_isKnown && _game.preferences().Has(_key))
        _game.log().Error(_key + " is replaced without ever having been loaded");
    _isKnown = true;
    _game.preferences().SetText(_key, ToBase64(ToAscii(ToJson(type(), record()))));
    OnSavedEvent.Raise();
}

void StorageBase::Load()
{
    // Renewed before anything is read, so an absent key leaves default values and not the previous
    // record.
    void* const loaded = Renew();
    _isKnown = true;
    Preferences& preferences = _game.preferences();
    if (!preferences.Has(_key))
    {
        _game.log().Info(_key + " does not exist-> set default value");
    }
    else
    {
        const std::string stored = preferences.GetText(_key);
        try
        {
            FromJson(FromBase64(stored), type(), loaded);
        }
        catch (const std::exception&)
        {
            CrashLogger::LogException(_game, std::current_exception());
            // Once put aside it is reported no more.
            preferences.SetText(_key + ".broken", stored);
            preferences.Delete(_key);
            // Reading may have filled part of the record before it failed, so that one is dropped
            // too.
            Renew();
        }
    }
    OnLoadedEvent.Raise();
}

void StorageBase::Clear()
{
    if (_game.preferences().Has(_key))
        _game.preferences().Delete(_key);
    else
        _game.log().Info(_key + " does not exist");
}

} // namespace game
