/*
 * Gives code that shows popups typed access to the parts of a template, so that it need not search
 * for them. IconTextWidget writes its text itself; the others only hand out their handles and
 * leave the rest to the caller.
 */
#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"

namespace game
{

// Templates of what pops up on a screen, which copies and moves them.

class IconTextWidget : public Component
{
    REFLECTED(IconTextWidget)
public:
    void SetText(std::string_view text) { _textLabel->SetText(text); }

private:
    Handle<Label> _textLabel;
};

class PopupText : public Component
{
    REFLECTED(PopupText)
public:
    // Returns the widget's own handle by reference, so a caller that needs it for longer than the
    // widget lives must copy it.
    const Handle<Element>& GetCanvasGroup() const { return _canvasGroup; }
    const Handle<Label>& GetLabel() const { return _label; }
    const Handle<Element>& GetRectTransform() const { return _rectTransform; }

private:
    Handle<Element> _canvasGroup;
    Handle<Label> _label;
    Handle<Element> _rectTransform;
};

class QuickMessageText : public Component
{
    REFLECTED(QuickMessageText)
public:
    const Handle<Element>& AlphaGroup() const { return _alphaGroup; }
    const Handle<Label>& Text() const { return _text; }

private:
    Handle<Element> _alphaGroup;
    Handle<Label> _text;
};

/// Beside a QuickMessageText.
class QuickMessageIcon : public Component
{
    REFLECTED(QuickMessageIcon)
public:
    const Handle<Image>& Icon() const { return _icon; }

private:
    Handle<Image> _icon;
};

} // namespace game
