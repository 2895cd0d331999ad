#pragma once

#include "shop/screen/unite_items.h"

namespace game
{

class IInteractionFeedbacks;
class ShopProvider;

/// Where a list of contents stands.
struct ContentPlace
{
    /// Shown and hidden; may be missing.
    Handle<Object> container;
    /// Takes the cells.
    Handle<Object> content;
    /// Takes more sections; missing for lists that have only one.
    Handle<Object> contentParent;
};

/// Lists what is inside a product.
class UniteContentPresenter
{
public:
    UniteContentPresenter(IInteractionFeedbacks& interactions, const ShopProvider& shopProvider, ContentPlace place)
        : _interactions(interactions), _shopProvider(shopProvider), _place(std::move(place))
    {
    }
    UniteContentPresenter(const UniteContentPresenter&) = delete;
    ~UniteContentPresenter() { DisposeView(); }

    void Populate(const PresentableProducts& items);
    /// Below what is there; nothing without items.
    void PopulateExtraSection(WordIDs title, const PresentableProducts& items);
    void Select(const IPresentableProduct& item);
    void Show() { SetActive(_place.container, true); }
    void Hide() { SetActive(_place.container, false); }
    void DisposeView();

    Event<UniteOfferContentItem&> OnItemSelectedEvent;

private:
    void AddCells(Object& parent, const PresentableProducts& items);
    void OnItemSelected(UniteOfferContentItem& cell);
    void OnClick(UniteOfferContentItem& cell);

    IInteractionFeedbacks& _interactions;
    const ShopProvider& _shopProvider;
    ContentPlace _place;
    std::vector<Handle<UniteOfferContentItem>> _items;
    std::vector<Handle<Object>> _sections;
};

} // namespace game
