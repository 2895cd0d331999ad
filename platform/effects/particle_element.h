#pragma once

#include "platform/data/bound_event.h"
#include "platform/effects/particles.h"
#include "platform/interface/ui.h"

namespace platform
{

/// Particles on a canvas, from the middle of the element and in its units.
class ParticleElement : public Element
{
    REFLECTED(ParticleElement)
public:
    ParticleStyle* style = nullptr;
    /// Without one, discs.
    Sprite* sprite = nullptr;
    /// Pulls a burst in, which reaches it after the longest life in the style.
    Handle<Element> target;
    /// All of a burst are there.
    BoundEvent<> onArrived;

    void Play();
    void Stop() { _cloud.Stop(); }
    void Clear() { _cloud.Clear(); }
    bool playing() const { return _cloud.playing(); }
    /// From there from now on, wherever it lies.
    void MoveTo(const Element& place) { SetScreenPosition(place.placement().center()); }

    void WhenDisabled() override;
    void AfterFrame() override;
    void Draw(UiPen& pen, const Placement& at) const override;

private:
    ParticleCloud _cloud;
    double _start = 0;
};

} // namespace platform
