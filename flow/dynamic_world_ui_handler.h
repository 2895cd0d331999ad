#pragma once

#include "flow/damage/pool_handler.h"
#include "flow/event_machine.h"
#include "ui/widgets/health_slider.h"
#include "ui/widgets/message_bubble.h"

namespace game
{

struct DynamicWorldUIBindings
{
    REFLECTED(DynamicWorldUIBindings)
    Handle<MessageBubble> messageBubbleTemplate;
    Handle<HealthSlider> healthSliderTemplate;
};

/// Shows speech bubbles over people who speak, and lends health bars.
class DynamicWorldUIHandler
{
public:
    /// Seconds in which a bubble closes before the next may use it.
    static constexpr float MessageBubbleReleaseDelay = 2;

    DynamicWorldUIHandler(Component& gamePlayHandler, EventMachine& eventMachine,
                          const DynamicWorldUIBindings& bindings);

    void AddListeners()
    {
        _listeners.Add(_eventMachine.OnMessageBubble, this, &DynamicWorldUIHandler::OnMessageBubble);
    }
    void RemoveListeners() { _listeners.Clear(); }
    /// Its user gives it back.
    PoolHandler<HealthSlider>::Item PoolHealthSlider() { return _healthPool.Pool(_bindings.healthSliderTemplate); }

private:
    void OnMessageBubble(MessageBubbleData data) { _gamePlayHandler.StartRoutine(ShowingBubble(data)); }
    Routine ShowingBubble(MessageBubbleData data);

    /// Host of the routines.
    Component& _gamePlayHandler;
    EventMachine& _eventMachine;
    const DynamicWorldUIBindings& _bindings;
    Subscriptions _listeners;
    PoolHandler<MessageBubble> _bubblePool;
    PoolHandler<HealthSlider> _healthPool;
};

} // namespace game
