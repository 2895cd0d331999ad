/*
 * Takes one run of a mission from Start to a single end. Start sets up places, targets, guards,
 * character and listeners, then lets the kind begin through StartMission. CompleteMission and
 * FailMission both pass through End, which takes all that down and lets only the first of them
 * through. Success then gives the items and may wait for the reward to be shown; failure resets
 * the kind's state.
 */
#include "missions/chain/mission_run.h"

#include "core/configuration/config_provider.h"
#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "missions/cast/mission_character_controller.h"
#include "missions/cast/mission_enemies_controller.h"
#include "missions/cast/mission_inventory_controller.h"
#include "missions/cast/missions_points.h"
#include "missions/chain/missions_handler.h"
#include "missions/chain/missions_service_data.h"
#include "platform/base/text.h"

#include <algorithm>

namespace game::Missions
{

MissionRun::MissionRun(const MissionContext& context, const game::AbstractMission& data)
    : _context(context), _data(data), _targets(std::make_shared<TargetList>(data.id))
{
    _targets->Single = false;
    _targets->Visible = false;
    _targets->DefaultOptions = {.MarkerType = data.useMarkers ? MapMarkerType::Target : MapMarkerType::None,
                                .AutoHide = data.hideCloseupMarkers,
                                .Highlight = false};
}

Phrase MissionRun::GetTitle() const { return Ln::Get(_context.root.game(), _data.title); }

Phrase MissionRun::GetCountedTitle(int done, int required) const
{
    // The qualified call skips overrides, so a kind whose own GetTitle calls this does not go
    // round in circles. With 1 required there is no counter.
    return required > 1 ? Strings::GetTitleWithCounter(_context.root.game(), _data.title, done, required)
                        : MissionRun::GetTitle();
}

void MissionRun::Start()
{
    // Comes first, because End ignores a mission that is not running, even one that ends within
    // StartMission.
    _state = State::Running;
    // Lists take only places that are switched on.
    SetObjects(true);
    FillTargets();
    for (const ItemObject* const item : _data.inventoryToRemove)
        _context.items.RemoveFromInventory(*item);
    for (const BotSpawnSettings& guard : _data.guards)
        _context.enemies.SpawnEnemy(GuardsGroup(), guard);
    if (_data.character != MissionCharacterId::None)
        CallCharacter();
    if (_data.failOnArrest)
        _listeners.Add(_context.gameMachine.arrestedState().OnEnterStateEvent, this, &MissionRun::FailMission);
    if (_data.failOnDeath)
        _listeners.Add(_context.gameMachine.killedState().OnEnterStateEvent, this, &MissionRun::FailMission);
    // Added even without autostart: UpdateTimer does nothing until somebody calls StartTimer.
    if (_data.limitedByTimer)
        _listeners.Add(_context.missions.OnUpdateLoopEvent, this, &MissionRun::UpdateTimer);
    // The kind begins last, when its targets, guards and listeners are in place.
    StartMission();
    if (_data.limitedByTimer && _data.timerAutostart)
        StartTimer();
}

void MissionRun::CompleteMission()
{
    // Whichever end comes first counts; a later one gives no items and raises no event.
    if (!End(State::Complete))
        return;
    if (ConfigProvider::config()->MissionsConfig->itemsReward)
    {
        for (const ItemCollection& items : _data.inventoryToAdd)
            _context.items.AddToInventory(items);
    }
    if (!_data.closingMission || _data.isSilent)
        return OnCompleteEvent.Raise();
    // The state is already Complete, so nothing can fail the mission while its reward is on show.
    OnClosingEvent.Raise(_data.reward);
    _context.root.StartRoutine(Closing(shared_from_this(), _context.missions.GetData().missionWithRewardCompleteDelay));
}

// Holds the run by value: the delay may outlast its other owners.
Routine MissionRun::Closing(std::shared_ptr<MissionRun> mission, float delay)
{
    co_await Seconds(delay);
    mission->OnCompleteEvent.Raise();
}

void MissionRun::FailMission()
{
    if (!End(State::Failed))
        return;
    // Before the event, so that whoever hears of the failure finds the state reset.
    ResetMissionState();
    OnFailEvent.Raise();
}

bool MissionRun::End(State state)
{
    if (!IsRunning())
        return false;
    // Changed before anything is taken down, so a call that comes back here meanwhile stops at the
    // check above.
    _state = state;
    StopListening();
    SetObjects(false);
    _targets->Release();
    _context.enemies.CancelEnemies(GuardsGroup());
    if (_data.character != MissionCharacterId::None)
        _context.characters.StopRole(_data.character);
    EndMission();
    return true;
}

std::string MissionRun::GuardsGroup() const { return Format("guards_{0}", _data.id); }

void MissionRun::CallCharacter()
{
    // A mission with a character has to name a meeting point, and with fast travel a destination
    // as well: both are dereferenced.
    _context.characters.ActivateCharacterBot(_data.character, *_data.meetingPointId, _data.id);
    if (_data.useFastTraveling && ConfigProvider::config()->MissionsConfig->fastTravel)
        _context.characters.SetCharacterFastTravel(_data.character, *_data.fastTravelingDestinationPointId,
                                                   _data.fastTravelingSpawnDistance, _data.fastTravelingErrorDistance,
                                                   _data.zones);
}

// ---- Places

void MissionRun::SetObjects(bool active)
{
    // The end switches these places off, whatever they were before the start. An id without a
    // place throws.
    for (const WorldId* const id : _data.objects)
        SetActive(_context.points.GetPoint(*id), active);
}

void MissionRun::FillTargets()
{
    for (const WorldId* const id : _data.targets)
        _targets->AddTarget(_context.points.GetPoint(*id));
    // Zones bring their own options, so they show as search areas even when useMarkers is off.
    for (const ZoneData& zone : _data.zones)
        _targets->AddTarget(
            _context.points.GetPoint(*zone.id),
            {.MarkerType = MapMarkerType::Searching, .Radius = zone.radius, .AutoHide = _data.hideCloseupMarkers});
}

void MissionRun::HideMapMarker(const WorldId& id)
{
    // Ids are compared by address. A place that is in neither list is left alone.
    if (std::ranges::count(_data.targets, &id) + std::ranges::count(_data.zones, &id, &ZoneData::id) > 0)
        _targets->Hide(_context.points.GetPoint(id));
}

// ---- The countdown

void MissionRun::StartTimer()
{
    // Later calls keep the first start time, so a running countdown cannot be prolonged.
    if (!std::exchange(_isTimerStarted, true))
        _timerStartTime = _context.root.game().clock().time();
}

void MissionRun::UpdateTimer()
{
    if (!_isTimerStarted)
        return;
    // With 60 seconds and a start at 100, the clock at 130 leaves 30. At 161 it is -1: listeners
    // are told 0, and then the mission fails.
    const float remaining = _data.timerTime - (_context.root.game().clock().time() - _timerStartTime);
    OnTimerUpdatedEvent.Raise(std::max(remaining, 0.f));
    if (remaining <= 0)
        FailMission();
}

} // namespace game::Missions
