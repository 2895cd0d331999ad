#include "progression/battlepass/screen/bp_entry_button.h"

#include "core/configuration/config_provider.h"
#include "core/texts/strings.h"
#include "progression/quests/quests_config.h"
#include "shop/products/products.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

BpEntryButtonPresenter::BpEntryButtonPresenter(BpProvider& provider, BpEntryButtonView& view)
    : _provider(provider), _data(provider.GetDataProvider()), _view(view)
{
    const auto update = [this] { UpdateButton(); };
    _listeners.Add(view.button->onClick.Subscribe([this] { _provider.ShowRewards(_view->placement); }));
    _listeners.Add(provider.OnInitializedEvent.Subscribe(update));
    _listeners.Add(provider.OnXpReceivedUIEvent, this, &BpEntryButtonPresenter::OnXpReceivedUI);
    _listeners.Add(
        _data.OnRewardReceivedEvent.Subscribe([update](int, const BpLevelData&, const GiftPickupItem&) { update(); }));
    _listeners.Add(_data.OnCountersChangedEvent.Subscribe(update));
    _listeners.Add(_data.OnXpChangedEvent.Subscribe([update](const BattlePassXpEvent&) { update(); }));
    // A season may end.
    _listeners.Add(_data.OnTimeChangedEvent.Subscribe(update));
    UpdateButton();
}

int BpEntryButtonPresenter::GetLevel(const BpSeasonData& season) const
{
    return _view->showCurrentLevel ? _data.GetCurrentLevelNum(season) : _data.GetNextLevelNum(season);
}

void BpEntryButtonPresenter::UpdateButton()
{
    const BpSeasonData* const season = _data.GetActiveSeason();
    SetActive(_view, season != nullptr);
    if (!season)
        return;
    if (!_level)
        _level = GetLevel(*season);
    UpdateProgressValue(*season, _data.GetCurrentLevelProgress(*season));
    SetActive(_view->alert, _data.HasRewardsAlert());
    if (_view->icon)
        _view->icon->SetSprite(season->product->icon());
    if (_view->levelCircle)
    {
        const BpServiceData& designs = _data.GetData();
        _view->levelCircle->SetSprite((_data.IsBattlePassFinished(*season) ? designs.progressLevelActiveDesign
                                                                           : designs.progressLevelInactiveDesign)
                                          .sprite);
    }
    if (_view->counter)
        _view->counter->SetText(_data.GetNextLevelXpCounter(*season));
}

void BpEntryButtonPresenter::UpdateProgressValue(const BpSeasonData& season, float progress)
{
    const int level = GetLevel(season);
    _view->progress->SetValue(progress);
    _view->level->SetText(_view->levelStyle == LevelStyle::Short ? Strings::GetBpLevelShort(level)
                                                                 : Strings::GetBpLevelFull(_view->game(), level));
}

void BpEntryButtonPresenter::OnXpReceivedUI()
{
    const BpSeasonData* const season = _data.GetActiveSeason();
    if (!season)
        return;
    const int level = GetLevel(*season);
    const bool isLevelUp = std::exchange(_level, level) != level;
    // Otherwise it has flown to where quests are paid.
    if (_provider.HasScreen() || !ConfigProvider::config()->QuestsConfig->autoReward)
        return;
    const auto runs = [](const Handle<AbstractRunnable>& animation) { return animation && animation->InProgress(); };
    const Handle<AbstractRunnable>& animation = isLevelUp ? _view->levelUpAnimation : _view->receiveXpAnimation;
    if (animation && !runs(_view->levelUpAnimation) && !runs(animation))
        animation->Run();
    _progress.Run(
        *_view->progress, _data.GetCurrentLevelProgress(*season),
        [this, season](float progress) { UpdateProgressValue(*season, progress); }, [this] { UpdateButton(); });
}

REFLECT(BpEntryButtonView, Component)
{
    FIELDS(BpEntryButtonView, placement, levelStyle, showCurrentLevel, button, level, progress, alert)
    OPTIONAL_FIELDS(BpEntryButtonView, icon, counter, levelCircle, receiveXpAnimation, levelUpAnimation)
}

} // namespace game
