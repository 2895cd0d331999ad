#pragma once

#include "platform/base/events.h"
#include "vehicles/stunts/stunt_data.h"

namespace game
{

/// How far a stunt has come. Changes that make no sense from the present state are ignored.
class StateController
{
public:
    StuntState State() const { return _state; }
    void Start();
    void Complete();
    void Cancel();
    void Reset();

    Event<> OnStarted;
    Event<> OnComplete;
    Event<> OnCanceled;
    Event<> OnReset;

private:
    StuntState _state = StuntState::None;
};

/// Notices one kind of stunt, or several together.
class IStuntStrategy
{
public:
    virtual ~IStuntStrategy() = default;
    virtual StateController& GetStateController() = 0;
    virtual void Update(float deltaTime) = 0;
    virtual StuntData GetData() const = 0;
};

} // namespace game
