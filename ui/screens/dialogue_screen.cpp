/*
 * Turns dialogue events into show and hide commands and works them off one at a time. Enqueue
 * stores a command, ProcessQueue takes the oldest and marks the queue busy, and OnShown or
 * OnHidden frees it and starts the next. The next button, the progress bar and the click area do
 * not wait in this queue: they follow the cut scene directly. Init must precede AddListeners,
 * which uses the pointers stored there.
 */
#include "ui/screens/dialogue_screen.h"

#include "core/texts/ln.h"
#include "flow/machines/player_machine.h"

namespace game
{

void DialogueScreen::Init(PlayerMachine& playerMachine, DialogueController& dialogueController)
{
    _canvas = object().Find<Canvas>();
    _playerMachine = &playerMachine;
    _dialogueController = &dialogueController;
    // The start of a showing animation and the end of a hiding one are both the hidden look, which
    // fits the initial _dialogueState.
    _showDialogue->SetStartState();
    _hideDialogueInteractions->SetFinishState();
}

void DialogueScreen::AddListeners()
{
    CutSceneState& cutScene = _playerMachine->cutSceneState();
    _listeners.Add(_dialogueController->OnShow, this, &DialogueScreen::OnShow);
    _listeners.Add(_dialogueController->OnHide, this, &DialogueScreen::OnHide);
    _listeners.Add(cutScene.OnDialogueEnterEvent, this, &DialogueScreen::OnDialogueEntered);
    _listeners.Add(cutScene.OnDialogueExitEvent, this, &DialogueScreen::OnDialogueLeft);
    _listeners.Add(cutScene.OnProgressDialogueEvent, this, &DialogueScreen::OnProgress);
    // Both buttons call the controller directly; the text changes when the controller raises
    // OnShow.
    for (const Handle<Button>& button : {_nextButton, _anywhere})
        _listeners.Add(button->onClick, _dialogueController, &DialogueController::NextDialogueItem);
    // The ends of these two animations free the queue. Without them it would stay busy after the
    // first line.
    _listeners.Add(_showDialogue->events().onComplete, this, &DialogueScreen::OnShown);
    _listeners.Add(_hideDialogue->events().onComplete, this, &DialogueScreen::OnHidden);
}

void DialogueScreen::OnDialogueEntered(DialogueItem*)
{
    _dialogueProgress->SetValue(0);
    _showDialogueInteractions->Run();
    SetActive(_anywhere, true);
}

void DialogueScreen::OnDialogueLeft()
{
    _hideDialogueInteractions->Run();
    SetActive(_anywhere, false);
}

void DialogueScreen::Enqueue(const DialogueCommand& command)
{
    _commands.push_back(command);
    ProcessQueue();
}

void DialogueScreen::ProcessQueue()
{
    // A command that arrives during an animation stays queued. If Show A, Hide and Show B come at
    // once, A starts and two wait; when A is up the hiding runs, and B follows after it.
    if (_queueState == DialogueQueueState::Progress || _commands.empty())
        return;
    const DialogueCommand command = _commands.front();
    _commands.pop_front();
    // Set before anything runs, because the branches below may reach OnShown or OnHidden at once,
    // which set it back to Ready and come in here again.
    _queueState = DialogueQueueState::Progress;
    if (command.Action == DialogueAction::Show)
        ShowLine(command);
    else if (_dialogueState == DialogueState::Visible)
        _hideDialogue->Run();
    else
        OnHidden();
}

void DialogueScreen::ShowLine(const DialogueCommand& command)
{
    _canvas->SetEnabled(true);
    _titleLabel->SetText(Ln::Get(game(), command.Title));
    _textLabel->SetText(Ln::Get(game(), command.Text));
    // A visible panel only gets new text. No animation runs whose end could free the queue, so
    // OnShown is called by hand, as OnHidden is for a panel that is hidden already.
    if (_dialogueState == DialogueState::Visible)
        OnShown();
    else
        _showDialogue->Run();
}

void DialogueScreen::OnShown()
{
    _queueState = DialogueQueueState::Ready;
    _dialogueState = DialogueState::Visible;
    ProcessQueue();
}

void DialogueScreen::OnHidden()
{
    _queueState = DialogueQueueState::Ready;
    _dialogueState = DialogueState::Hidden;
    // Must come before ProcessQueue: a waiting Show switches the canvas on again, and in the
    // reverse order its line would vanish.
    _canvas->SetEnabled(false);
    ProcessQueue();
}

REFLECT(DialogueScreen, Component)
{
    type.Field("showDialogue", &DialogueScreen::_showDialogue);
    type.Field("hideDialogue", &DialogueScreen::_hideDialogue);
    type.Field("showDialogueInteractions", &DialogueScreen::_showDialogueInteractions);
    type.Field("hideDialogueInteractions", &DialogueScreen::_hideDialogueInteractions);
    type.Field("dialogueProgress", &DialogueScreen::_dialogueProgress);
    type.Field("titleLabel", &DialogueScreen::_titleLabel);
    type.Field("textLabel", &DialogueScreen::_textLabel);
    type.Field("nextButton", &DialogueScreen::_nextButton);
    type.Field("anywhere", &DialogueScreen::_anywhere);
}

} // namespace game
