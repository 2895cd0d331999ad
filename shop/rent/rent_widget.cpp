#include "shop/rent/rent_widget.h"

#include "core/texts/strings.h"
#include "shop/rent/rent_provider.h"

namespace game
{

// ---- How much and how long

void RentWidget::AddListeners()
{
    _listeners.Add(_rentProvider->OnCountChangedEvent, this, &RentWidget::OnCountChanged);
    _listeners.Add(_rentProvider->OnRemainingTimeChangedEvent, this, &RentWidget::OnRemainingTimeChanged);
}

void RentWidget::OnCountChanged(int count)
{
    _title->SetText(Strings::GetRentedCountTitle(game(), count));
    const bool isVisible = count > 0;
    if (std::exchange(_visible, isVisible) != isVisible)
        (isVisible ? _showWidget : _hideWidget)->Run();
    else if (isVisible && !_alerted)
        _triggerWidget->Run();
}

void RentWidget::OnRemainingTimeChanged(float share)
{
    _slider->SetValue(share);
    const bool isShort = share <= _rentProvider->GetAlertPercent();
    if (std::exchange(_alerted, isShort) == isShort)
        return;
    if (isShort)
    {
        _alertStateWidget->Run();
    }
    else
    {
        _alertStateWidget->Stop();
        _idleStateWidget->Run();
    }
}

// ---- For longer

void RentExtendWidget::AddListeners()
{
    _listeners.Add(_rentProvider->OnAlertItemChangedEvent.Subscribe([this](const RentPtr&) { Refresh(); }));
    _listeners.Add(_extendButton->onClick, this, &RentExtendWidget::OnExtend);
}

void RentExtendWidget::Refresh()
{
    // Off, it would not be seen, and comes back by WhenEnabled.
    if (!_rentProvider || !object().active())
        return;
    const RentPtr& item = _rentProvider->GetAlertItem();
    const bool wasVisible = std::exchange(_visible, item != nullptr);
    if (item)
    {
        _icon->SetSprite(item->GetIcon());
        (wasVisible ? _triggerRunnable : _showRunnable)->Run();
    }
    else if (wasVisible)
        _hideRunnable->Run();
}

void RentExtendWidget::WhenDisabled()
{
    _visible = false;
    _hideRunnable->SetFinishState();
}

void RentExtendWidget::OnExtend()
{
    if (const RentPtr item = _rentProvider->GetAlertItem())
        _rentProvider->TryProlongation(item, false);
}

REFLECT(RentWidget, Component)
{
    type.Field("slider", &RentWidget::_slider);
    type.Field("title", &RentWidget::_title);
    type.Field("showWidget", &RentWidget::_showWidget);
    type.Field("hideWidget", &RentWidget::_hideWidget);
    type.Field("triggerWidget", &RentWidget::_triggerWidget);
    type.Field("alertStateWidget", &RentWidget::_alertStateWidget);
    type.Field("idleStateWidget", &RentWidget::_idleStateWidget);
}

REFLECT(RentExtendWidget, Component)
{
    type.Field("icon", &RentExtendWidget::_icon);
    type.Field("extendButton", &RentExtendWidget::_extendButton);
    type.Field("showRunnable", &RentExtendWidget::_showRunnable);
    type.Field("hideRunnable", &RentExtendWidget::_hideRunnable);
    type.Field("triggerRunnable", &RentExtendWidget::_triggerRunnable);
}

} // namespace game
