/*
 * Shows the panel of a job while its state is active. Init must come before AddListeners, which
 * subscribes to the state that Init stores. Entering refreshes the level, resets the elements and
 * runs the logotype; leaving undoes the level's listeners.
 */
#include "jobs/job_screen.h"

#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/leveling_widget.h"

namespace game
{

void JobScreen::Init(BaseState& state, MasteringHandler& mastering)
{
    _state = &state;
    _levelingWidget->Init(mastering);
    PrepareElements();
}

void JobScreen::AddListeners()
{
    _listeners.Add(_state->OnEnterStateEvent, this, &JobScreen::OnEnterJob);
    _listeners.Add(_state->OnExitStateEvent, this, &JobScreen::OnExitJob);
}

void JobScreen::PrepareElements() { _logotypeShow->SetStartState(); }

void JobScreen::OnEnterJob()
{
    _levelingWidget->InitValues();
    _levelingWidget->AddListeners();
    PrepareElements();
    UpdateCanvas();
    _logotypeShow->Run();
}

void JobScreen::OnExitJob()
{
    _levelingWidget->RemoveListeners();
    UpdateCanvas();
}

// Both conditions are asked anew each time, so Resume after the end of the job does not bring the
// panel back.
void JobScreen::UpdateCanvas() { _canvas->SetEnabled(_state->isActive() && !_isPaused); }

void JobScreen::Pause()
{
    _isPaused = true;
    UpdateCanvas();
}

void JobScreen::Resume()
{
    _isPaused = false;
    UpdateCanvas();
}

REFLECT(JobScreen, Component)
{
    type.Field("canvas", &JobScreen::_canvas);
    type.Field("levelingWidget", &JobScreen::_levelingWidget);
    type.Field("logotypeShow", &JobScreen::_logotypeShow);
}

} // namespace game
