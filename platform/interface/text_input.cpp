#include "platform/interface/text_input.h"

#include "platform/game.h"

namespace platform
{
namespace
{

/// A letter may be several bytes.
void TakeBack(std::string& text)
{
    constexpr auto IsWithinLetter = [](char byte) { return (byte & 0xC0) == 0x80; };
    while (!text.empty() && IsWithinLetter(text.back()))
        text.pop_back();
    if (!text.empty())
        text.pop_back();
}

} // namespace

void TextInput::EachFrame()
{
    if (!_isWriting)
        return;
    if (game().interface().selected() != &object())
        return SetWriting(false);
    // In every frame, since another one may just have ended.
    game().input().SetTyping(true);
    for (const char byte : game().input().typed())
    {
        if (byte == '\n')
            return SetWriting(false);
        if (byte == '\b')
            TakeBack(_text);
        else
            _text += byte;
    }
    Show();
}

void TextInput::SetText(std::string_view text)
{
    _text = text;
    Show();
}

void TextInput::SetWriting(bool writing)
{
    if (writing == _isWriting)
        return;
    _isWriting = writing;
    game().input().SetTyping(writing);
    Show();
}

void TextInput::Show() { _label->SetText(_isWriting ? _text + "|" : _text); }

REFLECT(TextInput, Component)
{
    type.Field("text", &TextInput::_text);
    type.Field("label", &TextInput::_label);
}

} // namespace platform
