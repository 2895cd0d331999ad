/*
 * Loads an image's sprite when the component starts and gives it up when the component is
 * destroyed. The load runs as a watched task, so starting does not wait for it.
 */
#include "core/helpers/loaded_image_sprite.h"

#include "core/helpers/component_extensions.h"
#include "platform/game.h"

namespace game
{

void LoadedImageSprite::WhenStarted() { game().tasks().Watch(Load()); }

Task<> LoadedImageSprite::Load()
{
    _spriteLoader.emplace(game().assets(), spriteReference);
    Sprite* const sprite = co_await _spriteLoader->LoadAsync();
    // Asked after the wait, during which the image may have gone.
    if (!sprite || !image)
        co_return;
    image->SetSprite(sprite);
    if (activateAfterLoad)
        ComponentExtensions::SetObjectState(image, true);
}

void LoadedImageSprite::WhenDestroyed()
{
    // The image lets go of the sprite before the loader that holds it is dropped.
    if (image)
        image->SetSprite(nullptr);
    _spriteLoader.reset();
}

REFLECT(LoadedImageSprite, Component) { FIELDS(LoadedImageSprite, image, activateAfterLoad, spriteReference) }

} // namespace game
