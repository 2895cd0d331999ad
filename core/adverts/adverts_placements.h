/*
 * Declares stateless functions that turn an item, product, menu or mini-game into the placement
 * text handed to the adverts code.
 */
#pragma once

#include "core/saving/result_records.h"
#include "vehicles/menu_type.h"

#include <string>

namespace game
{

// Taken by reference alone, so this header does not need the full type.
class PurchasableObject;

/// Names of the places from which adverts are asked for. Reports are sorted by them.
class AdvertsPlacements
{
public:
    static std::string QuestSkipPlacement(const std::string& item, int targetCount);
    static std::string RentPlacement(const std::string& item);
    static std::string SpawnWidgetPlacement(const std::string& item);
    static std::string SpawnListPlacement(const std::string& item);
    // `isSplash` selects between two prefixes, which keeps the two kinds of offer apart in the
    // reports.
    static std::string RentProlongationPlacement(const std::string& item, bool isSplash);
    static std::string CancelMiniOrder(const std::string& game);
    // The purchasable must have its item set, since the name is read from it.
    static std::string AmmoReloadPlacement(const PurchasableObject& purchasable);
    static std::string PurchaseProductPlacement(const Asset& product);
    static std::string UnlockProductPlacement(const Asset& product);
    static std::string MenuPlacement(MenuType menuType);
    static std::string Vote(const std::string& id, int clicks);
    static std::string MiniGameRewardMultiply(MiniGameType miniGameType);
    static std::string MiniGameRewardsScreenClosed(MiniGameType miniGameType);
};

} // namespace game
