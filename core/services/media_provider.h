#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/data/assets.h"

namespace platform
{
class Device;
}

namespace game
{

class MediaServiceData : public Asset
{
    REFLECTED(MediaServiceData)
public:
    std::string linkYoutube;
    std::string linkDiscord;
    std::string linkTelegram;
    /// The game's own page in the store.
    std::string linkGoogleStore;
    /// Goes along with shared pictures.
    WordIDs shareMessageText = NoText;
};

/// The game's pages elsewhere.
class MediaProvider
{
public:
    MediaProvider(Device& device, const MediaServiceData& data) : _device(device), _data(data) {}

    void OpenYoutube() { OpenURL(_data.linkYoutube); }
    void OpenDiscord() { OpenURL(_data.linkDiscord); }
    void OpenTelegram() { OpenURL(_data.linkTelegram); }
    void OpenURL(const std::string& url);

private:
    Device& _device;
    const MediaServiceData& _data;
};

} // namespace game
