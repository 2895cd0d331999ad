#include "core/start/collage_view.h"

namespace game
{

void CollageView::Init(const std::vector<Sprite*>& sprites)
{
    for (std::size_t i = 0; i < std::min(sprites.size(), _images.size()); ++i)
        _images[i]->SetSprite(sprites[i]);
}

void CollageView::PlayAnimation()
{
    for (const Handle<Image>& image : _images)
        _animations.push_back(TweenAnchoredPosition(
            *image, {Offset, 0}, {.duration = Duration, .ease = Ease::Linear, .loop = TweenLoop::PingPong},
            Vector2{-Offset, 0}));
}

void CollageView::StopAnimation()
{
    for (Tween& animation : _animations)
        animation.Stop();
    _animations.clear();
}

REFLECT(CollageView, Component) { type.Field("images", &CollageView::_images); }

} // namespace game
