#pragma once

#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <vector>

namespace platform
{

class MeshRenderer;

class HighlightProfile : public Asset
{
    REFLECTED(HighlightProfile)
public:
    Color color{1, 0.85f, 0.2f, 1};
    /// Pixels, on a screen 1080 high.
    float width = 4;
};

/// Outlines everything that is drawn on its object and below it.
class HighlightEffect : public Component
{
    REFLECTED(HighlightEffect)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    void Load(const HighlightProfile* profile) { _profile = profile; }
    const HighlightProfile* profile() const { return _profile; }
    bool highlighted() const { return _highlighted; }
    void SetHighlighted(bool highlighted);
    /// Those that were there when it was switched on.
    const std::vector<Handle<MeshRenderer>>& renderers() const { return _renderers; }

private:
    const HighlightProfile* _profile = nullptr;
    bool _highlighted = false;
    std::vector<Handle<MeshRenderer>> _renderers;
};

} // namespace platform
