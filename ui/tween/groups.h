#pragma once

#include "ui/tween/abstract_runnable.h"

#include <vector>

namespace game
{

/// Several animations as one. It begins with the first of them.
class AniGroup : public AbstractRunnable
{
    REFLECTED(AniGroup)
public:
    void SetStartState() override;
    void SetFinishState() override;
    void Run() override;
    void Stop() override;

protected:
    /// After a run has begun with something to do.
    virtual void Begin() = 0;
    virtual void OnChildComplete() = 0;
    /// Of the children that it listens to; 0 until it is first used.
    int count() const { return _count; }

    std::vector<Handle<AbstractRunnable>> _animations;

private:
    void Initialize();
    void OnChildStarted();

    bool _isInitialized = false;
    int _count = 0;
    bool _onStarted = false;
};

/// One after the other.
class AniSequenceGroup : public AniGroup
{
    REFLECTED(AniSequenceGroup)
public:
    /// While some child has not been started yet.
    bool InProgress() const override { return _index < count(); }

protected:
    void Begin() override;
    void OnChildComplete() override;

private:
    /// Past the end until the first run.
    int _index = std::numeric_limits<int>::max();
};

/// All at once; complete with the last.
class AniParallelGroup : public AniGroup
{
    REFLECTED(AniParallelGroup)
public:
    bool InProgress() const override { return _run > 0; }

protected:
    void Begin() override;
    void OnChildComplete() override;

private:
    /// Still to complete.
    int _run = 0;
};

} // namespace game
