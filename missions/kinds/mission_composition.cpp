#include "missions/kinds/mission_composition.h"

#include "missions/chain/missions_handler.h"

namespace game
{

REFLECT(MissionCompositionData, AbstractMission) { FIELDS(MissionCompositionData, submissions) }

} // namespace game

namespace game::Missions
{

MissionComposition::MissionComposition(const MissionContext& context, const MissionCompositionData& data)
    : AbstractMission(context, data)
{
    for (const game::AbstractMission* const submission : data.submissions)
        _submissions.push_back(context.missions.factory().Create(*submission));
}

void MissionComposition::StartMission()
{
    ResetMissionState();
    if (_submissions.empty())
        return CompleteMission();
    RunSubmission();
    OnStartedEvent.Raise();
}

void MissionComposition::RunSubmission()
{
    _submission = _submissions[_index];
    _submissionListeners.Clear();
    _submissionListeners.Add(_submission->OnUpdatedEvent, this, &MissionComposition::OnSubmissionUpdated);
    _submissionListeners.Add(_submission->OnCompleteEvent, this, &MissionComposition::OnSubmissionComplete);
    _submissionListeners.Add(_submission->OnFailEvent, this, &MissionComposition::OnSubmissionFailed);
    if (!Data.limitedByTimer)
        _submissionListeners.Add(_submission->OnTimerUpdatedEvent, this, &MissionComposition::OnSubmissionTimerUpdated);
    if (_index + 1 < _submissions.size())
        _submissions[_index + 1]->Announce();
    _submission->Start();
}

void MissionComposition::OnSubmissionUpdated(const std::string& stage)
{
    OnUpdatedEvent.Raise(_submission->GetID() + "_" + stage);
}

void MissionComposition::OnSubmissionComplete()
{
    const std::string complete = _submission->GetID();
    if (++_index == _submissions.size())
        return CompleteMission();
    RunSubmission();
    // The next one may have ended it all.
    if (IsRunning())
        OnUpdatedEvent.Raise(complete);
}

MissionPtr MissionComposition::GetNextSubmission() const
{
    return _submission && _index + 1 < _submissions.size() ? _submissions[_index + 1] : nullptr;
}

void MissionComposition::StopListening()
{
    MissionRun::StopListening();
    _submissionListeners.Clear();
    if (_submission)
        _submission->StopListening();
}

void MissionComposition::EndMission()
{
    if (_submission)
        _submission->Cancel();
}

void MissionComposition::ResetMissionState()
{
    for (const std::shared_ptr<MissionRun>& submission : _submissions)
        submission->ResetMissionState();
}

} // namespace game::Missions
