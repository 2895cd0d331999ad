/*
 * Shows one of two loaders and passes progress to it. ShowLoader notes the kind in _isComplex, and
 * SetProgress and HideLoader go by that flag, so they count on ShowLoader having come first. The
 * startup loader is merely switched on, while the complex one is first dressed with a collage, a
 * hint and a hero drawn at random from the lists.
 */
#include "core/start/loader_screen.h"

#include "core/helpers/sorting.h"
#include "core/texts/ln.h"
#include "platform/game.h"

namespace game
{
namespace
{

/// Null when there is nothing to choose from.
template <class T>
const T* Choose(Random& random, const std::vector<T>& items)
{
    return items.empty() ? nullptr : &items[std::size_t(random.Index(int(items.size())))];
}

} // namespace

void LoaderScreen::ShowLoader(bool isComplex)
{
    _isComplex = isComplex;
    if (isComplex)
        ShowComplexLoader();
    else
        ShowStartupLoader();
}

void LoaderScreen::HideLoader()
{
    if (_isComplex)
        HideComplexLoader();
}

void LoaderScreen::SetProgress(float progress)
{
    if (_isComplex)
        _progressSlider->SetValue(progress);
    else
        _progressImage->SetFillAmount(progress);
}

void LoaderScreen::ShowStartupLoader() { SetActive(_startupLoader, true); }

void LoaderScreen::ShowComplexLoader()
{
    Random& random = game().random();
    // With an empty list _collage keeps what it had, perhaps nothing, which is why it is tested
    // again before each use.
    if (const Handle<CollageView>* const collage = Choose(random, _collages))
        _collage = *collage;
    // Reorders the list itself, and has to come before Init, which hands the pictures to the
    // collage.
    Sorting::Shuffle(random, _screens);
    if (_collage)
        _collage->Init(_screens);
    if (const WordIDs* const hint = Choose(random, _hints))
        _hintText->SetText(Ln::Get(game(), *hint));
    if (Sprite* const* const hero = Choose(random, _heroes))
        _heroImage->SetSprite(*hero);
    SetActive(_complexLoader, true);
    if (_collage)
    {
        // The collage's object is switched on before its animation starts.
        _collage->object().SetActive(true);
        _collage->PlayAnimation();
    }
}

void LoaderScreen::HideComplexLoader()
{
    if (_collage)
        _collage->StopAnimation();
}

REFLECT(LoaderScreen, Component)
{
    type.Field("progressSlider", &LoaderScreen::_progressSlider);
    type.Field("progressImage", &LoaderScreen::_progressImage);
    type.Field("startupLoader", &LoaderScreen::_startupLoader);
    type.Field("complexLoader", &LoaderScreen::_complexLoader);
    type.Field("hintText", &LoaderScreen::_hintText);
    type.Field("hints", &LoaderScreen::_hints);
    type.Field("collages", &LoaderScreen::_collages);
    type.Field("screens", &LoaderScreen::_screens);
    type.Field("heroes", &LoaderScreen::_heroes);
    type.Field("heroImage", &LoaderScreen::_heroImage);
}

} // namespace game
