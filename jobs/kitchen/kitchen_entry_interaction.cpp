/*
 * Starts the kitchen job from its entry point and shows or hides the entry as the machine enters
 * or leaves its exploration state.
 */
#include "jobs/kitchen/kitchen_entry_interaction.h"

#include "flow/game_play_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"

namespace game
{

void KitchenEntryInteraction::AddListeners(MiniGameMachine& machine)
{
    _listeners.Add(machine.explorationState().OnEnterStateEvent.Subscribe([this] { showEntry->Run(); }));
    _listeners.Add(machine.explorationState().OnExitStateEvent.Subscribe([this] { hideEntry->Run(); }));
}

// Both conditions must hold: the general one of the base class, and a machine that is exploring.
bool KitchenEntryInteraction::IsEnabled() const
{
    return MiniGameInteraction::IsEnabled() &&
           GamePlayHandler::Instance->jobs().miniGameMachine().explorationState().isActive();
}

void KitchenEntryInteraction::Begin(GamePlayHandler& root)
{
    // Throws before the machine is touched.
    if (miniGameType != MiniGameType::Kitchen)
        ThrowUnsupported();
    root.jobs().miniGameMachine().KitchenPlay();
}

REFLECT(KitchenEntryInteraction, MiniGameInteraction) { FIELDS(KitchenEntryInteraction, showEntry, hideEntry) }

} // namespace game
