#include "shop/shop_module.h"

#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "shop/offers/offer_impression_provider.h"
#include "shop/rent/rent_provider.h"

namespace game
{

ShopModule::ShopModule() = default;
ShopModule::~ShopModule() = default;

void ShopModule::Create(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _rentProvider = std::make_unique<RentProvider>(root, *services.data().rentServiceData,
                                                   services.saveMachine().rentStorage(), services.configProvider());
    _offerImpressionProvider = std::make_unique<OfferImpressionProvider>();
}

void ShopModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _rentProvider->Init(root.playerMachine(), root.playerHandler(), services.inventoryMachine(),
                        services.advertsProvider(), root.effectsHandler(), services.eventMachine(),
                        services.inventoryMapperProvider(), services.uniteShopProvider(), root.uiGameHandler());
}

REFLECT(ShopModule, GamePlayModule) {}

} // namespace game
