/*
 * Moves a wrapping index with two buttons, which are subscribed while the widget is enabled. Step
 * hands its result to SetIndex, which raises OnIndexChanged even when the number stays the same.
 */
#include "core/options_widget.h"

#include <algorithm>

namespace game
{

void OptionsWidget::WhenEnabled()
{
    _next->onClick.Add(this, &OptionsWidget::OnNext);
    _previous->onClick.Add(this, &OptionsWidget::OnPrevious);
}

void OptionsWidget::WhenDisabled()
{
    // Either button may be gone before the widget is disabled.
    if (_next)
        _next->onClick.Remove(this, &OptionsWidget::OnNext);
    if (_previous)
        _previous->onClick.Remove(this, &OptionsWidget::OnPrevious);
}

void OptionsWidget::SetIndex(int index)
{
    // Without options the upper bound is 0, since clamp needs it not to be below the lower one.
    _index = std::clamp(index, 0, std::max(_count - 1, 0));
    OnIndexChanged.Raise(_index);
}

void OptionsWidget::Step(int by)
{
    // Adding the count keeps the remainder from going negative: with 4 options, a step of -1 from
    // 0 gives 3. The check also avoids a division by 0.
    if (_count > 0)
        SetIndex((_index + by + _count) % _count);
}

REFLECT(OptionsWidget, Component)
{
    type.Field("previous", &OptionsWidget::_previous);
    type.Field("next", &OptionsWidget::_next);
}

} // namespace game
