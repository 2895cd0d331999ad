/*
 * Opens the pages named in the service data by handing their addresses to the device.
 */
#include "core/services/media_provider.h"

#include "platform/services/device.h"

namespace game
{

void MediaProvider::OpenURL(const std::string& url) { _device.OpenPage(url); }

REFLECT(MediaServiceData, Asset)
{
    FIELDS(MediaServiceData, linkYoutube, linkDiscord, linkTelegram, linkGoogleStore, shareMessageText)
}

} // namespace game
