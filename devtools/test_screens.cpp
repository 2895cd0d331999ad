/*
 * Drives three kinds of screen presenter and logs the opened and closed events they send. The
 * template and the scene presenter are made once, at creation, and are opened and closed again
 * through the same object. Asset presenters are made anew for each opening and kept in a list,
 * from which closing removes them. Each presenter is listened to before it is first opened, so its
 * first event is logged as well.
 */
#include "devtools/test_screens.h"

#include "platform/base/text.h"

namespace game
{
namespace
{

constexpr const char* Placement = "test_button";

} // namespace

// A template, because the presenters are instances of different base templates; it asks only that
// both events exist under these names.
template <class Presenter>
void TestScreenManager::Listen(Presenter& presenter)
{
    presenter.OnOpenedEvent.Add(this, &TestScreenManager::OnScreenOpened);
    presenter.OnClosedEvent.Add(this, &TestScreenManager::OnScreenClosed);
}

void TestScreenManager::WhenCreated()
{
    _templateScreenPresenter = std::make_unique<TestTemplateScreenPresenter>(screenTemplate);
    _sceneScreenPresenter = std::make_unique<TestSceneScreenPresenter>(screenInScene);
    Listen(*_templateScreenPresenter);
    Listen(*_sceneScreenPresenter);
}

void TestScreenManager::WhenDestroyed()
{
    // Nobody could close them any more.
    _templateScreenPresenter->Close(false, true);
    _assetScreenPresenters.clear();
}

void TestScreenManager::OpenTemplateScreen() { _templateScreenPresenter->Open({"template_test", Placement}); }
void TestScreenManager::CloseTemplateScreen() { _templateScreenPresenter->Close(true, false); }
void TestScreenManager::OpenSceneScreen() { _sceneScreenPresenter->Open({"scene_test", Placement}); }
void TestScreenManager::CloseSceneScreen() { _sceneScreenPresenter->Close(true, false); }

void TestScreenManager::OpenAssetScreen()
{
    // The number is how many asset screens are held at that moment: the first gets asset_test_0,
    // and one opened beside two others gets asset_test_2.
    const std::string id = Format("asset_test_{0}", _assetScreenPresenters.size());
    _assetScreenPresenters.push_back(std::make_unique<TestAssetScreenPresenter>(game(), screenReference));
    Listen(*_assetScreenPresenters.back());
    _assetScreenPresenters.back()->Open({id, Placement});
}

void TestScreenManager::CloseAssetScreen(int index)
{
    // The index comes from whoever calls the operation, so a wrong one is ignored.
    if (index < 0 || index >= int(_assetScreenPresenters.size()))
        return;
    _assetScreenPresenters[std::size_t(index)]->Close(true, false);
    // Erasing destroys the presenter and moves the later ones down: with three open, closing index
    // 0 turns the former 1 and 2 into 0 and 1.
    _assetScreenPresenters.erase(_assetScreenPresenters.begin() + index);
}

void TestScreenManager::OnScreenOpened(const BaseScreenData& data)
{
    game().log().Info("[TestScreenManager] OnScreenOpened: " + data.ScreenId + ", " + data.PlacementId);
}

void TestScreenManager::OnScreenClosed(const BaseScreenData& data, bool, bool)
{
    game().log().Info("[TestScreenManager] OnScreenClosed: " + data.ScreenId + ", " + data.PlacementId);
}

REFLECT(TestScreenView, BaseScreenView) {}

REFLECT(TestScreenManager, Component)
{
    FIELDS(TestScreenManager, screenTemplate, screenReference, screenInScene)
    type.Operation("OpenTemplateScreen", &TestScreenManager::OpenTemplateScreen);
    type.Operation("CloseTemplateScreen", &TestScreenManager::CloseTemplateScreen);
    type.Operation("OpenSceneScreen", &TestScreenManager::OpenSceneScreen);
    type.Operation("CloseSceneScreen", &TestScreenManager::CloseSceneScreen);
    type.Operation("OpenAssetScreen", &TestScreenManager::OpenAssetScreen);
    type.Operation("CloseAssetScreen", &TestScreenManager::CloseAssetScreen);
}

} // namespace game
