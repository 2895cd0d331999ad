#pragma once

#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

/// One of a list of the shop, of which the player chooses one.
class ListItem : public Component
{
    REFLECTED(ListItem)
public:
    Handle<Button> button;
    // Run only on a change.

    Handle<AbstractRunnable> selectedState;
    Handle<AbstractRunnable> deselectedState;

    void WhenEnabled() override { _clicks.Add(button->onClick, this, &ListItem::OnClick); }
    void WhenDisabled() override { _clicks.Clear(); }
    void SetSelected() { SetSelected(true, selectedState); }
    void SetDeselected() { SetSelected(false, deselectedState); }

protected:
    virtual void OnClick() = 0;

private:
    void SetSelected(bool isSelected, const Handle<AbstractRunnable>& state);

    bool _isSelected = false;
    Subscriptions _clicks;
};

/// Stands for some TData, and hears no click before it has any.
template <class TItem, class TData>
class ListItemOf : public ListItem
{
public:
    void Initialize(TData data) { _data = std::move(data); }
    const TData& GetData() const { return _data; }
    Event<TItem&> OnClickEvent;

protected:
    void OnClick() override
    {
        if (_data)
            OnClickEvent.Raise(static_cast<TItem&>(*this));
    }

private:
    TData _data{};
};

/// Makes of the items one that is chosen and others that are not.
template <class TItem>
void SelectOnly(const std::vector<Handle<TItem>>& items, const TItem& chosen)
{
    for (const Handle<TItem>& item : items)
        item.get() == &chosen ? item->SetSelected() : item->SetDeselected();
}

} // namespace game
