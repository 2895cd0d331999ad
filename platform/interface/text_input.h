#pragma once

#include "platform/interface/interface.h"

namespace platform
{

/// A line of text that the player writes: after a click the keys write here, until Enter, Escape or another press.
class TextInput : public Component, public PointerListener
{
    REFLECTED(TextInput)
public:
    void WhenEnabled() override { Show(); }
    void WhenDisabled() override { SetWriting(false); }
    void OnPointerClick(const Pointer&) override { SetWriting(true); }
    void EachFrame() override;

    const std::string& text() const { return _text; }
    void SetText(std::string_view text);

private:
    void SetWriting(bool writing);
    void Show();

    std::string _text;
    Handle<Label> _label;
    bool _isWriting = false;
};

} // namespace platform
