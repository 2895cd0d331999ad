#pragma once

#include "progression/discount/discount_offer_data.h"
#include "shop/products/products.h"

#include <memory>
#include <vector>

namespace game
{

/// An entry in the list of what is inside a product, an offer or a bundle.
class IPresentableProduct
{
public:
    virtual ~IPresentableProduct() = default;

    virtual bool IsLegendary() const = 0;
    /// Left out of the lists.
    virtual bool IsHiddenContent() const = 0;
    /// 0 for what is not counted, such as a weapon alone.
    virtual int GetCount() const = 0;
    virtual Phrase GetTitle(Game& game) const = 0;
    virtual const Sprite* GetIcon() const = 0;
    virtual ItemRarity GetRarity() const = 0;
    /// Null for what is no single item.
    virtual const Asset* GetMainItem() const = 0;
    virtual const Asset* GetExtraItem() const = 0;
    virtual int GetMainItemCount() const = 0;
    virtual int GetExtraItemCount() const = 0;
    virtual void SetMainItemCount(int count) = 0;
    virtual void SetExtraItemCount(int count) = 0;
};

/// Shared by the list that was made and the cells that show it.
using PresentableProducts = std::vector<std::shared_ptr<IPresentableProduct>>;

/// What both kinds share: their counts.
class CountedProduct : public IPresentableProduct
{
public:
    int GetExtraItemCount() const override { return _extraCount; }
    void SetMainItemCount(int count) override { _mainCount = count; }
    void SetExtraItemCount(int count) override { _extraCount = count; }

protected:
    int _mainCount = 0;
    int _extraCount = 0;
};

/// Things that are kept count 0, so that a weapon shows the number of its rounds.
class PresentableProductLotItem : public CountedProduct
{
public:
    explicit PresentableProductLotItem(const ProductLotData& lotData);

    bool IsLegendary() const override { return GetRarity() == ItemRarity::Legendary; }
    bool IsHiddenContent() const override;
    int GetCount() const override { return _mainCount + _extraCount; }
    Phrase GetTitle(Game& game) const override { return _lotData.Title(game); }
    const Sprite* GetIcon() const override { return _lotData.icon(); }
    ItemRarity GetRarity() const override;
    const Asset* GetMainItem() const override;
    const Asset* GetExtraItem() const override;
    int GetMainItemCount() const override { return _mainCount; }

private:
    const ProductLotData& _lotData;
};

class PresentableDiscountGiftItem : public CountedProduct
{
public:
    explicit PresentableDiscountGiftItem(const DiscountGiftItemData& giftData);

    bool IsLegendary() const override { return GetRarity() == ItemRarity::Legendary; }
    bool IsHiddenContent() const override { return false; }
    int GetCount() const override { return _extraCount > 0 ? _extraCount : _mainCount; }
    Phrase GetTitle(Game& game) const override;
    const Sprite* GetIcon() const override { return _giftData.icon(); }
    ItemRarity GetRarity() const override { return _giftData.rarity(); }
    const Asset* GetMainItem() const override;
    const Asset* GetExtraItem() const override;
    int GetMainItemCount() const override { return _extraCount > 0 ? 0 : _mainCount; }

private:
    const DiscountGiftItemData& _giftData;
};

class PresentableProductFactory
{
public:
    /// One entry for each, in their order. The lots belong to assets, which live as long as the run.
    PresentableProducts Create(const std::vector<ProductLotData>& products) const;
    PresentableProducts Create(const std::vector<DiscountGiftItemData*>& gifts) const;
};

} // namespace game
