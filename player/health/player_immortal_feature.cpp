#include "player/health/player_immortal_feature.h"

#include "core/time/times.h"
#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "platform/game.h"

namespace game
{

PlayerImmortalFeature::PlayerImmortalFeature(Component& root, const PlayerImmortalSettings& data)
    : _clock(root.game().clock()), _data(data), _worker(root, *data.worker)
{
    _worker.SetProcessCallback([this]() -> Routine {
        Check();
        return {};
    });
}

void PlayerImmortalFeature::Init(PlayerHandler& playerHandler, EventMachine& eventMachine)
{
    _playerHandler = &playerHandler;
    _eventMachine = &eventMachine;
}

void PlayerImmortalFeature::AddListeners()
{
    _listeners.Add(_eventMachine->OnImmortalityStarted, this, &PlayerImmortalFeature::Start);
}

void PlayerImmortalFeature::Start()
{
    _active = true;
    _startTime = Times::UtcNowDateTimeSeconds(_clock);
    _percent = 1;
    OnUpdatedEvent.Raise(1);
    OnStartedEvent.Raise();
    _worker.Start();
    _playerHandler->SetImmortal(true);
    // Nobody would ever end it.
    if (!_worker.IsActive() || _data.duration <= 0)
        Finish();
}

void PlayerImmortalFeature::Check()
{
    const std::int64_t now = Times::UtcNowDateTimeSeconds(_clock);
    // The clock was put back: it counts from there.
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
    OnUpdatedEvent.Raise(0);
    OnFinishedEvent.Raise();
    _worker.Stop();
    _playerHandler->SetImmortal(false);
}

REFLECT(PlayerImmortalSettings, Asset) { FIELDS(PlayerImmortalSettings, worker, duration) }

} // namespace game
