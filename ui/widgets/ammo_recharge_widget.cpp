/*
 * Shows how much ammunition is on offer and passes clicks on the button to its own event. The two
 * animations and the click subscription last from enabling to disabling, while Init only writes
 * the text.
 */
#include "ui/widgets/ammo_recharge_widget.h"

#include "core/texts/strings.h"
#include "flow/inventory/items.h"
#include "platform/interface/widgets.h"

namespace game
{

void AmmoRechargeWidget::Init(const PurchasableObject& purchasable)
{
    _ammoCountText->SetText(Strings::GetPositiveSignedCount(purchasable.count));
}

void AmmoRechargeWidget::WhenEnabled()
{
    _colorRunnable->Run();
    _sizeRunnable->Run();
    _clicks.Add(_chargeButton->onClick, this, &AmmoRechargeWidget::OnClick);
}

void AmmoRechargeWidget::WhenDisabled()
{
    _colorRunnable->Stop();
    _sizeRunnable->Stop();
    // Matches the Add in WhenEnabled; if it were left out, one click would raise the event twice
    // after the widget had been switched off and on.
    _clicks.Clear();
}

REFLECT(AmmoRechargeWidget, Component)
{
    type.Field("ammoCountText", &AmmoRechargeWidget::_ammoCountText);
    type.Field("chargeButton", &AmmoRechargeWidget::_chargeButton);
    type.Field("colorRunnable", &AmmoRechargeWidget::_colorRunnable);
    type.Field("sizeRunnable", &AmmoRechargeWidget::_sizeRunnable);
}

} // namespace game
