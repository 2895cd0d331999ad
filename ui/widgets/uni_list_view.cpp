/*
 * Keeps the list's records in step with the objects made from the template, as each change here
 * touches both. Models are compared by address and not read.
 */
#include "ui/widgets/uni_list_view.h"

#include "platform/game.h"

#include <algorithm>

namespace game
{

Object& UniListView::Create(const void* model, std::string_view type)
{
    // Remove finds its record by address alone, so each model may have one only.
    if (std::ranges::find(_items, model, &Item::model) != _items.end())
        throw std::invalid_argument("the list holds this model already");
    Object& item = game().world().Instantiate(*_itemTemplate, &object());
    _items.push_back({model, type, item});
    return item;
}

void UniListView::Remove(const void* model)
{
    const auto found = std::ranges::find(_items, model, &Item::model);
    if (found == _items.end())
        return;
    Destroy(found->object);
    _items.erase(found);
}

void UniListView::Clear()
{
    // Backwards, so that a child that leaves at once doesn't shift those still to come.
    for (int i = object().childCount(); i-- > 0;)
        object().child(i).Destroy();
    _items.clear();
    SetActive(_emptyMock, true);
}

REFLECT(UniListView, Component)
{
    type.Field("emptyMock", &UniListView::_emptyMock).Optional();
    type.Field("itemTemplate", &UniListView::_itemTemplate);
}

} // namespace game
