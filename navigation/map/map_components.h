#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/interface/minimap.h"
#include "platform/interface/widgets.h"
#include "platform/physics/physics.h"

namespace game
{

class MapEntityPulsarSettings : public Asset
{
    REFLECTED(MapEntityPulsarSettings)
public:
    Color startColor;
    Color endColor;
    // Of one leg, and before the first, in seconds.
    float duration = 1;
    float delay = 0.1f;
};

/// Lets an icon on the map change between two colours.
class MapEntityPulsar : public Component
{
    REFLECTED(MapEntityPulsar)
public:
    void StartPulse();
    void StopPulse() { _animation.Stop(); }
    void WhenDestroyed() override { StopPulse(); }

    MapEntityPulsarSettings* settings = nullptr;
    Handle<MapEntity> entity;

private:
    Tween _animation;
};

class MapEntityVisibility : public Component
{
    REFLECTED(MapEntityVisibility)
public:
    void Show() { entity->Show(); }
    void Hide() { entity->Hide(); }

    Handle<MapEntity> entity;
};

/// On the mark of a place that the player chose: leads him there, and ends when he has come.
class PlayerMapPointerExtension : public Component, public VolumeListener
{
    REFLECTED(PlayerMapPointerExtension)
public:
    void WhenCreated() override;
    void WhenDestroyed() override;
    void OnVolumeEnter(const Visitor& visitor) override;
};

/// A slider below its object that sets and shows the map's zoom.
class ZoomSliderExtension : public Component
{
    REFLECTED(ZoomSliderExtension)
public:
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override { _listener = {}; }
    /// The wheel zooms, too.
    void EachFrame() override;

    Handle<MiniMapView> miniMap;

private:
    Handle<Slider> _slider;
    Subscription _listener;
};

} // namespace game
