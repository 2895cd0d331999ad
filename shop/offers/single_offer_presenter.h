#pragma once

#include "core/helpers/local_asset_creator.h"
#include "core/time/time_scale_provider.h"
#include "platform/picture/sprite.h"
#include "shop/offers/single_offer_screen.h"

namespace game
{

/// Shows one offer once, while the game stands still.
class SingleOfferPresenter
{
public:
    /// `scene`: without it the offer goes too.
    SingleOfferPresenter(const Life& scene, Game& game, ShopProvider& provider, ProductItemData& data,
                         const AssetReference& screen, EventMachine& eventMachine);
    SingleOfferPresenter(const SingleOfferPresenter&) = delete;
    const Life& life() const { return _life; }

    /// Lets the game's time go on when the offer is gone, or can't be shown.
    void Show(TimePause pause);
    bool isVisible() const { return _visible; }

private:
    Task<> Open();
    void OnProductAccepted(const ProductItemData& product);
    void Dispose();

    Life _scene;
    Game& _game;
    ShopProvider& _provider;
    ProductItemData& _data;
    EventMachine& _eventMachine;
    LocalAssetReferenceCreator<SingleOfferScreen> _screenCreator;
    LocalAssetReferenceLoader<Sprite> _spriteLoader;
    Handle<SingleOfferScreen> _screen;
    bool _visible = false;
    TimePause _pause;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
