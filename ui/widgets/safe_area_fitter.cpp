/*
 * Turns the display's safe area from pixels into offsets of an element in canvas units, and sets
 * them only when they differ from the last ones. It runs each frame, so a changed screen or a new
 * banner needs no event.
 */
#include "ui/widgets/safe_area_fitter.h"

#include "core/adverts/adverts_provider.h"
#include "core/start/provider_container.h"
#include "platform/game.h"
#include "platform/picture/camera.h"

namespace game
{

void SafeAreaFitter::Apply()
{
    const Handle<Element> element = object().Find<Element>();
    const Canvas* const canvas = element ? element->canvas() : nullptr;
    if (!canvas || !canvas->enabled() || !ProviderContainer::Instance)
        return;
    const Screen& screen = game().screen();
    const Rect safe = screen.safeArea();
    const Vector2 size = canvas->size();
    // Canvas units for a pixel: 1000 units across 2000 pixels make 0.5, so 100 hidden pixels at
    // the left move that edge in by 50.
    const float scale = size.x / float(screen.width());
    Vector2 low{safe.x * scale, 0};
    Vector2 high{-(float(screen.width()) - safe.max().x) * scale, 0};
    if (_mode == SafeAreaMode::OnlyVertical)
        low.x = high.x = 0;
    const AdvertsProvider& adverts = ProviderContainer::Instance->advertsProvider();
    if (_mode != SafeAreaMode::OnlyHorizontal && _useBanner && adverts.HasBanner())
        high.y = -size.y * adverts.GetBannerSize().y / float(screen.height());
    if (_low == low && _high == high)
        return;
    _low = low;
    _high = high;
    element->SetOffsets(low, high);
}

REFLECT(SafeAreaFitter, Component)
{
    type.Field("useBanner", &SafeAreaFitter::_useBanner);
    type.Field("mode", &SafeAreaFitter::_mode);
}

} // namespace game
