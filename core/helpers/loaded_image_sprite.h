#pragma once

#include "core/helpers/local_asset_loader.h"
#include "platform/interface/ui.h"

#include <optional>

namespace game
{

/// Gives an image its picture only when the screen is there, and the picture's memory back with it.
class LoadedImageSprite : public Component
{
    REFLECTED(LoadedImageSprite)
public:
    void WhenStarted() override;
    void WhenDestroyed() override;

    Handle<Image> image;
    /// Switches the image's object on once it has its picture.
    bool activateAfterLoad = true;
    AssetReference spriteReference;

private:
    Task<> Load();

    std::optional<LocalAssetReferenceLoader<Sprite>> _spriteLoader;
};

} // namespace game
