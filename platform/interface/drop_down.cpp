#include "platform/interface/drop_down.h"

#include "platform/interface/widgets.h"

namespace platform
{

void DropDown::WhenCreated()
{
    for (int i = 0; i < int(_options.size()); ++i)
        AddItem(i);
    Show();
}

void DropDown::OnPointerClick(const Pointer&) { _list->SetActive(!_list->activeSelf()); }

void DropDown::AddOptions(std::span<const std::string> options)
{
    for (const std::string& option : options)
    {
        _options.push_back(option);
        AddItem(int(_options.size()) - 1);
    }
    Show();
}

void DropDown::AddItem(int number)
{
    Object& item = object().world().Instantiate(*_item, _list.get());
    item.FindDown<Label>(Inactive::Included)->SetText(_options[std::size_t(number)]);
    item.Find<Button>()->onClick.AddFor(life(), [this, number] {
        _list->SetActive(false);
        SetValue(number);
    });
    item.SetActive(true);
}

void DropDown::SetValue(int value)
{
    if (value == _value || value < 0 || value >= int(_options.size()))
        return;
    _value = value;
    Show();
    onValueChanged.Raise(value);
}

void DropDown::Show()
{
    if (!_options.empty())
        _label->SetText(_options[std::size_t(_value)]);
}

REFLECT(DropDown, Component)
{
    type.Field("options", &DropDown::_options);
    type.Field("value", &DropDown::_value);
    type.Field("label", &DropDown::_label);
    type.Field("list", &DropDown::_list);
    type.Field("item", &DropDown::_item);
    FIELDS(DropDown, onValueChanged)
}

} // namespace platform
