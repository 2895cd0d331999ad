/*
 * Polls the adverts each frame and switches the full-screen advert and the banner to match, so it
 * keeps no state of its own about what is shown.
 */
#include "platform/services/house_adverts.h"

#include "platform/game.h"
#include "platform/picture/camera.h"
#include "platform/services/adverts.h"

#include <cmath>

namespace platform
{

void HouseAdverts::EachFrame()
{
    const Adverts& adverts = game().adverts();
    const auto& shown = adverts.shown();
    _advert->SetActive(shown.has_value());
    if (shown)
    {
        // Rounded up below, so 0.2 seconds left still reads 1.
        const float left = shown->since + Adverts::Duration - game().clock().unscaledTime();
        _secondsLeft->SetText(std::to_string(int(std::ceil(left))));
    }
    _banner->object().SetActive(adverts.bannerVisible());
    if (adverts.bannerVisible())
    {
        const float width = float(game().screen().width());
        // The height is asked for in density units and scaled back to pixels: 1080 pixels at
        // density 3 ask for width 360.
        const float height = adverts.AdaptiveBannerHeight(width / adverts.screenDensity) * adverts.screenDensity;
        _banner->SetSizeDelta({0, height / _banner->canvas()->scaleFactor()});
    }
}

void HouseAdverts::Close() { game().adverts().Close(); }

REFLECT(HouseAdverts, Component)
{
    type.Field("advert", &HouseAdverts::_advert);
    type.Field("secondsLeft", &HouseAdverts::_secondsLeft);
    type.Field("banner", &HouseAdverts::_banner);
    type.Operation("Close", &HouseAdverts::Close);
}

} // namespace platform
