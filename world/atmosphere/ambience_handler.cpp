/*
 * Fades the city's sound against that of the nearest producer around the player. The worker calls
 * CheckProducers, which scans for the two volumes, changes the second channel's clips if the place
 * is another and starts the fades. Leaving exploration silences both channels and sets _isMuted,
 * which makes the checks return at once until FadeIn clears it. Init comes first, since the
 * listeners and the checks go through the pointers it stores.
 */
#include "world/atmosphere/ambience_handler.h"

#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "world/atmosphere/day_night_cycle_handler.h"

namespace game
{

AmbienceHandler::AmbienceHandler(Component& host, AmbienceBindings& bindings, const AmbienceManagerData& data)
    : _host(host), _bindings(bindings), _data(data), _checkWorker(host, *data.checkWorker)
{
}

void AmbienceHandler::Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler,
                           DayNightCycleHandler& cycleHandler)
{
    _playerMachine = &playerMachine;
    _playerHandler = &playerHandler;
    _cycleHandler = &cycleHandler;
    _bindings.primaryAmbience.SetClips(*_data.defaultAmbience);
    _checkWorker.SetProcessCallback([this] { return CheckProducers(); });
}

void AmbienceHandler::AddListeners()
{
    ExplorationState& exploration = _playerMachine->explorationState();
    _listeners.Add(exploration.OnEnterStateEvent, this, &AmbienceHandler::OnExplorationEnter);
    _listeners.Add(exploration.OnExitStateEvent, this, &AmbienceHandler::OnExplorationExit);
}

AmbienceParameters AmbienceHandler::ScanAmbienceParameters() const
{
    const Vector3 position = _playerHandler->GetPosition();
    AmbienceParameters found;
    for (const Handle<AmbienceSoundProducer>& producer : _bindings.producers)
    {
        if (!producer)
            continue;
        const float distance = Distance(producer->object().position(), position);
        if (distance > producer->outerRadius || (found.HasSecondaryProducer && distance > found.Distance))
            continue;
        found.SecondaryProducer = producer;
        found.HasSecondaryProducer = true;
        found.Distance = distance;
    }
    float share = 0;
    if (const AmbienceSoundProducer* const producer = found.SecondaryProducer.get())
    {
        // At least a millimetre, so that equal radii do not divide by 0.
        const float band = std::max(producer->outerRadius - producer->innerRadius, 0.001f);
        // 1 up to the inner radius and 0 at the outer: with 35 and 90, 62.5 m gives 1 - 27.5 / 55
        // = 0.5.
        share = 1 - Clamp01((found.Distance - producer->innerRadius) / band);
        found.SecondaryVolume = share * producer->clips->GetVolume();
    }
    found.PrimaryVolume = (1 - share) * _data.defaultAmbience->GetVolume();
    return found;
}

Routine AmbienceHandler::CheckProducers()
{
    if (_isMuted)
        co_return;
    const AmbienceParameters found = ScanAmbienceParameters();
    const DayPeriod period = _cycleHandler->GetCurrentDayPeriod();
    AmbienceMixer& secondary = _bindings.secondaryAmbience;
    // Without a producer near, the old clips stay loaded, and coming back to the same place needs
    // no change.
    if (found.HasSecondaryProducer && found.SecondaryProducer != _secondaryProducer)
    {
        _secondaryProducer = found.SecondaryProducer;
        // The old clips must be silent before they are exchanged, or the change would be heard as
        // a cut.
        co_await secondary.FadeVolume(0, period, _data.instantFadeSpeed);
        if (found.SecondaryProducer)
            secondary.SetClips(*found.SecondaryProducer->clips);
        // A cut-scene may have begun meanwhile.
        if (_isMuted)
            co_return;
    }
    // Not awaited, so that both channels fade at the same time.
    StartFade(_bindings.primaryAmbience, found.PrimaryVolume);
    co_await secondary.FadeVolume(found.SecondaryVolume, period, _data.instantFadeSpeed);
}

void AmbienceHandler::StartFade(AmbienceMixer& mixer, float volume)
{
    _host.StartRoutine(mixer.FadeVolume(volume, _cycleHandler->GetCurrentDayPeriod(), _data.instantFadeSpeed));
}

void AmbienceHandler::OnExplorationExit()
{
    // A fade-in still under way would otherwise clear _isMuted at its end.
    _fadingIn.Stop();
    _isMuted = true;
    StartFade(_bindings.primaryAmbience, 0);
    StartFade(_bindings.secondaryAmbience, 0);
}

void AmbienceHandler::OnExplorationEnter()
{
    if (_isMuted)
        _fadingIn = _host.StartRoutine(FadeIn());
}

// Only the city's sound is brought back here; the second channel waits for the next check after
// _isMuted is cleared.
Routine AmbienceHandler::FadeIn()
{
    co_await _bindings.primaryAmbience.FadeVolume(_data.defaultAmbience->GetVolume(),
                                                  _cycleHandler->GetCurrentDayPeriod(), _data.instantFadeSpeed);
    _isMuted = false;
}

} // namespace game
