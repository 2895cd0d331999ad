#pragma once

#include "core/saving/result_records.h"
#include "platform/base/events.h"
#include "platform/base/routines.h"
#include "platform/data/assets.h"

#include <deque>
#include <functional>
#include <string>

namespace game
{

class AdvertsProvider;
class EventMachine;
class GameMachine;
class GamePlayHandler;
class InventoryMachine;
class ItemObject;
class PurchasableObject;
struct StuntData;

ENUMERATION(PaymentService, RepairHunter, RepairAmbulance, RepairTaxi, Hospital, Prison, Health, Skin)
/// With a discount a service is had only after an advert.
ENUMERATION(PaymentType, Simple, Discount)

struct PaymentInfo
{
    game::PaymentService PaymentService = PaymentService::Health;
    game::PaymentType PaymentType = PaymentType::Simple;
    /// In place of the service's name, if it is not empty.
    std::string PaymentTitle;
};

struct Prices
{
    int SimplePrice = 0;
    int DiscountPrice = 0;
    bool HasDiscount = false;
};

/// What a stay costs: all the money that the player has, within these bounds.
struct PricesCalculatorData
{
    int MinConstantPrice = 0;
    int MaxPriceRange = 0;
};

class PaycheckManagerData : public Asset
{
    REFLECTED(PaycheckManagerData)
public:
    // Seconds between two payments, and from the way out to the first of them.
    float payDelay = 0.2f;
    float releasePayDelay = 2;
    float healPayDelay = 2;
    float vanishPayDelay = 4;

    int prisonMinConstantPrice = 50;
    int prisonMaxPriceRange = 500;
    int hospitalMinConstantPrice = 100;
    int hospitalMaxPriceRange = 200;
    int vehicleRepairSimplePrice = 100;

    /// Score for one unit of money, and the least that is paid.
    int stuntScorePerDollar = 120;
    int stuntMinimumPay = 1;
};

/// The cashier of the gameplay scene. What is earned or owed on the run is paid a little later, one after the other, so
/// that the player sees his money change.
class PaycheckHandler
{
public:
    using Action = std::function<void()>;

    PaycheckHandler(GamePlayHandler& root, GameMachine& gameMachine, InventoryMachine& inventoryMachine,
                    EventMachine& eventMachine, AdvertsProvider& adverts, const PaycheckManagerData& data)
        : _root(root), _gameMachine(gameMachine), _inventoryMachine(inventoryMachine), _eventMachine(eventMachine),
          _adverts(adverts), _data(data)
    {
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    Event<const PurchasableObject&, bool> OnItemPurchased;
    Event<const PaymentInfo&> OnServicePayed;
    /// Money and gold that moved, with what for; negative for what was spent.
    Event<std::string, int> OnSoftTransactionEvent;
    Event<std::string, int> OnHardTransactionEvent;
    /// With the mission's index.
    Event<int> OnMissionPaidEvent;

    int GetMoney() const;
    bool IsDiscountAvailable() const;
    Prices GetPrisonPrices() const;
    Prices GetHospitalPrices() const;
    Prices GetVehicleRepairPrices() const;
    Prices CalculatePrices(PricesCalculatorData data) const;
    /// Tells the player when it is not enough.
    bool VerifyMoneyPayment(int amount);

    // What follows a success may wait for an advert. It never outlives the scene; a caller that may end earlier guards it.

    void TryPurchaseSimple(const PurchasableObject& item, const Action& onSuccess = {});
    void TryPurchaseWithDiscount(const PurchasableObject& item, const Action& onSuccess = {});
    /// Without a look at the balance.
    void Purchase(const PurchasableObject& item, int price);

    void TryPayMoney(int amount, PaymentService service, PaymentType type, const Action& onSuccess = {});
    void TryPayMoney(int amount, const PaymentInfo& info, const Action& onSuccess = {});
    /// Negative amounts are charges. No look at the balance.
    void DelayServicePaycheck(int amount, PaymentService service, PaymentType type, const Action& onSuccess = {});
    void DelayMoneyPaycheck(const std::string& reason, int amount);
    /// All that was put off.
    void PayDelayed();

    void AddMoneyPaycheck(int amount);
    void AddGoldPaycheck(int amount);
    void AddMissionReward(int missionIndex, int amount);
    void AddMiniGameReward(MiniGameType type, int softAmount, int softBonus, int hardAmount);
    /// 0 for one that is worth too little.
    int GetStuntPayment(const StuntData& stunt) const;
    void Pay(const StuntData& stunt);
    void OnSoftTransaction(const std::string& item, int amount);
    void OnHardTransaction(const std::string& item, int amount);

    /// Both as the adverts' own: nothing is called after the owner's life.
    void ShowInterstitial(const Life& owner, const std::string& placement, Action onComplete);
    bool ShowRewarded(const Life& owner, const std::string& placement, Action onReward, Action onCancel = {});

private:
    struct Paycheck
    {
        std::string Reason;
        ItemObject* Item;
        int Amount;
    };
    void OnReleased() { PayAfter(_data.releasePayDelay); }
    void OnHealed() { PayAfter(_data.healPayDelay); }
    void OnVanished() { PayAfter(_data.vanishPayDelay); }
    void PayAfter(float delay);
    Routine Paying(float delay);
    void PayNext();
    void Do(PaymentType type, const std::string& placement, Action step);

    GamePlayHandler& _root;
    GameMachine& _gameMachine;
    InventoryMachine& _inventoryMachine;
    EventMachine& _eventMachine;
    AdvertsProvider& _adverts;
    const PaycheckManagerData& _data;
    std::deque<Paycheck> _paychecks;
    Subscriptions _listeners;
};

} // namespace game
