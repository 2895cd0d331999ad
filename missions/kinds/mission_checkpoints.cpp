#include "missions/kinds/mission_checkpoints.h"

#include "core/texts/ln.h"
#include "core/words.h"
#include "flow/damage/effects_handler.h"
#include "flow/game_play_handler.h"
#include "missions/cast/mission_item_pools.h"
#include "missions/cast/missions_points.h"
#include "missions/chain/missions_handler.h"
#include "navigation/map/mini_map_module.h"

namespace game
{

REFLECT(MissionCheckpointsData, AbstractMission) { FIELDS(MissionCheckpointsData, checkpoints, loopsCount, width) }

} // namespace game

namespace game::Missions
{
namespace
{

/// Seconds in which a gate notices who stands in it already.
constexpr float Noticing = 0.2f;

} // namespace

void MissionCheckpoints::StartMission()
{
    Object& start = *context().points.GetPoint(*Data.checkpoints);
    const int lap = start.childCount() + 1;
    const int count = Data.loopsCount > 0 ? Data.loopsCount * lap + 1 : lap;
    for (int i = 0; i < count; ++i)
        _positions.push_back(i % lap == 0 ? start : start.child(i % lap - 1));
    for (int i = 0; i < context().missions.GetData().countCheckpointsOnTrack; ++i)
    {
        const Gate& gate = _gates.emplace_back(context().itemPools.PoolTrackCheckpoint());
        gate->GetItem()->SetWidth(Data.width);
        gate->Hide();
        listeners().Add(gate->GetItem()->OnPlayerEnterEvent().Subscribe([this, i] { OnGatePassed(i); }));
    }
    PlaceGates();
    _startTime = context().root.game().clock().time();
    OnStartedEvent.Raise();
}

void MissionCheckpoints::EndMission()
{
    context().arrow.Deactivate();
    for (const Gate& gate : _gates)
        gate->Release();
    _gates.clear();
}

void MissionCheckpoints::OnGatePassed(int gate)
{
    // Whoever waits in the start from the last run drives through it anew.
    if (gate != _viewIndex || (_positionIndex == 0 && context().root.game().clock().time() < _startTime + Noticing))
        return;
    const Object& passed = *_positions[std::size_t(_positionIndex)];
    context().effectsHandler.PlayEffect(EffectName::TrackCheckpoint, passed.position(), passed.rotation());
    if (++_positionIndex == int(_positions.size()))
        return CompleteMission();
    const Handle<Object>& next = _positions[std::size_t(_positionIndex)];
    if (Distance(next->position(), passed.position()) >= context().missions.GetData().checkpointNavigationDistance)
        context().arrow.Activate(next);
    else
        context().arrow.Deactivate();
    PlaceGates();
}

void MissionCheckpoints::PlaceGates()
{
    const int count = int(_gates.size());
    if (_positionIndex == 0)
        return PlaceGate(_viewIndex, 0);
    if (_positionIndex == 1)
    {
        // These led to the start.
        GetTargets()->Release();
        if (Data.limitedByTimer)
            StartTimer();
        for (int i = 0; i < count; ++i)
            PlaceGate((_viewIndex + i) % count, 1 + i);
        return;
    }
    PlaceGate(_viewIndex, _positionIndex + count - 1);
    _viewIndex = (_viewIndex + 1) % count;
}

void MissionCheckpoints::PlaceGate(int gate, int position)
{
    const Gate& view = _gates[std::size_t(gate)];
    if (position >= int(_positions.size()))
        return view->Hide();
    const Object& place = *_positions[std::size_t(position)];
    view->GetItem()->SetTitle(GetGateTitle(position));
    view->GetTransform()->SetPose(place.position(), place.rotation());
    view->Show();
}

Phrase MissionCheckpoints::GetGateTitle(int position) const
{
    Game& game = context().root.game();
    const int number = position + 1;
    const int count = int(_positions.size());
    if (number == 1)
        return Ln::Get(game, WordIDs::track_start);
    if (number == count)
        return Ln::Get(game, WordIDs::track_finish);
    return Ln::Get(game, WordIDs::track_checkpoint, number, count);
}

} // namespace game::Missions
