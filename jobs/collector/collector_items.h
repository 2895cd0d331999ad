#pragma once

#include "player/observers/player_trigger.h"

namespace game
{

/// Something that stands on a slot of the arena until the player drives into it.
class CollectorBaseItem : public Component
{
    REFLECTED(CollectorBaseItem)
public:
    Handle<PlayerTrigger> trigger;

    /// Number of its slot, or none.
    int slot() const { return _slot; }
    void PutOn(int slot, const Object& place);
    /// Out of sight.
    void TakeOff();

    void WhenEnabled() override;
    void WhenDisabled() override { _entered = {}; }

protected:
    virtual void OnCollected() = 0;

private:
    int _slot = -1;
    Subscription _entered;
};

class CollectorCollectible : public CollectorBaseItem
{
    REFLECTED(CollectorCollectible)
public:
    Event<CollectorCollectible&> OnPlayerEnterEvent;

protected:
    void OnCollected() override { OnPlayerEnterEvent.Raise(*this); }
};

class CollectorObstacle : public CollectorBaseItem
{
    REFLECTED(CollectorObstacle)
public:
    Event<CollectorObstacle&> OnPlayerEnterEvent;

protected:
    void OnCollected() override { OnPlayerEnterEvent.Raise(*this); }
};

} // namespace game
