#pragma once

#include "flow/machines/base_state.h"

#include <optional>

namespace game
{

/// A run begins. Times are in seconds.
struct CollectorStartData
{
    /// So many end the run.
    int CurrentMaximum = 0;
    int PlayerRecord = 0;
    float TimeLimit = 0;
    /// Game time; moved on by every bonus.
    float StartTime = 0;
};

struct CollectorCollectData
{
    float BonusTime = 0;
    int Delta = 0;
};

struct CollectorFinishData
{
    int PlayerCount = 0;
    int PlayerRecord = 0;
    int PlayerRewardXp = 0;
    int PlayerRewardMoney = 0;
    /// Share of all, 0 to 1.
    float Progress = 0;
    bool IsRecord = false;
    bool IsTimeOut = false;
    bool IsLeave = false;
    float RemainingTime = 0;
};

/// A run for collectibles against the clock: begun, then finished, each once.
class CollectorState : public BaseState
{
public:
    using BaseState::BaseState;
    void OnEnterState() override;

    void OnStartCollecting(const CollectorStartData& data);
    void OnCollect(const CollectorCollectData& data);
    void OnFinishCollecting(const CollectorFinishData& data);

    /// None before the start.
    const std::optional<CollectorStartData>& StartData() const { return _startData; }
    int CollectedCount() const { return _collectedCount; }
    float RemainingTime() const;
    bool IsCollectingStarted() const { return _startData.has_value(); }
    bool IsCollectingFinished() const { return _finishData.has_value(); }
    bool IsCollectingActive() const { return IsCollectingStarted() && !IsCollectingFinished(); }
    bool IsAllCollected() const { return _startData && _collectedCount >= _startData->CurrentMaximum; }
    bool IsTimeOut() const { return IsCollectingActive() && RemainingTime() <= 0; }

    Event<const CollectorStartData&> OnStartCollectingEvent;
    Event<const CollectorCollectData&> OnCollectEvent;
    Event<const CollectorFinishData&> OnFinishCollectingEvent;

private:
    std::optional<CollectorStartData> _startData;
    std::optional<CollectorFinishData> _finishData;
    int _collectedCount = 0;
};

} // namespace game
