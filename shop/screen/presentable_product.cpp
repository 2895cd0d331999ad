/*
 * Presents shop lots and discount gifts through one interface, so that a list can show both alike.
 * The constructors work out the counts, and the factory makes one entry for each element. Entries
 * refer to their data and do not copy it, so the data must outlive them.
 */
#include "shop/screen/presentable_product.h"

#include "core/texts/ln.h"

namespace game
{

// ---- Lots

PresentableProductLotItem::PresentableProductLotItem(const ProductLotData& lotData) : _lotData(lotData)
{
    // A weapon with 60 consumable rounds as its extra item gives 0 and 60, so GetCount returns 60.
    // A missing item counts 0.
    const auto count = [](const PurchasableObject* item) {
        return item && item->item->IsConsumable() ? item->count : 0;
    };
    _mainCount = count(lotData.mainItem);
    _extraCount = count(lotData.extraItem);
}

bool PresentableProductLotItem::IsHiddenContent() const
{
    // The cast gives null for a missing main item as well, and such a lot is not hidden.
    const auto* const content = dynamic_cast<const IHiddenContent*>(GetMainItem());
    return content && content->IsHiddenContent();
}

ItemRarity PresentableProductLotItem::GetRarity() const
{
    return _lotData.mainItem ? _lotData.mainItem->item->rarity : ItemRarity::None;
}

const Asset* PresentableProductLotItem::GetMainItem() const
{
    return _lotData.mainItem ? _lotData.mainItem->item : nullptr;
}

const Asset* PresentableProductLotItem::GetExtraItem() const
{
    return _lotData.extraItem ? _lotData.extraItem->item : nullptr;
}

// ---- Gifts

PresentableDiscountGiftItem::PresentableDiscountGiftItem(const DiscountGiftItemData& giftData) : _giftData(giftData)
{
    // A gift of several items keeps both counts at 0 and has no main or extra item.
    if (!giftData.IsSingleItem())
        return;
    _mainCount = giftData.MainCount();
    _extraCount = giftData.ExtraCount();
}

Phrase PresentableDiscountGiftItem::GetTitle(Game& game) const { return Ln::Get(game, _giftData.title()); }

const Asset* PresentableDiscountGiftItem::GetMainItem() const
{
    return _giftData.IsSingleItem() ? _giftData.items.front().mainItem : nullptr;
}

const Asset* PresentableDiscountGiftItem::GetExtraItem() const
{
    return _giftData.IsSingleItem() ? _giftData.items.front().extraItem : nullptr;
}

// ---- Lists

PresentableProducts PresentableProductFactory::Create(const std::vector<ProductLotData>& products) const
{
    PresentableProducts items;
    // Taken by reference, because the entry points into this very vector.
    for (const ProductLotData& lot : products)
        items.push_back(std::make_shared<PresentableProductLotItem>(lot));
    return items;
}

PresentableProducts PresentableProductFactory::Create(const std::vector<DiscountGiftItemData*>& gifts) const
{
    PresentableProducts items;
    // None of the pointers may be null.
    for (const DiscountGiftItemData* const gift : gifts)
        items.push_back(std::make_shared<PresentableDiscountGiftItem>(*gift));
    return items;
}

} // namespace game
