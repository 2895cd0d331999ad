/*
 * Puts the copies of both pools under the gameplay object, and runs each message as a routine that
 * borrows a bubble, shows it and gives it back.
 */
#include "flow/dynamic_world_ui_handler.h"

namespace game
{

DynamicWorldUIHandler::DynamicWorldUIHandler(Component& gamePlayHandler, EventMachine& eventMachine,
                                             const DynamicWorldUIBindings& bindings)
    : _gamePlayHandler(gamePlayHandler), _eventMachine(eventMachine), _bindings(bindings)
{
    _bubblePool.SetDefaultParent(gamePlayHandler.object());
    _healthPool.SetDefaultParent(gamePlayHandler.object());
}

Routine DynamicWorldUIHandler::ShowingBubble(MessageBubbleData data)
{
    const PoolHandler<MessageBubble>::Item bubble = _bubblePool.Pool(_bindings.messageBubbleTemplate);
    bubble->GetItem()->Show(data.Transform, data.Duration);
    // A message of 3 seconds keeps its bubble for 5, so another message arriving meanwhile gets a
    // different one.
    co_await Seconds(data.Duration + MessageBubbleReleaseDelay);
    _bubblePool.Release(bubble);
}

REFLECT_FIELDS(DynamicWorldUIBindings, messageBubbleTemplate, healthSliderTemplate)

} // namespace game
