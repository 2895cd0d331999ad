#include "progression/battlepass/bp_provider.h"

#include "platform/game.h"
#include "progression/battlepass/screen/bp_screen_presenter.h"
#include "progression/quests/daily_quests_provider.h"

namespace game
{

BpProvider::BpProvider(const BpServices& services, const BpServiceData& data)
    : _services(services), _dataProvider(*this, services, data),
      _timeChanged(_dataProvider.OnTimeChangedEvent.Subscribe([this] { OnTimeChanged(); }))
{
}

BpProvider::~BpProvider() = default;

void BpProvider::Initialize()
{
    _hasSeason = _dataProvider.HasActiveSeason();
    if (!_hasSeason)
        return;
    _services.dailyQuestsProvider.Initialize(_dataProvider);
    OnInitializedEvent.Raise();
}

void BpProvider::OnTimeChanged()
{
    // A season may begin while the game runs.
    if (!std::exchange(_hasSeason, _dataProvider.HasActiveSeason()) && _dataProvider.HasActiveSeason())
        Initialize();
    if (!_screen || &_screen->season() == _dataProvider.GetActiveSeason())
        return;
    // It shows a season that is over.
    const BattlePassScreenEvent shown = _screen->GetScreenEvent();
    _screen->Dispose();
    if (shown.Tab == TabName::Rewards)
        ShowRewards(shown.Placement);
    else
        ShowQuests(shown.Placement);
}

// ---- The screen

BpScreenPresenter* BpProvider::CreateScreen(const BpSeasonData& season)
{
    if (_screen)
        return nullptr;
    BpScreenView& view = _services.game.world().Instantiate(_dataProvider.GetData().screenTemplate);
    _screen = std::make_unique<BpScreenPresenter>(*this, season, view);
    _screenListeners.Add(_screen->OnScreenCreatedEvent.Subscribe(
        [this](const BattlePassScreenEvent& event) { OnScreenCreatedEvent.Raise(event); }));
    _screenListeners.Add(_screen->OnScreenChangedEvent.Subscribe(
        [this](const BattlePassScreenEvent& event) { OnScreenChangedEvent.Raise(event); }));
    _screenListeners.Add(_screen->OnScreenDisposedEvent, this, &BpProvider::OnScreenDisposed);
    return _screen.get();
}

void BpProvider::OnScreenDisposed(const BattlePassScreenEvent& event)
{
    // A listener may open the next screen.
    _screenListeners.Clear();
    const std::unique_ptr<BpScreenPresenter> closed = std::move(_screen);
    OnScreenDisposedEvent.Raise(event);
}

void BpProvider::ShowRewards(const BpSeasonData& season, const std::string& placement)
{
    if (BpScreenPresenter* const screen = CreateScreen(season))
        screen->ShowRewardsTab(placement);
}

void BpProvider::ShowQuests(const BpSeasonData& season, const std::string& placement)
{
    if (BpScreenPresenter* const screen = CreateScreen(season))
        screen->ShowQuestsTab(placement);
}

void BpProvider::ShowRewards(const std::string& placement)
{
    if (const BpSeasonData* const season = _dataProvider.GetActiveSeason())
        ShowRewards(*season, placement);
}

void BpProvider::ShowQuests(const std::string& placement)
{
    if (const BpSeasonData* const season = _dataProvider.GetActiveSeason())
        ShowQuests(*season, placement);
}

void BpProvider::IncrementXp(int amount)
{
    if (const BpSeasonData* const season = _dataProvider.GetActiveSeason())
        _dataProvider.IncrementXp(*season, amount);
}

} // namespace game
