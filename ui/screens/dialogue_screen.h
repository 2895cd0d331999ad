#pragma once

#include "flow/scenarios/dialogue_controller.h"
#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

#include <deque>

namespace game
{

class PlayerMachine;

ENUMERATION(DialogueAction, Hide, Show)
/// In progress while the panel comes or goes.
ENUMERATION(DialogueQueueState, Ready, Progress)
ENUMERATION(DialogueState, Hidden, Visible)

struct DialogueCommand
{
    DialogueAction Action = DialogueAction::Hide;
    WordIDs Title = NoText;
    WordIDs Text = NoText;
};

/// Shows what people say. Requests wait for the panel's animations, so that no line breaks into them.
class DialogueScreen : public Component
{
    REFLECTED(DialogueScreen)
public:
    void Init(PlayerMachine& playerMachine, DialogueController& dialogueController);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnShow(WordIDs title, WordIDs text, DialogueType) { Enqueue({DialogueAction::Show, title, text}); }
    void OnHide() { Enqueue({DialogueAction::Hide}); }
    void OnDialogueEntered(DialogueItem*);
    void OnDialogueLeft();
    void OnProgress(float share) { _dialogueProgress->SetValue(share); }
    void Enqueue(const DialogueCommand& command);
    void ProcessQueue();
    void ShowLine(const DialogueCommand& command);
    void OnShown();
    void OnHidden();

    Handle<AbstractRunnable> _showDialogue;
    Handle<AbstractRunnable> _hideDialogue;
    Handle<AbstractRunnable> _showDialogueInteractions;
    Handle<AbstractRunnable> _hideDialogueInteractions;
    Handle<Slider> _dialogueProgress;
    Handle<Label> _titleLabel;
    Handle<Label> _textLabel;
    Handle<Button> _nextButton;
    /// Below everything else, over the whole screen: a click anywhere does the same.
    Handle<Button> _anywhere;

    Handle<Canvas> _canvas;
    PlayerMachine* _playerMachine = nullptr;
    DialogueController* _dialogueController = nullptr;
    std::deque<DialogueCommand> _commands;
    DialogueQueueState _queueState = DialogueQueueState::Ready;
    DialogueState _dialogueState = DialogueState::Hidden;
    Subscriptions _listeners;
};

} // namespace game
