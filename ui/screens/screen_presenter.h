#pragma once

#include "core/helpers/local_asset_creator.h"
#include "platform/game.h"
#include "ui/screens/screen_view.h"

#include <string>

namespace game
{

/// What a screen is opened with. The framework only hands it on.
struct BaseScreenData
{
    std::string ScreenId;
    /// Where it was opened from.
    std::string PlacementId;
};

/// Opens and closes one view. Whoever owns it listens to its events; screens derive from it to fill their view.
template <class TView, class TData>
class BaseSceneScreenPresenter
{
public:
    explicit BaseSceneScreenPresenter(const Handle<TView>& view = nullptr) : View(view) {}
    BaseSceneScreenPresenter(const BaseSceneScreenPresenter&) = delete;
    virtual ~BaseSceneScreenPresenter() = default;

    const Life& life() const { return _life; }
    bool IsOpened() const { return _isOpened; }

    /// Still reads as closed for those who listen.
    OwnedEvent<BaseSceneScreenPresenter, const TData&> OnOpenedEvent;
    /// With `isUserAction` and `isSilent`, as Close was told.
    OwnedEvent<BaseSceneScreenPresenter, const TData&, bool, bool> OnClosedEvent;

    /// Nothing while it is open.
    virtual void Open(const TData& data)
    {
        if (_isOpened || !View)
            return;
        Data = data;
        _viewListeners.Add(View->OnShowEvent, this, &BaseSceneScreenPresenter::OnShow);
        _viewListeners.Add(View->OnHideEvent, this, &BaseSceneScreenPresenter::OnHide);
        Initialize();
        View->Show();
        _isOpened = true;
    }

    /// Nothing while it is closed. `isSilent` asks listeners not to report it.
    virtual void Close(bool isUserAction, bool isSilent)
    {
        if (!_isOpened || !View)
            return;
        Release();
        _viewListeners.Clear();
        View->Hide();
        _isOpened = false;
        OnClosedEvent.Raise(Data, isUserAction, isSilent);
    }

protected:
    /// Before the view is shown: fills it and binds its controls.
    virtual void Initialize() {}
    /// Before the view is hidden: lets go what Initialize has bound.
    virtual void Release() {}

    Handle<TView> View;
    TData Data{};

private:
    void OnShow() { OnOpenedEvent.Raise(Data); }
    void OnHide(bool isUserAction) { Close(isUserAction, false); }

    bool _isOpened = false;
    Subscriptions _viewListeners;
    OwnLife _life;
};

/// Makes a new view from a template for each opening.
template <class TView, class TData>
class BaseTemplateScreenPresenter : public BaseSceneScreenPresenter<TView, TData>
{
    using Base = BaseSceneScreenPresenter<TView, TData>;

public:
    explicit BaseTemplateScreenPresenter(const Handle<TView>& original) : _template(original) {}

    void Open(const TData& data) override
    {
        if (Base::IsOpened())
            return;
        Base::View = _template->game().world().Instantiate(_template);
        Base::Open(data);
    }

    void Close(bool isUserAction, bool isSilent) override
    {
        if (!Base::IsOpened() || !Base::View)
            return;
        // A listener may open the next one already.
        const Handle<TView> view = Base::View;
        Base::Close(isUserAction, isSilent);
        Destroy(view);
        if (Base::View == view)
            Base::View = nullptr;
    }

private:
    Handle<TView> _template;
};

/// Loads its view for each opening.
template <class TView, class TData>
class BaseAssetScreenPresenter : public BaseSceneScreenPresenter<TView, TData>
{
    using Base = BaseSceneScreenPresenter<TView, TData>;

public:
    BaseAssetScreenPresenter(Game& game, AssetReference reference)
        : _game(game), _creator(game.assets(), std::move(reference))
    {
    }

    /// Shows it when it is loaded, whatever was asked meanwhile.
    void Open(const TData& data) override
    {
        if (!Base::IsOpened())
            _game.tasks().Watch(Opening(data));
    }

    void Close(bool isUserAction, bool isSilent) override
    {
        if (!Base::IsOpened() || !Base::View)
            return;
        Base::Close(isUserAction, isSilent);
        _creator.Release();
        Base::View = nullptr;
    }

private:
    Task<> Opening(TData data)
    {
        // Who opens it again as it closes gets a new instance, not the one that goes.
        co_await _game.tasks().NextFrame();
        // Two openings at once get the same instance, and the second finds it open.
        Base::View = co_await _creator.InstantiateAsync();
        Base::Open(data);
    }

    Game& _game;
    LocalAssetReferenceCreator<TView> _creator;
};

} // namespace game
