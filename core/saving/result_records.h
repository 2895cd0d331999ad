#pragma once

#include "core/names.h"
#include "platform/data/phrase.h"
#include "platform/picture/sprite.h"

#include <functional>
#include <string>

namespace game
{

struct AmbulanceOrder;
struct HunterOrder;
struct KitchenOrder;
struct Order;
struct OrderBonus;

ENUMERATION(MiniGameType, None = -1, Kitchen, Taxi, Ambulance, Hunter, Any, Collector)

/// A request to present a loot card: what to do when it is taken plainly, or with the bonus of an advert.
struct LootData
{
    /// Advert placement of the offer.
    std::string Placement;
    Phrase Title;
    const Sprite* Icon = nullptr;
    bool HasBonus = false;
    int Multiplier = 1;
    std::function<void()> OnComplete;
    std::function<void()> OnCompleteWithBonus;
    /// Gives it when no card can be shown any more.
    std::function<void()> OnUnseen;
};

/// The result of a finished job order.
struct OrderCompleteData
{
    game::MiniGameType MiniGameType = game::MiniGameType::None;
    int Price = 0;
    int Bonus = 0;
    int Gold = 0;
    /// Empty without a bonus.
    Phrase BonusTitle;
    int Stars = 0;

    /// The bonus may be null.
    static OrderCompleteData CreateFromBonus(Game& game, const OrderBonus* bonus);
    /// A plain order is a taxi ride.
    static OrderCompleteData CreateFromOrder(Game& game, const Order& order);
    static OrderCompleteData CreateFromOrder(Game& game, const KitchenOrder& order);
    static OrderCompleteData CreateFromOrder(Game& game, const HunterOrder& order);
    static OrderCompleteData CreateFromOrder(Game& game, const AmbulanceOrder& order);
};

} // namespace game
