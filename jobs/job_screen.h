#pragma once

#include "flow/machines/base_state.h"
#include "flow/pausable.h"
#include "platform/interface/ui.h"

namespace game
{

class AbstractRunnable;
class LevelingWidget;
class MasteringHandler;

/// What the panels of all jobs with orders have in common: they are seen during the job and show the player's level in it.
class JobScreen : public Component, public IPausable
{
    REFLECTED(JobScreen)
public:
    virtual void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    void Pause() override;
    void Resume() override;

protected:
    void Init(BaseState& state, MasteringHandler& mastering);
    /// Puts everything where it is when the job begins.
    virtual void PrepareElements();
    /// The job is over; the screen is no longer seen.
    virtual void OnExitJob();

    Subscriptions _listeners;

private:
    void OnEnterJob();
    void UpdateCanvas();

    Handle<Canvas> _canvas;
    Handle<LevelingWidget> _levelingWidget;
    Handle<AbstractRunnable> _logotypeShow;

    BaseState* _state = nullptr;
    bool _isPaused = false;
};

} // namespace game
