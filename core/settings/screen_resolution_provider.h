#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/data/assets.h"

#include <span>

namespace platform
{
class Camera;
class Screen;
} // namespace platform

namespace game
{

class ScreenResolutionData : public Asset
{
    REFLECTED(ScreenResolutionData)
public:
    float multiplier = 0.9f;
};

/// Draws fewer pixels than the screen has, and keeps the cameras to the one aspect ratio.
class ScreenResolutionProvider
{
public:
    /// Pixels of the shorter side from which nothing is taken away.
    static constexpr int MinValidResolution = 340;

    ScreenResolutionProvider(Screen& screen, const ScreenResolutionData& data) : _screen(screen), _data(data) {}

    /// Once, at the start.
    void ChangeResolution();
    bool IsInitialized() const { return _initialized; }
    /// All but the map's and the scope's, which have pictures of their own.
    void RefreshCameras(std::span<const Handle<Camera>> cameras) const;

    Event<> OnResolutionChanged;

private:
    Screen& _screen;
    const ScreenResolutionData& _data;
    bool _initialized = false;
    /// Not while the resolution is the screen's own.
    bool _keepsAspect = false;
    /// By a window that the player pulls larger.
    Subscription _resized;
};

} // namespace game
