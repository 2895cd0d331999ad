#pragma once

#include "flow/game_play_module.h"

#include <memory>

namespace game
{

class OfferImpressionProvider;
class RentProvider;
class UniteShopHandler;

/// What the shop does in a gameplay scene.
class ShopModule : public GamePlayModule
{
    REFLECTED(ShopModule)
public:
    ShopModule();
    ~ShopModule() override;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void WhenReady(GamePlayHandler& root) override;
    void Leaving(GamePlayHandler& root) override;

    OfferImpressionProvider& offerImpressionProvider() const { return *_offerImpressionProvider; }
    RentProvider& rentProvider() const { return *_rentProvider; }

private:
    std::unique_ptr<RentProvider> _rentProvider;
    std::unique_ptr<OfferImpressionProvider> _offerImpressionProvider;
    std::unique_ptr<UniteShopHandler> _uniteShopHandler;
};

} // namespace game
