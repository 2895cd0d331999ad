#include "core/settings/screen_resolution_provider.h"

#include "platform/picture/camera.h"
#include "platform/picture/render.h"

namespace game
{

void ScreenResolutionProvider::ChangeResolution()
{
    _initialized = true;
    _keepsAspect = IsLarge();
    if (_keepsAspect)
        _screen.SetSize(_screen.width(), _screen.height(), true);
    ShareScreen();
    _resized = _screen.OnSizeChanged.Subscribe([this] { ShareScreen(); });
}

void ScreenResolutionProvider::ShareScreen()
{
    _rendering.worldShare = IsLarge() ? _data.multiplier : 1;
    if (_keepsAspect)
        OnResolutionChanged.Raise();
}

bool ScreenResolutionProvider::IsLarge() const
{
    return _screen.width() > MinValidResolution && _screen.height() > MinValidResolution;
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
