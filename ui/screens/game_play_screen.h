/*
 * Gathers the widgets of the roaming screen as public handles and gives their owner one object to
 * initialise, start and switch on or off. WhenEnabled may come before Init and then does nothing,
 * while adding or removing listeners requires Init.
 */
#pragma once

#include "core/services/counters_provider.h"
#include "navigation/objective/target_controller.h"
#include "player/health/player_damage_screen_gfx.h"
#include "ui/widgets/air_slider.h"
#include "ui/widgets/item_amount_text_observer.h"
#include "ui/widgets/player_health_view.h"
#include "ui/widgets/player_immortal_controller.h"
#include "ui/widgets/vehicle_health_view.h"
#include "ui/widgets/vehicle_nitro_view.h"

#include <memory>

namespace game
{

// Enough for a handle; the source file includes the full type.
class RentGameplayScreenView;

/// What the player always sees while he roams: money, gold, health, air and what he is to do.
class GamePlayScreen : public Component
{
    REFLECTED(GamePlayScreen)
public:
    void Init(InventoryMachine& inventoryMachine, PlayerMachine& playerMachine, EventMachine& eventMachine,
              MiniMapModule& miniMapModule, const PlayerHandler& playerHandler, PlayerMapLimiter& playerMapLimiter,
              PlayerImmortalFeature& immortalFeature, IMissionChain& missions);
    // Of the widgets, just the health view is passed this call.
    void Starting() { playerHealthView->Starting(); }
    void AddListeners();
    void RemoveListeners();
    void WhenEnabled() override;

    // Both observers have the same type and get the same inventory in Init; this class does not
    // tell them which item to count.
    Handle<ItemAmountTextObserver> moneyObserver;
    Handle<ItemAmountTextObserver> goldObserver;
    Handle<PlayerHealthView> playerHealthView;
    Handle<VehicleHealthView> vehicleHealthView;
    Handle<VehicleNitroView> vehicleNitroView;
    Handle<AirSlider> airBar;
    Handle<TargetController> targetController;
    /// Belongs to the shop.
    Handle<RentGameplayScreenView> rentView;
    Handle<PlayerDamageScreenGFX> damageGfx;
    Handle<Object> healthContainer;
    Handle<Object> immortalContainer;
    Handle<AnimatedSlider> immortalSlider;
    Handle<Button> shopButton;
    /// With how much is new there.
    Handle<CounterWidget> shopCounterWidget;

private:
    void OpenShop();

    // Null until Init, which is how WhenEnabled knows whether the screen is ready. Owned here and
    // freed with the screen.
    std::unique_ptr<PlayerImmortalController> _immortalController;
    Subscriptions _clicks;
};

} // namespace game
