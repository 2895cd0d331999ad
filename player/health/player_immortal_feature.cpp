#include "player/health/player_immortal_feature.h"

#include "core/time/times.h"
#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "platform/game.h"

namespace game
{

PlayerImmortalFeature::PlayerImmortalFeature(Component& host, const PlayerImmortalSettings& settings)
    : _host(host), _data(settings), _worker(host, *settings.worker)
{
}

void PlayerImmortalFeature::Init(PlayerHandler& playerHandler, EventMachine& eventMachine)
{
    _playerHandler = &playerHandler;
    _eventMachine = &eventMachine;
    _worker.SetProcessCallback([this] { Check(); });
}

void PlayerImmortalFeature::AddListeners()
{
    _listeners.Add(_eventMachine->OnImmortalityStarted, this, &PlayerImmortalFeature::Start);
}

void PlayerImmortalFeature::Start()
{
    _active = true;
    _startTime = Times::UtcNowDateTimeSeconds(_host.game().clock());
    _percent = 1;
    OnUpdatedEvent.Raise(1);
    OnStartedEvent.Raise();
    _worker.Start();
    _playerHandler->SetImmortal(true);
    // Without anybody to end it, it would last for ever.
    if (!_worker.IsActive() || _data.duration <= 0)
        Finish();
}

void PlayerImmortalFeature::Check()
{
    // A clock that was put back begins the time anew.
    const std::int64_t now = Times::UtcNowDateTimeSeconds(_host.game().clock());
    _startTime = std::min(_startTime, now);
    _percent = 1 - std::min(float(now - _startTime) / float(_data.duration), 1.0f);
    if (_percent <= 0)
        Finish();
    else
        OnUpdatedEvent.Raise(_percent);
}

void PlayerImmortalFeature::Finish()
{
    _percent = 0;
    _active = false;
    _worker.Stop();
    // Before others hear of it: somebody else may want him immortal still.
    _playerHandler->SetImmortal(false);
    OnUpdatedEvent.Raise(0);
    OnFinishedEvent.Raise();
}

REFLECT(PlayerImmortalSettings, Asset) { FIELDS(PlayerImmortalSettings, worker, duration) }

} // namespace game
