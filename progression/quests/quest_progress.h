#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>

namespace game
{

/// How far a quest is. Once it is finished nothing changes it.
class QuestProgress
{
public:
    QuestProgress(int playerCount, int targetCount) : _targetCount(targetCount)
    {
        SetPlayerCount(playerCount);
        _popValue = _playerCount;
    }

    void Increment(int amount) { SetPlayerCount(std::int64_t(_playerCount) + amount); }
    bool IsFinished() const { return _isFinished; }
    int GetTargetCount() const { return _targetCount; }
    int GetPlayerCount() const { return _playerCount; }
    /// What was shown last, from where an animation begins; from now on that is the present count.
    int GetPopValue() { return std::exchange(_popValue, _playerCount); }
    /// 0 to 1.
    float GetPercent() const { return _targetCount > 0 ? float(_playerCount) / float(_targetCount) : 1; }

private:
    void SetPlayerCount(std::int64_t count)
    {
        if (_isFinished)
            return;
        _playerCount = int(std::clamp<std::int64_t>(count, 0, std::max(_targetCount, 0)));
        _isFinished = _playerCount >= _targetCount;
    }

    int _targetCount;
    int _playerCount = 0;
    bool _isFinished = false;
    int _popValue = 0;
};

} // namespace game
