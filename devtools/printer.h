#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <string>
#include <vector>

namespace game
{

class GiftDayItem;
class ProductItemData;
class WeaponObject;

/// Writes what is sold and given into the log, as tables for who balances it.
class Printer : public Component
{
    REFLECTED(Printer)
public:
    std::vector<ProductItemData*> persistentItems;
    std::vector<WeaponObject*> persistentWeapons;
    std::vector<GiftDayItem*> gifts;

    void PrintCsv();
    void PrintPowerCsv();
    /// How many lines give each amount of money and its like.
    void PrintChests();

    /// Empty for a product that has no item yet.
    std::string Print(const ProductItemData& product) const;
    std::string PrintPower(const std::vector<ProductItemData*>& products,
                           const std::vector<WeaponObject*>& weapons) const;

private:
    /// `product` sells the weapon; none may.
    std::string PrintForPower(const WeaponObject& weapon, const ProductItemData* product) const;
};

} // namespace game
