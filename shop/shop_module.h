#pragma once

#include "flow/game_play_module.h"

#include <memory>

namespace game
{

class OfferImpressionProvider;
class RentGameplayScreenPresenter;
class RentOfferScreen;
class RentProvider;
class RentSpawnProvider;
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
    void Ending() override;

    OfferImpressionProvider& offerImpressionProvider() const { return *_offerImpressionProvider; }
    RentProvider& rentProvider() const { return *_rentProvider; }
    RentSpawnProvider& rentSpawnProvider() const { return *_rentSpawnProvider; }

    Handle<RentOfferScreen> rentOfferScreen;

private:
    std::unique_ptr<RentProvider> _rentProvider;
    std::unique_ptr<RentSpawnProvider> _rentSpawnProvider;
    std::unique_ptr<RentGameplayScreenPresenter> _rentScreenPresenter;
    std::unique_ptr<OfferImpressionProvider> _offerImpressionProvider;
    std::unique_ptr<UniteShopHandler> _uniteShopHandler;
};

} // namespace game
