#pragma once

#include "platform/data/bound_event.h"
#include "platform/interface/interface.h"

#include <span>

namespace platform
{

/// Shows one of several options; a click opens the list of all.
class DropDown : public Component, public PointerListener
{
    REFLECTED(DropDown)
public:
    void WhenCreated() override;
    void OnPointerClick(const Pointer&) override;

    /// Behind those that are there.
    void AddOptions(std::span<const std::string> options);
    /// The number of the option that is shown, from 0.
    int value() const { return _value; }
    void SetValue(int value);

    /// For each real change, whoever made it.
    BoundEvent<int> onValueChanged;

private:
    void AddItem(int number);
    void Show();

    std::vector<std::string> _options;
    int _value = 0;
    Handle<Label> _label;
    /// Off until it is opened.
    Handle<Object> _list;
    /// Copied into the list for each option: a button with a label somewhere below it.
    Handle<Object> _item;
};

} // namespace platform
