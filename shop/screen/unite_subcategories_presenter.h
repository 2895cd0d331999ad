#pragma once

#include "core/services/counters_provider.h"
#include "shop/screen/unite_items.h"

namespace game
{

class IInteractionFeedbacks;

/// A strip of categories to choose from. A single one needs none.
class UniteSubcategoriesPresenter
{
public:
    UniteSubcategoriesPresenter(IInteractionFeedbacks& feedbacks, CountersProvider& countersProvider,
                                const Handle<Object>& container, const Handle<UniteCategoryItem>& original)
        : _feedbacks(feedbacks), _countersProvider(countersProvider), _container(container), _template(original)
    {
    }
    UniteSubcategoriesPresenter(const UniteSubcategoriesPresenter&) = delete;
    ~UniteSubcategoriesPresenter() { DisposeView(); }

    void Populate(const std::vector<UniteShopCategoryData*>& categories);
    /// Lights up its button, or that of the category right above it, and ends their badges.
    void Select(const UniteShopCategoryData& category);
    void DisposeView();

    /// By the player.
    Event<UniteShopCategoryData&> OnCategorySelected;

private:
    void OnCategoryClicked(UniteCategoryItem& item);

    IInteractionFeedbacks& _feedbacks;
    CountersProvider& _countersProvider;
    Handle<Object> _container;
    Handle<UniteCategoryItem> _template;
    std::vector<Handle<UniteCategoryItem>> _items;
};

} // namespace game
