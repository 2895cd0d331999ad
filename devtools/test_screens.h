/*
 * Declares one presenter for each way a screen can come about, all with the same view and the same
 * data, and a component that owns them. The presenters add no behaviour of their own; they only
 * fix the template arguments and take over the constructors of their bases. The component hands
 * its reflected fields to them when it makes them.
 */
#pragma once

#include "ui/screens/screen_presenter.h"

#include <memory>
#include <vector>

namespace game
{

class TestScreenView : public BaseScreenView
{
    REFLECTED(TestScreenView)
};

class TestSceneScreenPresenter : public BaseSceneScreenPresenter<TestScreenView, BaseScreenData>
{
public:
    using BaseSceneScreenPresenter::BaseSceneScreenPresenter;
};

class TestTemplateScreenPresenter : public BaseTemplateScreenPresenter<TestScreenView, BaseScreenData>
{
public:
    using BaseTemplateScreenPresenter::BaseTemplateScreenPresenter;
};

class TestAssetScreenPresenter : public BaseAssetScreenPresenter<TestScreenView, BaseScreenData>
{
public:
    using BaseAssetScreenPresenter::BaseAssetScreenPresenter;
};

/// Opens and closes screens of all three kinds, and logs what their presenters tell.
class TestScreenManager : public Component
{
    REFLECTED(TestScreenManager)
public:
    // Must be set before WhenCreated runs, which passes it on; screenReference is read only when
    // an asset screen is opened.
    Handle<TestScreenView> screenTemplate;
    AssetReference screenReference;
    Handle<TestScreenView> screenInScene;

    void WhenCreated() override;
    void WhenDestroyed() override;

    void OpenTemplateScreen();
    void CloseTemplateScreen();
    void OpenSceneScreen();
    void CloseSceneScreen();
    /// Several of these may be open at once.
    void OpenAssetScreen();
    void CloseAssetScreen(int index);

private:
    template <class Presenter>
    void Listen(Presenter& presenter);
    void OnScreenOpened(const BaseScreenData& data);
    void OnScreenClosed(const BaseScreenData& data, bool isUserAction, bool isSilent);

    std::unique_ptr<TestTemplateScreenPresenter> _templateScreenPresenter;
    std::unique_ptr<TestSceneScreenPresenter> _sceneScreenPresenter;
    // A presenter's place in this list is the index that CloseAssetScreen takes.
    std::vector<std::unique_ptr<TestAssetScreenPresenter>> _assetScreenPresenters;
};

} // namespace game
