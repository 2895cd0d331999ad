/*
 * Plays one dialogue tree at a time, giving each line its duration unless the next is asked for
 * sooner. StartDialogue sets the iterator going and starts the routine Running, which adds up
 * frame time and moves the iterator on; the iterator's events come back to OnStarted, OnNext and
 * OnComplete, which raise OnShow and OnHide and drive the player's cut-scene. A set _tree means
 * that a dialogue is in progress. End runs the completion action and completes the tree,
 * StopDialogue does neither.
 */
#include "flow/scenarios/dialogue_controller.h"

#include "flow/machines/player_machine.h"
#include "platform/game.h"

namespace game
{

void DialogueController::AddListeners()
{
    _listeners.Add(_dialogueIterator.OnStartedEvent, this, &DialogueController::OnStarted);
    _listeners.Add(_dialogueIterator.OnNextEvent, this, &DialogueController::OnNext);
    _listeners.Add(_dialogueIterator.OnCompleteEvent, this, &DialogueController::OnComplete);
    _listeners.Add(_playerMachine->cutSceneState().OnDialogueExitEvent, this, &DialogueController::OnCutSceneClosed);
}

void DialogueController::StartDialogue(std::shared_ptr<DialogueTree> tree, const Action& onStart, Action onComplete)
{
    if (!tree->HasItems())
        return;
    if (IsDialogueInProgress())
        End();
    _tree = tree;
    _onComplete = std::move(onComplete);
    _nextDialogueItemTrigger = false;
    _dialogueIterator.Start(tree->GetItems());
    if (onStart)
        onStart();
    tree->Start();
    // Whoever heard of the start may have stopped it.
    if (_tree == tree)
        _dialogueRoutine = _host.StartRoutine(Running());
}

void DialogueController::StopDialogue()
{
    // _tree is cleared first, so whoever reacts to the iterator's completion already finds no
    // dialogue in progress.
    if (!std::exchange(_tree, nullptr))
        return;
    _dialogueRoutine.Stop();
    _onComplete = {};
    _dialogueIterator.Complete();
}

Routine DialogueController::Running()
{
    float timer = 0;
    while (DialogueItem* const item = _dialogueIterator.GetCurrentItem())
    {
        co_await NextFrame();
        timer += _host.game().clock().frameTime();
        if (_hasCutScene)
            _playerMachine->ProgressDialogue(timer / item->GetDuration());
        if (timer >= item->GetDuration() || std::exchange(_nextDialogueItemTrigger, false))
        {
            // When the time has run out, the exchange above is not evaluated: a request made in
            // that same frame would stay set and cut the next line short too.
            _nextDialogueItemTrigger = false;
            timer = 0;
            _dialogueIterator.Next();
        }
    }
    End();
}

void DialogueController::End()
{
    // Stopped in the middle of its last frame.
    if (!_tree)
        return;
    _dialogueRoutine.Stop();
    _dialogueIterator.Complete();
    // Whoever hears of the end may start the next one.
    const std::shared_ptr<DialogueTree> tree = std::exchange(_tree, nullptr);
    // Taken out of the member before it runs, so a dialogue begun by this action keeps its own.
    if (const Action onComplete = std::exchange(_onComplete, {}))
        onComplete();
    tree->Complete();
}

void DialogueController::OnStarted(DialogueItem& item)
{
    // Who is not free to listen hears nothing.
    if (!_playerMachine->explorationState().isActive())
        return;
    _hasCutScene = true;
    _playerMachine->StartDialogueCutScene(&item);
    Show(item);
}

void DialogueController::OnNext(DialogueItem& item)
{
    if (!_playerMachine->cutSceneState().isActive())
        return;
    _playerMachine->ContinueDialogue(&item);
    Hide();
    Show(item);
}

void DialogueController::OnComplete()
{
    Hide();
    if (_hasCutScene)
        _playerMachine->FinishDialogueCutScene();
}

} // namespace game
