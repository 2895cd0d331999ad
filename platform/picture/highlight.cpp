/*
 * Enters each enabled effect in the rendering's list of highlights and takes it out when disabled,
 * while the effect itself holds the renderers to outline.
 */
#include "platform/picture/highlight.h"

#include "platform/game.h"
#include "platform/picture/render.h"

namespace platform
{

REFLECT(HighlightProfile, Asset) { FIELDS(HighlightProfile, color, width) }

REFLECT(HighlightEffect, Component)
{
    type.Field("profile", &HighlightEffect::_profile).Optional();
    type.Field("highlighted", &HighlightEffect::_highlighted);
}

void HighlightEffect::WhenEnabled()
{
    game().rendering()._highlights.push_back(this);
    // Gathers the renderers again, since the flag is a reflected field but their list is not.
    SetHighlighted(_highlighted);
}

void HighlightEffect::WhenDisabled() { std::erase(game().rendering()._highlights, this); }

void HighlightEffect::SetHighlighted(bool highlighted)
{
    _highlighted = highlighted;
    _renderers.clear();
    if (highlighted)
        object().Gather(_renderers, Inactive::Included);
}

} // namespace platform
