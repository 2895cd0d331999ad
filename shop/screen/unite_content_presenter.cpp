/*
 * Builds the cells for the contents of a product and keeps one of them chosen. Populate fills the
 * main list, and PopulateExtraSection may add titled lists after it. The cells of all the lists
 * share _items, so a choice in one list clears that in another.
 */
#include "shop/screen/unite_content_presenter.h"

#include "core/texts/ln.h"
#include "flow/scene_objects.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_shop_screen.h"

namespace game
{

void UniteContentPresenter::Populate(const PresentableProducts& items)
{
    // Removes the extra sections as well, so these have to be added after Populate.
    DisposeView();
    AddCells(*_place.content, items);
}

void UniteContentPresenter::PopulateExtraSection(WordIDs title, const PresentableProducts& items)
{
    if (items.empty() || !_place.contentParent)
        return;
    const ShopData& data = _shopProvider.GetData();
    Object& parent = *_place.contentParent;
    UniteOfferContentHeaderItem& header = parent.world().Instantiate(data.uniteOfferContentHeaderTemplate, &parent);
    header.title->SetText(Ln::Get(header.game(), title));
    Object& list = parent.world().Instantiate(*data.uniteOfferContentListTemplate, &parent);
    // Kept because they stand under contentParent, while DisposeView otherwise clears only the
    // children of content.
    _sections.insert(_sections.end(), {header.object(), list});
    AddCells(list, items);
}

void UniteContentPresenter::AddCells(Object& parent, const PresentableProducts& items)
{
    for (const std::shared_ptr<IPresentableProduct>& item : items)
    {
        if (item->IsHiddenContent())
            continue;
        UniteOfferContentItem& cell =
            parent.world().Instantiate(_shopProvider.GetData().uniteOfferContentTemplate, &parent);
        cell.Show(item, _shopProvider.GetData());
        cell.OnClickEvent.Add(this, &UniteContentPresenter::OnClick);
        _items.push_back(cell);
    }
}

void UniteContentPresenter::Select(const IPresentableProduct& item)
{
    for (const Handle<UniteOfferContentItem>& cell : _items)
    {
        // Compared by address, so it has to be an entry from the populated list itself.
        if (cell->GetPresentable().get() == &item)
            return OnItemSelected(*cell);
    }
}

void UniteContentPresenter::OnItemSelected(UniteOfferContentItem& cell)
{
    // The cells are switched before anyone hears of the choice.
    SelectOnly(_items, cell);
    OnItemSelectedEvent.Raise(cell);
}

void UniteContentPresenter::OnClick(UniteOfferContentItem& cell)
{
    OnItemSelected(cell);
    _interactions.PlayClickFeedback();
}

void UniteContentPresenter::DisposeView()
{
    for (const Handle<Object>& section : _sections)
        Destroy(section);
    _sections.clear();
    _items.clear();
    // The destructor comes through here too, when the content may already be gone.
    if (_place.content)
        SceneObjects::DeleteChildren(*_place.content);
}

} // namespace game
