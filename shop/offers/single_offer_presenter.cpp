/*
 * Loads the picture and the screen for one offer, fills the screen and cleans up when it is
 * switched off. Show starts Open as a task; a lost scene, a failed load and the closed screen all
 * end in Dispose, which releases the assets and ends the pause. An accepted purchase reaches the
 * screen through the IAP provider's event.
 */
#include "shop/offers/single_offer_presenter.h"

#include "core/start/crash_logger.h"
#include "platform/game.h"
#include "shop/products/iap_provider.h"
#include "shop/products/shop_provider.h"

namespace game
{

SingleOfferPresenter::SingleOfferPresenter(const Life& scene, Game& game, ShopProvider& provider, ProductItemData& data,
                                           const AssetReference& screen, EventMachine& eventMachine)
    : _scene(scene), _game(game), _provider(provider), _data(data), _eventMachine(eventMachine),
      _screenCreator(game.assets(), screen), _spriteLoader(game.assets(), data.offer->cover)
{
}

void SingleOfferPresenter::Show(TimePause pause)
{
    // Marked before loading starts, so a second call leaves an offer that is loading or open
    // alone.
    if (std::exchange(_visible, true))
        return;
    _pause = std::move(pause);
    _game.tasks().Watch(Open());
}

Task<> SingleOfferPresenter::Open()
{
    try
    {
        const Sprite* const cover = co_await _spriteLoader.LoadAsync();
        // The scene can end during either wait, so it is asked before the screen is made and again
        // after.
        if (_scene.alive())
            _screen = co_await _screenCreator.InstantiateAsync();
        if (!_screen || !_scene.alive())
        {
            Dispose();
            co_return;
        }
        _listeners.Add(_screen->OnDisableEvent.Subscribe([this] { Dispose(); }));
        _listeners.Add(_provider.GetIapProvider().OnAfterProductAcceptedEvent.Subscribe(
            [this](const ProductItemData& product, bool) { OnProductAccepted(product); }));
        _screen->Init(_provider, cover, _data, _eventMachine);
    }
    catch (const std::exception&)
    {
        CrashLogger::LogException(_game, std::current_exception());
        Dispose();
    }
}

void SingleOfferPresenter::OnProductAccepted(const ProductItemData& product)
{
    // Compared by address: the event also comes for other products, and only this very object
    // counts.
    if (&product == &_data)
        _screen->OnPurchaseComplete();
}

void SingleOfferPresenter::Dispose()
{
    _listeners.Clear();
    _screenCreator.Release();
    _spriteLoader.Release();
    _visible = false;
    _pause.End();
}

} // namespace game
