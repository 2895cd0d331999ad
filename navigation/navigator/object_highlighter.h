#pragma once

#include "core/names.h"
#include "platform/picture/highlight.h"

namespace game
{

/// Outlines objects of the world that the player is to find.
class ObjectHighlighter
{
public:
    explicit ObjectHighlighter(const HighlightProfile* profile) : _profile(profile) {}

    void Activate(const Handle<Object>& target) const
    {
        if (!target)
            return;
        if (!target->Has<HighlightEffect>())
            target->Add<HighlightEffect>().Load(_profile);
        target->Find<HighlightEffect>()->SetHighlighted(true);
    }
    // Nothing for an object that was never highlighted.
    void Show(const Handle<Object>& target) const { SetHighlighted(target, true); }
    void Hide(const Handle<Object>& target) const { SetHighlighted(target, false); }

private:
    static void SetHighlighted(const Handle<Object>& target, bool highlighted)
    {
        if (const Handle<HighlightEffect> effect = target ? target->Find<HighlightEffect>() : nullptr)
            effect->SetHighlighted(highlighted);
    }

    const HighlightProfile* _profile;
};

} // namespace game
