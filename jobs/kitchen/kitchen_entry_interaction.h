#pragma once

#include "jobs/job_interactions.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

class MiniGameMachine;

/// The board by the pizzeria's door. Its marker shows while the player could begin.
class KitchenEntryInteraction : public MiniGameInteraction
{
    REFLECTED(KitchenEntryInteraction)
public:
    Handle<AbstractRunnable> showEntry;
    Handle<AbstractRunnable> hideEntry;

    void AddListeners(MiniGameMachine& machine);
    void RemoveListeners() { _listeners.Clear(); }

    /// Not while another job runs, which it may do on foot.
    bool IsEnabled() const override;

protected:
    void Begin(GamePlayHandler& root) override;

private:
    Subscriptions _listeners;
};

} // namespace game
