#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"

namespace game
{

ENUMERATION(SafeAreaMode, Default, OnlyHorizontal, OnlyVertical)

/// Keeps the element on its object, which spans the whole canvas, clear of what hides the display's sides and of the
/// advert banner at its top.
class SafeAreaFitter : public Component
{
    REFLECTED(SafeAreaFitter)
public:
    void WhenEnabled() override { Apply(); }
    void EachFrame() override { Apply(); }

private:
    void Apply();

    bool _useBanner = false;
    SafeAreaMode _mode = SafeAreaMode::Default;
    // As last applied.
    std::optional<Vector2> _low;
    Vector2 _high;
};

} // namespace game
