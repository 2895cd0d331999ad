/*
 * Turns products, weapons and gifts into lines of text for the log. A product is read by way of
 * its first lot's main item, and the weapon table goes the other way, starting from each weapon
 * and looking for a product that sells it. Both tables are gathered in one string and logged in a
 * single call, whereas the chest amounts are counted first and then logged one by one.
 */
#include "devtools/printer.h"

#include "platform/base/text.h"
#include "platform/game.h"
#include "progression/rewards/gift_day_item.h"
#include "shop/products/products.h"

#include <algorithm>

namespace game
{
namespace
{

constexpr int Decimals = 2;

/// What the first lot is about; null for an unfinished product.
const PurchasableObject* MainItem(const ProductItemData& product)
{
    // The order of these tests matters: lots[0] may only be read once the list is known not to be
    // empty.
    return !product.lots.empty() && product.lots[0].mainItem && product.lots[0].mainItem->item
               ? product.lots[0].mainItem
               : nullptr;
}

} // namespace

std::string Printer::Print(const ProductItemData& product) const
{
    const PurchasableObject* const sold = MainItem(product);
    if (!sold)
        return {};
    const ItemObject& item = *sold->item;
    std::string line = Format("{0},{1},{2},{3},{4}", item.GetId(), item.itemNameID, item.GetNameTranslation(game()).text(),
                              item.rarity, sold->price);
    // The cast gives null for other kinds of item, so rows differ in length: five columns for a
    // plain item, eight for a weapon, seven for a vehicle.
    if (const auto* const weapon = dynamic_cast<const WeaponObject*>(&item))
        line += Format(",{0},{1},{2}", weapon->maxMagazineSize, ToText(weapon->timeBetweenShots, Decimals),
                       weapon->weaponDamage);
    if (const auto* const vehicle = dynamic_cast<const VehicleObject*>(&item))
        line += Format(",{0},{1}", vehicle->speed, vehicle->health);
    return line;
}

void Printer::PrintCsv()
{
    std::string table;
    for (const ProductItemData* const product : persistentItems)
    {
        if (const std::string line = Print(*product); !line.empty())
            table += line + "\n";
    }
    game().log().Info(table);
}

std::string Printer::PrintPower(const std::vector<ProductItemData*>& products,
                                const std::vector<WeaponObject*>& weapons) const
{
    std::string table;
    for (const WeaponObject* const weapon : weapons)
    {
        // The first product that sells the weapon wins, and a product without an item is passed
        // over.
        const auto found = std::ranges::find_if(products, [&](const ProductItemData* product) {
            const PurchasableObject* const sold = MainItem(*product);
            return sold && sold->item == weapon;
        });
        table += PrintForPower(*weapon, found != products.end() ? *found : nullptr) + "\n";
    }
    return table;
}

std::string Printer::PrintForPower(const WeaponObject& weapon, const ProductItemData* product) const
{
    // MainItem is not checked for null here, because PrintPower hands over a product only when its
    // main item is this weapon. A weapon without a product gets a dash and the price 0.
    return Format("{0},{1},{2},{3},{4},{5},{6},{7},{8},{9}", product ? NameOf(product->dashboardName) : "-",
                  weapon.assetName(), weapon.itemNameID, weapon.GetNameTranslation(game()).text(), weapon.rarity,
                  product ? MainItem(*product)->price : 0, weapon.weaponDamage, weapon.maxMagazineSize,
                  ToText(weapon.reloadDuration, Decimals), ToText(weapon.timeBetweenShots, Decimals));
}

void Printer::PrintPowerCsv() { game().log().Info(PrintPower(persistentItems, persistentWeapons)); }

void Printer::PrintChests()
{
    struct Amount
    {
        int value;
        int lines;
    };
    std::vector<Amount> amounts;
    for (const GiftDayItem* const gift : gifts)
    {
        for (const DayContent& content : gift->items)
        {
            if (!dynamic_cast<const ConsumableObject*>(content.item))
                continue;
            // Amounts stay in the order in which they first turn up: counts of 100, 50, 100 become
            // value 100 with count 2, then value 50 with count 1.
            const auto known = std::ranges::find(amounts, content.GetCount(), &Amount::value);
            if (known == amounts.end())
                amounts.push_back({content.GetCount(), 1});
            else
                ++known->lines;
        }
    }
    for (const Amount& amount : amounts)
        game().log().Info(Format("Value: {0}, Count: {1}", amount.value, amount.lines));
}

REFLECT(Printer, Component)
{
    FIELDS(Printer, persistentItems, persistentWeapons, gifts)
    type.Operation("PrintCsv", &Printer::PrintCsv);
    type.Operation("PrintPowerCsv", &Printer::PrintPowerCsv);
    type.Operation("PrintChests", &Printer::PrintChests);
}

} // namespace game
