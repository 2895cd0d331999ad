#pragma once

#include "missions/chain/mission_context.h"
#include "missions/chain/mission_data.h"

namespace game::Missions
{

/// One run of a mission, with all that the kinds share: what stands in its data is put into the city at the start and
/// taken away at the end, and the run ends once, one way or the other. Kinds derive from AbstractMission below.
///
/// Runs are shared: whoever still shows one keeps it. Whoever started it keeps it for longer than it takes to end.
class MissionRun : public IMission, public std::enable_shared_from_this<MissionRun>
{
public:
    MissionRun(const MissionContext& context, const game::AbstractMission& data);

    std::string GetID() const override { return _data.id; }
    TargetListPointer GetTargets() const override { return _targets; }
    Phrase GetTitle() const override;
    MissionPtr GetNextSubmission() const override { return nullptr; }
    bool IsSilent() const override { return _data.isSilent; }
    bool HasTimer() const override { return _data.limitedByTimer; }
    bool IsFailed() const override { return _state == State::Failed; }
    bool IsDialogue() const override { return false; }

    /// The player can read its goal already, as the next one.
    virtual void Announce() {}
    /// Once. It may be over before this returns.
    void Start();
    void ForceComplete() { CompleteMission(); }
    void ForceFail() { FailMission(); }
    /// Ends it without a word: the mission of which it is a part has ended.
    void Cancel() { End(State::Failed); }
    /// The scene ends: it stays as it is and hears nothing more.
    virtual void StopListening() { _listeners.Clear(); }
    /// Takes back what the player has to get in the run. After a failure, and before a mission of which it is a part.
    virtual void ResetMissionState() {}

    Event<> OnStartedEvent;
    /// With the stage that it has reached.
    Event<const std::string&> OnUpdatedEvent;
    /// With the seconds that are left.
    Event<float> OnTimerUpdatedEvent;
    Event<> OnCompleteEvent;
    Event<> OnFailEvent;
    /// Complete, and about to be paid; OnCompleteEvent comes when that has been shown.
    Event<const MissionReward&> OnClosingEvent;

protected:
    /// The kind's own start; raises OnStartedEvent.
    virtual void StartMission() = 0;
    /// Takes out of the city what the kind has put there, however the run ends. It hears nothing any more.
    virtual void EndMission() {}

    void CompleteMission();
    void FailMission();
    bool IsRunning() const { return _state == State::Running; }
    /// The countdown, unless it runs already.
    void StartTimer();
    void HideMapMarker(const WorldId& id);
    /// With "1/3" behind it when there is more than one to count.
    Phrase GetCountedTitle(int done, int required) const;
    /// One more is done: tells the stage when there is more than one to count, and completes the mission with the last.
    void CountStep(int done, int required, const std::string& stage)
    {
        if (required > 1)
            OnUpdatedEvent.Raise(stage);
        if (done == required)
            CompleteMission();
    }

    const MissionContext& context() const { return _context; }
    /// Everything that the run hears; ends with it.
    Subscriptions& listeners() { return _listeners; }

private:
    enum class State
    {
        Created,
        Running,
        Complete,
        Failed,
    };

    /// False when it is over already.
    bool End(State state);
    void SetObjects(bool active);
    void FillTargets();
    /// The guards are no enemies of the kind's own.
    std::string GuardsGroup() const;
    void CallCharacter();
    void UpdateTimer();
    static Routine Closing(std::shared_ptr<MissionRun> mission, float delay);

    const MissionContext& _context;
    const game::AbstractMission& _data;
    const TargetListPointer _targets;
    State _state = State::Created;
    bool _isTimerStarted = false;
    /// Game seconds.
    float _timerStartTime = 0;
    Subscriptions _listeners;
};

/// The base of a kind, with the data of its own type.
template <std::derived_from<game::AbstractMission> TData>
class AbstractMission : public MissionRun
{
public:
    using Definition = TData;
    AbstractMission(const MissionContext& context, const TData& data) : MissionRun(context, data), Data(data) {}

protected:
    const TData& Data;
};

} // namespace game::Missions
