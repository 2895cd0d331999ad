#include "core/settings/screen_resolution_provider.h"

#include "platform/picture/camera.h"

namespace game
{

void ScreenResolutionProvider::ChangeResolution()
{
    _initialized = true;
    if (_screen.width() <= MinValidResolution || _screen.height() <= MinValidResolution)
        return;
    const int width = CeilToInt(float(_screen.width()) * _data.multiplier);
    const int height = CeilToInt(float(_screen.height()) * _data.multiplier);
    _screen.SetSize(width, height, true);
    _keepsAspect = true;
    OnResolutionChanged.Raise();
    _resized = _screen.OnSizeChanged.Subscribe([this] { OnResolutionChanged.Raise(); });
}

void ScreenResolutionProvider::RefreshCameras(std::span<const Handle<Camera>> cameras) const
{
    if (!_keepsAspect)
        return;
    for (const Handle<Camera>& camera : cameras)
    {
        if (camera && camera->object().tag() != "SniperCamera" && camera->object().tag() != "MiniMap")
            camera->SetAspect(_screen.aspect());
    }
}

REFLECT(ScreenResolutionData, Asset) { FIELDS(ScreenResolutionData, multiplier) }

} // namespace game
