#pragma once

#include "core/names.h"
#include "platform/picture/highlight.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace game
{

/// Outlines objects of the world that the player is to find.
class ObjectHighlighter
{
public:
    explicit ObjectHighlighter(const HighlightProfile* profile) : _profile(profile) {}

    void Activate(const Handle<Object>& target)
    {
        if (!target)
            return;
        if (!target->Has<HighlightEffect>())
            target->Add<HighlightEffect>().Load(_profile);
        const Handle<HighlightEffect> effect = target->Find<HighlightEffect>();
        effect->SetHighlighted(true);
        effect->SetEnabled(_isInSight);
        if (std::ranges::find(_effects, effect) == _effects.end())
            _effects.push_back(effect);
    }
    // Nothing for an object that was never highlighted.
    void Show(const Handle<Object>& target) const { SetHighlighted(target, true); }
    void Hide(const Handle<Object>& target) const { SetHighlighted(target, false); }
    /// Out of sight the outlines are kept for later.
    void SetInSight(bool inSight)
    {
        if (std::exchange(_isInSight, inSight) == inSight)
            return;
        std::erase_if(_effects, [](const Handle<HighlightEffect>& effect) { return !effect; });
        for (const Handle<HighlightEffect>& effect : _effects)
            effect->SetEnabled(inSight);
    }

private:
    static void SetHighlighted(const Handle<Object>& target, bool highlighted)
    {
        if (const Handle<HighlightEffect> effect = target ? target->Find<HighlightEffect>() : nullptr)
            effect->SetHighlighted(highlighted);
    }

    const HighlightProfile* _profile;
    /// All that were ever highlighted.
    std::vector<Handle<HighlightEffect>> _effects;
    bool _isInSight = true;
};

} // namespace game
