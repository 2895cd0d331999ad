#include "shop/rent/rent_widget.h"

#include "core/texts/strings.h"
#include "shop/rent/rent_provider.h"

namespace game
{

void RentWidget::AddListeners()
{
    _listeners.Add(_rentProvider->OnCountChangedEvent, this, &RentWidget::OnCountChanged);
    _listeners.Add(_rentProvider->OnRemainingTimeChangedEvent, this, &RentWidget::OnRemainingTimeChanged);
}

void RentWidget::OnCountChanged(int count)
{
    if (count > 0 && object().activeSelf() && !_alerted)
        _triggerWidget->Run();
    object().SetActive(count > 0);
    _title->SetText(Strings::GetRentedCountTitle(game(), count));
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

REFLECT(RentWidget, Component)
{
    type.Field("slider", &RentWidget::_slider);
    type.Field("title", &RentWidget::_title);
    type.Field("triggerWidget", &RentWidget::_triggerWidget);
    type.Field("alertStateWidget", &RentWidget::_alertStateWidget);
    type.Field("idleStateWidget", &RentWidget::_idleStateWidget);
}

} // namespace game
