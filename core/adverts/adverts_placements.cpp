/*
 * Builds placement names from a fixed prefix and the item, menu or game concerned. The texts are
 * keys, so changing a prefix splits one place into two in the reports.
 */
#include "core/adverts/adverts_placements.h"

#include "flow/inventory/items.h"
#include "platform/base/text.h"

namespace game
{

// An item "boat" with a target of 3 gives "skip_boat_3", so each target count is a place of its
// own.
std::string AdvertsPlacements::QuestSkipPlacement(const std::string& item, int targetCount)
{
    return Format("skip_{0}_{1}", item, targetCount);
}

std::string AdvertsPlacements::RentPlacement(const std::string& item) { return "rent_" + item; }

std::string AdvertsPlacements::SpawnWidgetPlacement(const std::string& item) { return "spawn_widget_" + item; }

std::string AdvertsPlacements::SpawnListPlacement(const std::string& item) { return "spawn_list_" + item; }

// For an item "boat" the splash offer gives "prol_offer_boat", the other case "prol_boat".
std::string AdvertsPlacements::RentProlongationPlacement(const std::string& item, bool isSplash)
{
    return (isSplash ? "prol_offer_" : "prol_") + item;
}

std::string AdvertsPlacements::CancelMiniOrder(const std::string& game)
{
    return Format("mini_{0}_order_cancel", game);
}

// Reads through `purchasable.item`, which must be set. The count is part of the name, so packs of
// different size are reported apart.
std::string AdvertsPlacements::AmmoReloadPlacement(const PurchasableObject& purchasable)
{
    return Format("reload_{0}_{1}", NameOf(purchasable.item->itemNameID), purchasable.count);
}

// Uses the name of the asset, so renaming the asset renames the placement.
std::string AdvertsPlacements::PurchaseProductPlacement(const Asset& product) { return "purch_" + product.assetName(); }

std::string AdvertsPlacements::UnlockProductPlacement(const Asset& product) { return "unlock_" + product.assetName(); }

std::string AdvertsPlacements::MenuPlacement(MenuType menuType) { return "menu_hide_" + NameOf(menuType); }

std::string AdvertsPlacements::Vote(const std::string& id, int clicks) { return Format("vote_{0}_{1}", id, clicks); }

std::string AdvertsPlacements::MiniGameRewardMultiply(MiniGameType miniGameType)
{
    return "mini_rewards_multiply_" + NameOf(miniGameType);
}

std::string AdvertsPlacements::MiniGameRewardsScreenClosed(MiniGameType miniGameType)
{
    return "mini_rewards_closed_" + NameOf(miniGameType);
}

} // namespace game
