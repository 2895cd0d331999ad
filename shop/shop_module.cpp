#include "shop/shop_module.h"

#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/game_play_bindings.h"
#include "flow/game_play_handler.h"
#include "jobs/jobs_module.h"
#include "shop/offers/offer_impression_provider.h"
#include "shop/products/shop_data.h"
#include "shop/products/shop_provider.h"
#include "shop/rent/rent_gameplay_screen.h"
#include "shop/rent/rent_offer_screen.h"
#include "shop/rent/rent_provider.h"
#include "shop/rent/rent_spawn_provider.h"
#include "shop/screen/unite_shop_handler.h"

namespace game
{

ShopModule::ShopModule() = default;
ShopModule::~ShopModule() = default;

void ShopModule::Create(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    const RentServiceData& rents = *services.data().rentServiceData;
    _rentProvider =
        std::make_unique<RentProvider>(root, rents, services.saveMachine().rentStorage(), services.configProvider());
    _rentSpawnProvider = std::make_unique<RentSpawnProvider>(root, *_rentProvider, rents);
    Listen("RentSpawnProvider", *_rentSpawnProvider);
    _rentScreenPresenter = std::make_unique<RentGameplayScreenPresenter>(
        *_rentProvider, *_rentSpawnProvider, *root.bindings->uiGameBindings.gamePlayScreen->rentView);
    Listen(Screens, *_rentScreenPresenter);
    Listen(Screens, *rentOfferScreen);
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
                        services.inventoryMapperProvider(), services.uniteShopProvider(), root.uiGameHandler(),
                        services.playerAttention());
    _rentSpawnProvider->Init(root.machine(), services.inventoryMachine(), root.manualSpawnerController(),
                             services.inventoryMapperProvider(), root.playerHandler(), root.spawnManager(),
                             services.advertsProvider());
    rentOfferScreen->Init(*_rentProvider, services.eventMachine(), services.timeScaleProvider(),
                          services.shopProvider());
    _offerImpressionProvider->Init(root, services.shopProvider(), services.registrationProvider(),
                                   services.sessionTimerProvider(), services.inventoryMachine(),
                                   root.jobs().miniGameMachine(), root.uiGameHandler(), services.playerAttention());
    _uniteShopHandler->Init(root.playerMachine(), root.mainCamera);
}

void ShopModule::WhenReady(GamePlayHandler& /*root*/) { _offerImpressionProvider->Starting(); }

void ShopModule::Leaving(GamePlayHandler& root)
{
    // The way to another scene needs the game's time.
    root.providerContainer().shopProvider().CloseSingleOffers();
    rentOfferScreen->Close();
}

void ShopModule::Ending() { _rentScreenPresenter.reset(); }

REFLECT(ShopModule, GamePlayModule) { FIELDS(ShopModule, rentOfferScreen) }

} // namespace game
