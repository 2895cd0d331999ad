#pragma once

#include "flow/machines/player_machine.h"
#include "flow/paycheck_handler.h"
#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/item_amount_text_observer.h"

namespace platform
{
class Button;
}

namespace game
{

class UniteShopProvider;

/// The ways out for a player who is shut in: he pays, he slips out if he is too poor, or an advert gives him a superpower.
class ConfinementScreen : public Component
{
    REFLECTED(ConfinementScreen)
public:
    static constexpr const char* OptionEscape = "escape";
    static constexpr const char* OptionPayment = "payment";
    static constexpr const char* OptionSuperpower = "superpower";

    void Init(PlayerMachine& playerMachine, InventoryMachine& inventoryMachine, PaycheckHandler& paycheckHandler,
              UniteShopProvider& shop, EventMachine& eventMachine);
    /// Works out price and options anew.
    void InitPrices();
    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    /// In reports; with "_exit" the placement of its adverts.
    virtual std::string place() const = 0;
    virtual PaymentService service() const = 0;
    virtual Prices GetPrices(const PaycheckHandler& paycheckHandler) const = 0;
    virtual void Leave(PlayerMachine& playerMachine, LeaveState state) const = 0;

private:
    void Begin();
    void UpdateData();
    void OnSuperpower();
    void OnPayment();
    void OnEscape();
    void Exit(LeaveState state, const char* option);

    Handle<ItemAmountTextObserver> _moneyObservable;
    Handle<Object> _escapeContainer;
    Handle<Object> _paymentContainer;
    Handle<Object> _superpowerContainer;
    Handle<Label> _priceText;
    Handle<Button> _escapeButton;
    Handle<Button> _paymentButton;
    Handle<Button> _superpowerButton;
    /// Marks a price that the player cannot pay.
    Handle<AbstractRunnable> _priceColorRunnable;

    PlayerMachine* _playerMachine = nullptr;
    InventoryMachine* _inventoryMachine = nullptr;
    PaycheckHandler* _paycheckHandler = nullptr;
    UniteShopProvider* _shop = nullptr;
    EventMachine* _eventMachine = nullptr;
    int _price = 0;
    /// One way out for each stay: steps behind adverts come late, and perhaps twice.
    bool _hasLeft = false;
    Subscriptions _clicks;
};

class HospitalScreen : public ConfinementScreen
{
    REFLECTED(HospitalScreen)
protected:
    std::string place() const override { return "hospital"; }
    PaymentService service() const override { return PaymentService::Hospital; }
    Prices GetPrices(const PaycheckHandler& paycheckHandler) const override
    {
        return paycheckHandler.GetHospitalPrices();
    }
    void Leave(PlayerMachine& playerMachine, LeaveState state) const override { playerMachine.LeaveBed(state); }
};

class PrisonScreen : public ConfinementScreen
{
    REFLECTED(PrisonScreen)
protected:
    std::string place() const override { return "prison"; }
    PaymentService service() const override { return PaymentService::Prison; }
    Prices GetPrices(const PaycheckHandler& paycheckHandler) const override
    {
        return paycheckHandler.GetPrisonPrices();
    }
    void Leave(PlayerMachine& playerMachine, LeaveState state) const override { playerMachine.LeaveCage(state); }
};

} // namespace game
