#include "shop/screen/unite_subcategories_presenter.h"

#include "core/texts/ln.h"
#include "flow/scene_objects.h"
#include "shop/screen/unite_shop_screen.h"

#include <algorithm>

namespace game
{

void UniteSubcategoriesPresenter::Populate(const std::vector<UniteShopCategoryData*>& categories)
{
    DisposeView();
    if (categories.size() < 2)
        return;
    for (UniteShopCategoryData* const category : categories)
    {
        UniteCategoryItem& item = _container->world().Instantiate(_template, _container.get());
        item.Initialize(category);
        item.object().SetName(category->assetName());
        if (item.title)
            item.title->SetText(Ln::Get(item.game(), category->title));
        if (item.icon)
            item.icon->SetSprite(category->icon);
        item.OnClickEvent.Add(this, &UniteSubcategoriesPresenter::OnCategoryClicked);
        _items.push_back(item);
        _countersProvider.CreatePartlyCounter(*item.counter, category->assetName());
    }
}

void UniteSubcategoriesPresenter::Select(const UniteShopCategoryData& category)
{
    for (const Handle<UniteCategoryItem>& item : _items)
    {
        const UniteShopCategoryData& own = *item->GetData();
        if (&own != &category && std::ranges::find(own.subcategories, &category) == own.subcategories.end())
        {
            item->SetDeselected();
            continue;
        }
        item->SetSelected();
        _countersProvider.WatchByLastId(category.assetName());
    }
}

void UniteSubcategoriesPresenter::OnCategoryClicked(UniteCategoryItem& item)
{
    UniteShopCategoryData& category = *item.GetData();
    Select(category);
    OnCategorySelected.Raise(category);
    _feedbacks.PlayClickFeedback();
}

void UniteSubcategoriesPresenter::DisposeView()
{
    _items.clear();
    if (_container)
        SceneObjects::DeleteChildren(*_container);
}

} // namespace game
