/*
 * Declares the views of the small shop, from the whole down to a single offer, and the callbacks
 * through which they report. ChoiceView holds what tabs and items share: a picture, a selected
 * state and a click. Each view gets its data by Init, which has to come before its other use, and
 * what it points to belongs to somebody else.
 */
#pragma once

#include "platform/data/bound_event.h"
#include "platform/interface/widgets.h"
#include "shop/soft_shop/soft_shop_data.h"

#include <functional>
#include <span>

namespace game
{

class IconTextWidget;

namespace SoftShop
{

// Named ahead, because the template holds handles to views that are defined further down.
class CategoriesView;
class CategoryView;
class ItemView;
class ListView;

/// Of which pieces a shop is built.
struct ShopTemplate
{
    REFLECTED(ShopTemplate)
    Handle<CategoriesView> categories;
    Handle<CategoryView> tab;
    Handle<ListView> list;
    Handle<ItemView> item;
};

/// What the views of a shop tell its owner, who outlives them. Any may be missing.
struct ShopEventHandler
{
    std::function<void()> OnCloseShop;
    std::function<void()> OnClick;
    // Raised for the first category, too, as soon as the shop is built, and before the list of
    // that category is made.
    std::function<void(CategoryView&)> OnSelectCategory;
    std::function<void(ItemView&)> OnSelectItem;
    // Raised once for each item view when its list is made. The place to call SetState.
    std::function<void(ItemView&)> OnUpdateItem;
    std::function<void(ItemView&)> OnBuyItem;
};

/// How something looks in one of its states.
struct ItemStateEvent
{
    REFLECTED(ItemStateEvent)
    BoundEvent<> onActivate;
    BoundEvent<> onDeactivate;

    // Keeps no state: each call raises one of the two, even if nothing has changed.
    void Set(bool active) { active ? onActivate.Raise() : onDeactivate.Raise(); }
};

/// A picture to choose among others of its kind.
class ChoiceView : public Component
{
    REFLECTED(ChoiceView)
public:
    void SetSelected(bool isSelected) { _selection.Set(isSelected); }
    void OnItemClicked();

protected:
    // Protected, since the derived views offer an Init of their own that hands the clicked view to
    // the callback.
    void Init(const Sprite* icon, const std::function<void()>& onClickFeedback, std::function<void()> onClick);

private:
    Handle<Image> _icon;
    ItemStateEvent _selection;
    // A copy, unlike the handler that the lists point to: replacing OnClick later does not reach
    // views that exist already.
    std::function<void()> _onClickFeedback;
    std::function<void()> _onClick;
};

// One offer with its price. It does not find out by itself whether it is locked; the owner tells
// it through SetState.
class ItemView : public ChoiceView
{
    REFLECTED(ItemView)
public:
    using Action = std::function<void(ItemView&)>;

    void Init(ItemData& data, const std::function<void()>& onClickFeedback, Action onClick);
    ItemData& GetData() const { return *_data; }
    void SetState(bool locked, bool secret);

private:
    Handle<IconTextWidget> _price;
    ItemStateEvent _lockingMoney;
    ItemStateEvent _lockingRewarded;
    ItemStateEvent _lockingSecret;
    ItemData* _data = nullptr;
};

/// What the chosen category offers.
class ListView : public Component
{
    REFLECTED(ListView)
public:
    void Init(const ShopTemplate& parts, std::span<ItemData* const> items, const ShopEventHandler& handler);

private:
    void OnClick(ItemView& view);

    Handle<Object> _content;
    std::vector<Handle<ItemView>> _views;
    const ShopEventHandler* _handler = nullptr;
};

class CategoryView : public ChoiceView
{
    REFLECTED(CategoryView)
public:
    using Action = std::function<void(CategoryView&)>;

    void Init(const CategoryDataProvider& data, const std::function<void()>& onClickFeedback, Action onClick);
    const CategoryDataProvider& GetData() const { return *_data; }

private:
    // Points into the vector that ShopView keeps.
    const CategoryDataProvider* _data = nullptr;
};

/// The tabs, and below them the list of the chosen one.
class CategoriesView : public Component
{
    REFLECTED(CategoriesView)
public:
    void Init(const ShopTemplate& parts, std::span<const CategoryDataProvider> categories,
              const ShopEventHandler& handler);

private:
    void OnClick(CategoryView& view);

    Handle<Object> _tabs;
    Handle<Object> _content;
    const ShopTemplate* _template = nullptr;
    std::vector<Handle<CategoryView>> _views;
    const ShopEventHandler* _handler = nullptr;
};

class ShopView : public Component
{
    REFLECTED(ShopView)
public:
    void Init(std::vector<CategoryDataProvider> categories, const ShopEventHandler& handler);
    void OnClose();

private:
    // Held by value; the CategoriesView keeps a pointer to it and takes the list from it at each
    // change of tab.
    ShopTemplate _template;
    Handle<Object> _content;
    std::vector<CategoryDataProvider> _categories;
    const ShopEventHandler* _handler = nullptr;
};

} // namespace SoftShop
} // namespace game
