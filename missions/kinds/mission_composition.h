#pragma once

#include "missions/chain/mission_run.h"

namespace game
{

class MissionCompositionData : public AbstractMission
{
    REFLECTED(MissionCompositionData)
public:
    std::vector<AbstractMission*> submissions;
};

} // namespace game

namespace game::Missions
{

/// Several missions, one after the other. When one fails all have to be done again.
class MissionComposition : public AbstractMission<MissionCompositionData>
{
public:
    MissionComposition(const MissionContext& context, const MissionCompositionData& data);

    // The player sees the one that he is at.
    Phrase GetTitle() const override { return _submission ? _submission->GetTitle() : MissionRun::GetTitle(); }
    TargetListPointer GetTargets() const override
    {
        return _submission ? _submission->GetTargets() : MissionRun::GetTargets();
    }
    MissionPtr GetNextSubmission() const override;
    bool HasTimer() const override { return Data.limitedByTimer || (_submission && _submission->HasTimer()); }

    void StopListening() override;
    void ResetMissionState() override;

private:
    void StartMission() override;
    void EndMission() override;
    void RunSubmission();
    void OnSubmissionUpdated(const std::string& stage);
    void OnSubmissionTimerUpdated(float remainingSeconds) { OnTimerUpdatedEvent.Raise(remainingSeconds); }
    void OnSubmissionComplete();
    void OnSubmissionFailed() { FailMission(); }

    std::vector<std::shared_ptr<MissionRun>> _submissions;
    std::size_t _index = 0;
    /// The one that runs, or the last one; null before the first.
    std::shared_ptr<MissionRun> _submission;
    Subscriptions _submissionListeners;
};

} // namespace game::Missions
