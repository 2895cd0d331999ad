#pragma once

#include "flow/scenarios/dialogue.h"

#include <functional>

namespace game
{

class PlayerMachine;

/// Plays dialogues line by line, one at a time, and holds the player meanwhile. Whoever shows the lines listens.
class DialogueController
{
public:
    using Action = std::function<void()>;

    /// The host runs its routine.
    explicit DialogueController(Component& host) : _host(host) {}
    void Init(PlayerMachine& playerMachine) { _playerMachine = &playerMachine; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// One that runs is ended first, as after its last line. Nothing starts without lines.
    void StartDialogue(std::shared_ptr<DialogueTree> tree, const Action& onStart = {}, Action onComplete = {});
    /// In the middle: neither the dialogue nor whoever began it hears of an end.
    void StopDialogue();
    bool IsDialogueInProgress() const { return _tree != nullptr; }
    /// Goes on to the next line in the next frame.
    void NextDialogueItem() { _nextDialogueItemTrigger = true; }

    // A single line, for those who keep the time themselves.

    void Show(WordIDs title, WordIDs text, DialogueType type) { OnShow.Raise(title, text, type); }
    void Hide() { OnHide.Raise(); }

    Event<WordIDs, WordIDs, DialogueType> OnShow;
    Event<> OnHide;

private:
    void OnStarted(DialogueItem& item);
    void OnNext(DialogueItem& item);
    void OnComplete();
    void OnCutSceneClosed() { _hasCutScene = false; }
    void Show(const DialogueItem& item) { Show(item.GetTitle(), item.GetText(), item.GetDialogueType()); }
    Routine Running();
    void End();

    Component& _host;
    PlayerMachine* _playerMachine = nullptr;
    DialogueIterator _dialogueIterator;
    RoutineHandle _dialogueRoutine;
    /// What runs now, or none.
    std::shared_ptr<DialogueTree> _tree;
    Action _onComplete;
    /// The scene that this dialogue has opened is open: a death may have closed it.
    bool _hasCutScene = false;
    bool _nextDialogueItemTrigger = false;
    Subscriptions _listeners;
};

} // namespace game
