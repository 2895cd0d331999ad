#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <span>
#include <stdexcept>
#include <string>
#include <vector>

namespace game
{

/// Implemented by components on the template of a list: fills the item from what it stands for.
template <class TModel, class TContext = void>
class IListItemView
{
public:
    virtual ~IListItemView() = default;
    virtual void Init(TModel& model, TContext& context) = 0;
};

template <class TModel>
class IListItemView<TModel, void>
{
public:
    virtual ~IListItemView() = default;
    virtual void Init(TModel& model) = 0;
};

/// A copy of a template for each model, side by side below its own object. Models belong to the caller and are known
/// by their address.
class UniListView : public Component
{
    REFLECTED(UniListView)
public:
    template <class TModel>
    std::vector<Handle<Object>> Init(std::span<TModel* const> models)
    {
        Clear();
        std::vector<Handle<Object>> made;
        for (TModel* const model : models)
            made.push_back(Add(*model));
        return made;
    }
    /// The context is one for all items.
    template <class TModel, class TContext>
    std::vector<Handle<Object>> Init(std::span<TModel* const> models, TContext& context)
    {
        Clear();
        std::vector<Handle<Object>> made;
        for (TModel* const model : models)
            made.push_back(Add(*model, context));
        return made;
    }

    template <class TModel>
    Object& Add(TModel& model)
    {
        Object& item = Create(&model, TypeName<TModel>());
        if (const auto view = item.Find<IListItemView<TModel>>())
            view->Init(model);
        HideMock();
        return item;
    }
    template <class TModel, class TContext>
    Object& Add(TModel& model, TContext& context)
    {
        Object& item = Create(&model, TypeName<TModel>());
        if (const auto view = item.Find<IListItemView<TModel, TContext>>())
            view->Init(model, context);
        else if (const auto plain = item.Find<IListItemView<TModel>>())
            plain->Init(model);
        HideMock();
        return item;
    }

    template <class TModel>
    TModel& GetModel(const Object& item) const
    {
        for (const Item& listed : _items)
        {
            if (listed.object.get() == &item && listed.type == TypeName<TModel>())
                return *static_cast<TModel*>(const_cast<void*>(listed.model));
        }
        throw std::invalid_argument("List View doesn't contain item with certain model type (" +
                                    std::string(TypeName<TModel>()) + ")");
    }

    /// Those of its items that have one, in order.
    template <class T>
    std::vector<Handle<T>> GetList() const
    {
        std::vector<Handle<T>> found;
        for (const Item& item : _items)
        {
            if (const Handle<T> component = item.object ? item.object->Find<T>() : Handle<T>())
                found.push_back(component);
        }
        return found;
    }

    void Remove(const void* model);
    /// Also of what else lies below its object.
    void Clear();

private:
    struct Item
    {
        const void* model;
        std::string_view type;
        Handle<Object> object;
    };
    /// Throws for a model that is listed already.
    Object& Create(const void* model, std::string_view type);
    void HideMock() { SetActive(_emptyMock, false); }

    /// Seen after a fill without models.
    Handle<Object> _emptyMock;
    Handle<Object> _itemTemplate;
    /// In the order of adding.
    std::vector<Item> _items;
};

} // namespace game
