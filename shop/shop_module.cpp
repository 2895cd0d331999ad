#include "shop/shop_module.h"

#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "jobs/jobs_module.h"
#include "shop/offers/offer_impression_provider.h"
#include "shop/products/shop_data.h"
#include "shop/products/shop_provider.h"
#include "shop/rent/rent_provider.h"
#include "shop/screen/unite_shop_handler.h"

namespace game
{

ShopModule::ShopModule() = default;
ShopModule::~ShopModule() = default;

void ShopModule::Create(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _rentProvider = std::make_unique<RentProvider>(root, *services.data().rentServiceData,
                                                   services.saveMachine().rentStorage(), services.configProvider());
    _offerImpressionProvider = std::make_unique<OfferImpressionProvider>(
        services.saveMachine().offerImpressionStorage(), *services.data().shopData->singleOffers);
    Listen("OfferImpressionProvider", *_offerImpressionProvider);
    _uniteShopHandler = std::make_unique<UniteShopHandler>(services.uniteShopProvider());
    Listen("UniteShopHandler", *_uniteShopHandler);
}

void ShopModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _rentProvider->Init(root.playerMachine(), root.playerHandler(), services.inventoryMachine(),
                        services.advertsProvider(), root.effectsHandler(), services.eventMachine(),
                        services.inventoryMapperProvider(), services.uniteShopProvider(), root.uiGameHandler());
    _offerImpressionProvider->Init(root, services.shopProvider(), services.registrationProvider(),
                                   services.sessionTimerProvider(), services.inventoryMachine(),
                                   root.jobs().miniGameMachine(), root.uiGameHandler());
    _uniteShopHandler->Init(root.playerMachine(), root.mainCamera);
}

void ShopModule::WhenReady(GamePlayHandler& /*root*/) { _offerImpressionProvider->Starting(); }

void ShopModule::Leaving(GamePlayHandler& root)
{
    // The way to another scene needs the game's time.
    root.providerContainer().shopProvider().CloseSingleOffers();
}

REFLECT(ShopModule, GamePlayModule) {}

} // namespace game
