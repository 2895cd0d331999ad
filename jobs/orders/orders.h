#pragma once

#include "core/helpers/min_max_value.h"
#include "core/helpers/selecting.h"
#include "core/word_ids.h"
#include "platform/data/phrase.h"
#include "platform/scene/scene.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game
{

class ColorValue;
class PlaceSettings;
class UnitSettings;
struct KitchenOrderRecipe;

ENUMERATION(OrderStatus, None, Completed, Failed)
ENUMERATION(OrderCancelReason, None, PlayerQuitVehicle, PlayerEnterHospital, PlayerEnterPrison, VehicleBroken, TimeOver)

// ---- What orders are drawn from. All of it stands in the settings of the jobs.

/// How hard an order is, as the player sees it.
class IDifficulty
{
public:
    virtual ~IDifficulty() = default;
    virtual WordIDs GetId() const = 0;
    virtual Color GetColor() const = 0;
    Phrase GetTitle(Game& game) const;
};

/// Orders that are equally hard.
struct OrderTier : IWeight, IDifficulty
{
    /// The first one counts.
    std::vector<WordIDs> titles;
    float weight = 0;
    ColorValue* color = nullptr;

    float GetWeight() const override { return weight; }
    WordIDs GetId() const override { return titles.empty() ? NoText : titles.front(); }
    Color GetColor() const override;
};

/// A tier of orders at the wheel: the more metres for a second or a dollar, the harder.
struct OrderDifficulty : OrderTier
{
    REFLECTED(OrderDifficulty)
    float distancePerSecond = 0;
    float distancePerDollar = 0;
};

/// How far an order leads, in metres.
struct OrderDistance : IWeight
{
    REFLECTED(OrderDistance)
    float weight = 0;
    float minDistance = 0;
    float maxDistance = 0;

    float GetWeight() const override { return weight; }
};

/// A reward for finishing an order in good time.
struct OrderBonus
{
    REFLECTED(OrderBonus)
    std::vector<WordIDs> titles;
    /// Share of the time that must be left, 0 to 1.
    float remainingTimePercent = 0;
    /// On the price.
    float multiplier = 0;
    int stars = 0;

    /// One of the titles.
    Phrase GetTitle(Game& game) const;
};

struct OrderDestination
{
    Handle<Object> Transform;
    const PlaceSettings* Place = nullptr;
};

// ---- Orders. They live on after their events, so everybody passes them as shared pointers.

/// What all orders have in common.
struct JobOrder
{
    JobOrder(std::string id, int price) : Id(std::move(id)), Price(price) {}

    /// Also of what the player sees to do.
    std::string Id;
    const IDifficulty* Difficulty = nullptr;
    int Price = 0;
    int Gold = 0;
    /// Seconds.
    float Time = 0;
    /// The tier reached, and what it pays.
    std::optional<game::OrderBonus> OrderBonus;
    int Bonus = 0;
    OrderCancelReason CancelReason = OrderCancelReason::None;
    OrderStatus Status = OrderStatus::None;

    void SetBonus(const game::OrderBonus& bonus);
    void UpdateStatus(OrderStatus status) { Status = status; }
    void UpdateStatus(OrderStatus status, OrderCancelReason cancelReason)
    {
        CancelReason = cancelReason;
        Status = status;
    }
};

/// A drive to a place.
struct Order : JobOrder
{
    using JobOrder::JobOrder;

    OrderDestination Destination;
    /// Metres from the start, as the crow flies.
    float Distance = 0;
};
using OrderPtr = std::shared_ptr<Order>;

/// A patient: to him, and with him to the hospital.
struct AmbulanceOrder
{
    Phrase Title;
    OrderPtr PickingOrder;
    /// The one that pays.
    OrderPtr DeliveringOrder;
    OrderCancelReason CancelReason = OrderCancelReason::None;

    // For both drives.
    void SetBonus(const OrderBonus& bonus);
    void UpdateStatus(OrderStatus status);
    void SetCancelReason(OrderCancelReason reason);
};
using AmbulanceOrderPtr = std::shared_ptr<AmbulanceOrder>;

/// A criminal, as the settings describe him.
struct HunterOrderTarget
{
    REFLECTED(HunterOrderTarget)
    UnitSettings* unit = nullptr;
    /// Seconds and money that he adds to the order.
    float killTime = 0;
    MinMaxValue killPrice;

    /// Another one at each call.
    int KillPrice(Random& random) const { return killPrice.RandomInt(random); }
};

/// A call of the police.
struct HunterOrder
{
    Phrase Title;
    OrderPtr Order;
    std::vector<HunterOrderTarget> Targets;

    void SetBonus(const OrderBonus& bonus) { Order->SetBonus(bonus); }
    void UpdateStatus(OrderStatus status) { Order->UpdateStatus(status); }
    void SetCancelReason(OrderCancelReason reason) { Order->CancelReason = reason; }
};
using HunterOrderPtr = std::shared_ptr<HunterOrder>;

/// A pizza.
struct KitchenOrder : JobOrder
{
    using JobOrder::JobOrder;

    const KitchenOrderRecipe* Recipe = nullptr;
};
using KitchenOrderPtr = std::shared_ptr<KitchenOrder>;

// What the player is paid for, in the order of any job: it has the difficulty, the bonus and the end of the whole.

inline const JobOrder& PaidOrder(const JobOrder& order) { return order; }
inline const JobOrder& PaidOrder(const AmbulanceOrder& order) { return *order.DeliveringOrder; }
inline const JobOrder& PaidOrder(const HunterOrder& order) { return *order.Order; }

} // namespace game
