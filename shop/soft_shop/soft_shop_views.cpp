/*
 * Builds the shop out of templates and carries clicks up to its owner. ShopView makes the
 * CategoriesView, which makes the tabs and, for each choice, a new ListView with its items. A
 * click goes through ChoiceView::OnItemClicked to the view's own callback, then to the parent,
 * which moves the selection, and at last to the handler. The views point to the handler, the
 * templates and the category providers without owning them, so these must live longer.
 */
#include "shop/soft_shop/soft_shop_views.h"

#include "platform/game.h"
#include "ui/widgets/popups.h"

namespace game::SoftShop
{
namespace
{

/// Raises what the owner listens to.
template <class... Args>
void Tell(const std::function<void(Args...)>& action, std::type_identity_t<Args>... args)
{
    // Calling an empty std::function throws, and the owner may leave any of them out. The types
    // come from the action alone, so a view is passed on by reference and not copied.
    if (action)
        action(args...);
}

} // namespace

// ---- Items

void ChoiceView::Init(const Sprite* icon, const std::function<void()>& onClickFeedback, std::function<void()> onClick)
{
    _onClickFeedback = onClickFeedback;
    _onClick = std::move(onClick);
    _icon->SetSprite(icon);
}

void ChoiceView::OnItemClicked()
{
    Tell(_onClickFeedback);
    Tell(_onClick);
}

void ItemView::Init(ItemData& data, const std::function<void()>& onClickFeedback, Action onClick)
{
    _data = &data;
    ChoiceView::Init(data.icon, onClickFeedback, [this, onClick = std::move(onClick)] { Tell(onClick, *this); });
    _price->SetText(std::to_string(data.price));
}

void ItemView::SetState(bool locked, bool secret)
{
    // At most one lock shows: secret goes before the price, and the price is either an advert or
    // money. All three are set each time, so that a lock from an earlier state goes off.
    _lockingSecret.Set(secret);
    _lockingRewarded.Set(!secret && locked && _data->rewarded);
    _lockingMoney.Set(!secret && locked && !_data->rewarded);
}

void ListView::Init(const ShopTemplate& parts, std::span<ItemData* const> items, const ShopEventHandler& handler)
{
    _views.clear();
    _handler = &handler;
    for (ItemData* const item : items)
    {
        ItemView& view = game().world().Instantiate(parts.item, &*_content);
        view.Init(*item, handler.OnClick, [this](ItemView& clicked) { OnClick(clicked); });
        _views.push_back(view);
        // Told after Init, so the owner can read the item's data and answer with SetState; the
        // list itself sets no lock.
        Tell(handler.OnUpdateItem, view);
    }
}

void ListView::OnClick(ItemView& view)
{
    for (const Handle<ItemView>& each : _views)
        each->SetSelected(each.get() == &view);
    Tell(_handler->OnSelectItem, view);
}

// ---- Categories

void CategoryView::Init(const CategoryDataProvider& data, const std::function<void()>& onClickFeedback, Action onClick)
{
    _data = &data;
    ChoiceView::Init(data.GetIcon(), onClickFeedback, [this, onClick = std::move(onClick)] { Tell(onClick, *this); });
}

void CategoriesView::Init(const ShopTemplate& parts, std::span<const CategoryDataProvider> categories,
                          const ShopEventHandler& handler)
{
    _template = &parts;
    _handler = &handler;
    for (const CategoryDataProvider& category : categories)
    {
        CategoryView& tab = game().world().Instantiate(parts.tab, &*_tabs);
        tab.Init(category, handler.OnClick, [this](CategoryView& clicked) { OnClick(clicked); });
        _views.push_back(tab);
    }
    // Opens the first tab as if it were clicked, so the owner hears OnSelectCategory while Init
    // still runs. The template and the handler must be set by then.
    if (!_views.empty())
        OnClick(*_views.front());
}

void CategoriesView::OnClick(CategoryView& view)
{
    for (const Handle<CategoryView>& tab : _views)
        tab->SetSelected(tab.get() == &view);
    Tell(_handler->OnSelectCategory, view);
    // Backwards, so that the indices still to come hold even if a child leaves at once.
    for (int i = _content->childCount(); i-- > 0;)
        _content->child(i).Destroy();
    // The vector from GetItems lives until the end of this statement. That is enough, since the
    // list keeps views and not the span.
    game().world().Instantiate(_template->list, &*_content).Init(*_template, view.GetData().GetItems(), *_handler);
}

// ---- The whole

void ShopView::Init(std::vector<CategoryDataProvider> categories, const ShopEventHandler& handler)
{
    // Stored before the tabs are made, because each tab points into this vector; it must not
    // change while they live.
    _categories = std::move(categories);
    _handler = &handler;
    game().world().Instantiate(_template.categories, &*_content).Init(_template, _categories, handler);
}

void ShopView::OnClose() { Tell(_handler->OnCloseShop); }

REFLECT_FIELDS(ShopTemplate, categories, tab, list, item)
REFLECT_FIELDS(ItemStateEvent, onActivate, onDeactivate)

REFLECT(ChoiceView, Component)
{
    type.Field("icon", &ChoiceView::_icon);
    type.Field("selection", &ChoiceView::_selection);
    type.Operation("OnItemClicked", &ChoiceView::OnItemClicked);
}

REFLECT(ItemView, ChoiceView)
{
    type.Field("price", &ItemView::_price);
    type.Field("lockingMoney", &ItemView::_lockingMoney);
    type.Field("lockingRewarded", &ItemView::_lockingRewarded);
    type.Field("lockingSecret", &ItemView::_lockingSecret);
}

REFLECT(ListView, Component) { type.Field("content", &ListView::_content); }

REFLECT(CategoryView, ChoiceView) {}

REFLECT(CategoriesView, Component)
{
    type.Field("tabs", &CategoriesView::_tabs);
    type.Field("content", &CategoriesView::_content);
}

REFLECT(ShopView, Component)
{
    type.Field("template", &ShopView::_template);
    type.Field("content", &ShopView::_content);
    type.Operation("OnClose", &ShopView::OnClose);
}

} // namespace game::SoftShop
