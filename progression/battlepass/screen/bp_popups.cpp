#include "progression/battlepass/screen/bp_popups.h"

#include "core/texts/strings.h"
#include "progression/rewards/gift_day_item.h"

namespace game
{

BpRewardCollectPresenter::BpRewardCollectPresenter(BpDataProvider& data, BpRewardCollectView& view)
    : _data(data), _view(view)
{
    _listeners.Add(view.collectButton->onClick, this, &BpRewardCollectPresenter::OnCollect);
    _listeners.Add(data.OnRewardReceivedEvent, this, &BpRewardCollectPresenter::OnRewardReceived);
}

void BpRewardCollectPresenter::OnRewardReceived(int level, const BpLevelData& levelData, const GiftPickupItem& reward)
{
    _level = level;
    _levelData = &levelData;
    _reward = &reward;
    const GiftDayItem& gift = *reward.gift;
    const int amount = gift.GetGoldValue() > 0 ? gift.GetGoldValue() : gift.GetMoneyValue();
    _view->icon->SetSprite(gift.icon);
    _view->title->SetText(gift.IsResource() ? Strings::GetXMultiplier(amount) : gift.GetDescription(_view->game()));
    SetActive(_view, true);
}

void BpRewardCollectPresenter::OnCollect()
{
    SetActive(_view, false);
    _data.ClickCollect(_level, *_levelData, *_reward);
}

BpLevelUpgradedPresenter::BpLevelUpgradedPresenter(BpDataProvider& data, BpLevelUpgradedView& view)
    : _data(data), _view(view)
{
    _listeners.Add(view.continueButton->onClick, this, &BpLevelUpgradedPresenter::OnContinue);
    _listeners.Add(data.OnXpChangedEvent, this, &BpLevelUpgradedPresenter::OnXpChanged);
}

void BpLevelUpgradedPresenter::OnXpChanged(const BattlePassXpEvent& event)
{
    if (!event.IsUpgrade || !event.IsPurchase)
        return;
    _eventData = event;
    _view->level->SetText(Strings::GetBpLevelShort(event.Level));
    SetActive(_view, true);
}

void BpLevelUpgradedPresenter::OnContinue()
{
    SetActive(_view, false);
    _data.ClickLevelUpgradedContinue(_eventData);
}

} // namespace game
