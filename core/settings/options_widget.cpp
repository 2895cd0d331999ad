/*
 * Moves an index through a number of options with two buttons and tells listeners the result.
 * Without options a step does nothing, and SetIndex gives 0.
 */
#include "core/settings/options_widget.h"

#include <algorithm>

namespace game
{

void OptionsWidget::WhenEnabled()
{
    _listeners.Add(_next->onClick, this, &OptionsWidget::OnNext);
    _listeners.Add(_previous->onClick, this, &OptionsWidget::OnPrevious);
}

void OptionsWidget::SetIndex(int index)
{
    _index = std::clamp(index, 0, std::max(_count - 1, 0));
    OnIndexChanged.Raise(_index);
}

void OptionsWidget::Step(int by)
{
    // Adding the count keeps the remainder from going negative: back from 0 with 3 options is (0 -
    // 1 + 3) % 3 = 2.
    if (_count > 0)
        SetIndex((_index + by + _count) % _count);
}

REFLECT(OptionsWidget, Component)
{
    type.Field("previous", &OptionsWidget::_previous);
    type.Field("next", &OptionsWidget::_next);
}

} // namespace game
