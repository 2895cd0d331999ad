#pragma once

#include "core/start/collage_view.h"
#include "core/word_ids.h"
#include "platform/interface/widgets.h"

#include <vector>

namespace game
{

/// Covers everything while a scene loads: a plain bar for the menu; pictures, a hero and a hint for the city.
class LoaderScreen : public Component
{
    REFLECTED(LoaderScreen)
public:
    void ShowLoader(bool isComplex);
    void HideLoader();
    void SetProgress(float progress);
    void ShowStartupLoader();
    void ShowComplexLoader();
    void HideComplexLoader();

private:
    Handle<Slider> _progressSlider;
    Handle<Image> _progressImage;
    Handle<Object> _startupLoader;
    Handle<Object> _complexLoader;
    Handle<Label> _hintText;
    std::vector<WordIDs> _hints;
    std::vector<Handle<CollageView>> _collages;
    std::vector<Sprite*> _screens;
    std::vector<Sprite*> _heroes;
    Handle<Image> _heroImage;
    Handle<CollageView> _collage;
    bool _isComplex = false;
};

} // namespace game
