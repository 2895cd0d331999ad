/*
 * Turns each step of a job into a target object and fires it on the event machine; a step with a
 * destination also sets the navigator going. ShowState and ShowOrder leave the navigator alone, so
 * a route begun by Lead is released here by ShowNothing.
 */
#include "jobs/orders/job_target_handler.h"

#include "flow/event_machine.h"
#include "jobs/orders/targets.h"
#include "navigation/map/map_components.h"
#include "navigation/navigator/navigator_module.h"
#include "platform/game.h"

namespace game
{

void JobTargetHandler::ShowState(const char* id, WordIDs title)
{
    _services.eventMachine.FireTargetChanged(std::make_shared<MiniGameStateTarget>(_services.host.game(), id, title));
}

void JobTargetHandler::ShowOrder(const std::shared_ptr<const JobOrder>& order, WordIDs hint)
{
    _services.eventMachine.FireTargetChanged(std::make_shared<MiniGameOrderTarget>(_services.host.game(), order, hint));
}

void JobTargetHandler::Lead(const OrderPtr& order, WordIDs hint)
{
    _services.navigator.Navigate(MakeOrderTargets(*order, _zoneRadius, _destinationIcon));
    // The clock runs: his own mark on the map would lead him astray.
    if (const Handle<PlayerMapPointerExtension> mark = _services.host.game().world().Find<PlayerMapPointerExtension>())
        mark->object().Destroy();
    ShowOrder(order, hint);
}

void JobTargetHandler::ShowNothing()
{
    _services.navigator.Release();
    // Null takes the place of the last state or order target.
    _services.eventMachine.FireTargetChanged(nullptr);
}

} // namespace game
