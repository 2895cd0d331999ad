#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/data/assets.h"

#include <span>

namespace platform
{
class Camera;
class Rendering;
class Screen;
} // namespace platform

namespace game
{

class ScreenResolutionData : public Asset
{
    REFLECTED(ScreenResolutionData)
public:
    /// Of the screen's width and height.
    float multiplier = 0.9f;
};

/// Tells how many of the screen's pixels the world gets where a processor draws it, and keeps the cameras to the one
/// aspect ratio. The interface has them all.
class ScreenResolutionProvider
{
public:
    /// Pixels of the shorter side from which nothing is taken away.
    static constexpr int MinValidResolution = 340;

    ScreenResolutionProvider(Screen& screen, Rendering& rendering, const ScreenResolutionData& data)
        : _screen(screen), _rendering(rendering), _data(data)
    {
    }

    /// Once, at the start.
    void ChangeResolution();
    bool IsInitialized() const { return _initialized; }
    /// All but the map's and the scope's, which have pictures of their own.
    void RefreshCameras(std::span<const Handle<Camera>> cameras) const;

    Event<> OnResolutionChanged;

private:
    bool IsLarge() const;
    void ShareScreen();

    Screen& _screen;
    Rendering& _rendering;
    const ScreenResolutionData& _data;
    bool _initialized = false;
    /// Not while the resolution is the screen's own.
    bool _keepsAspect = false;
    /// By a window that the player pulls larger.
    Subscription _resized;
};

} // namespace game
