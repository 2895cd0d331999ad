#include "progression/battlepass/bp_screen_presenter.h"

#include "progression/battlepass/bp_provider.h"

namespace game
{

BpScreenPresenter::BpScreenPresenter(BpProvider& provider, const BpSeasonData& season, BpScreenView& view)
    : _provider(provider), _season(season), _view(view)
{
    for (const Handle<Button>& button : view.closeButton)
        _listeners.Add(button->onClick, this, &BpScreenPresenter::Dispose);
    _listeners.Add(view.OnDisposedEvent, this, &BpScreenPresenter::Dispose);
    _listeners.Add(provider.GetDataProvider().OnTimeChangedEvent, this, &BpScreenPresenter::OnTimerChanged);
    view.title->SetText(provider.GetDataProvider().GetTitle(season));
    OnTimerChanged();
}

void BpScreenPresenter::OnTimerChanged()
{
    _view->timer->SetText(_provider.GetDataProvider().GetSeasonTimerText(_season));
}

void BpScreenPresenter::Open(const BattlePassScreenEvent& event)
{
    _screenEvent = event;
    OnScreenCreatedEvent.Raise(_screenEvent);
}

void BpScreenPresenter::Dispose()
{
    _listeners.Clear();
    if (_view)
        _view->Dispose();
    const BattlePassScreenEvent event = _screenEvent;
    OnScreenDisposedEvent.Raise(event);
}

} // namespace game
