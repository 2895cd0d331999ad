/*
 * Keeps a record in the preferences as one text: JSON, escaped to ASCII, then Base64. Load undoes
 * the Base64 and JSON steps into a renewed record, and both directions raise events around the
 * work.
 */
#include "core/storage.h"

#include "core/crash_logger.h"
#include "platform/game.h"
#include "platform/json.h"

namespace game
{
namespace
{

/// Stored texts are ASCII: other characters stand as \uXXXX, in pairs beyond the basic plane.
std::string ToAscii(const std::string& json)
{
    std::string ascii;
    const auto append = [&](unsigned unit) {
        constexpr const char* Digits = "0123456789abcdef";
        ascii += "\\u";
        for (int shift = 12; shift >= 0; shift -= 4)
            ascii += Digits[unit >> shift & 15];
    };
    for (std::size_t i = 0; i < json.size(); ++i)
    {
        const auto byte = static_cast<unsigned char>(json[i]);
        if (byte < 0x80)
        {
            ascii += json[i];
            continue;
        }
        const int more = byte >= 0xf0 ? 3 : byte >= 0xe0 ? 2 : 1;
        unsigned character = byte & (0x3fu >> more);
        for (int j = 0; j < more && i + 1 < json.size(); ++j)
            character = character << 6 | (static_cast<unsigned char>(json[++i]) & 0x3fu);
        if (character >= 0x10000)
        {
            // Example: 0x1f600 less 0x10000 is 0xf600, which splits into d83d and de00.
            append(0xd800 + ((character - 0x10000) >> 10));
            append(0xdc00 + ((character - 0x10000) & 0x3ff));
        }
        else
        {
            append(character);
        }
    }
    return ascii;
}

} // namespace

void StorageBase::Save()
{
    // Raised before the record is turned into JSON, so changes made by listeners are still saved.
    OnBeforeSaveEvent.Raise();
    _game.preferences().SetText(_key, ToBase64(ToAscii(ToJson(type(), record()))));
    OnSavedEvent.Raise();
}

void StorageBase::Load()
{
    void* const loaded = Renew();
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
            // The unreadable text is set aside because the next Save overwrites the key. The
            // second Renew discards fields that were filled before the error.
            preferences.SetText(_key + ".broken", stored);
            Renew();
        }
    }
    OnLoadedEvent.Raise();
}

// Removes the stored text; the record in memory stays as it is.
void StorageBase::Clear()
{
    if (_game.preferences().Has(_key))
        _game.preferences().Delete(_key);
    else
        _game.log().Info(_key + " does not exist");
}

} // namespace game
