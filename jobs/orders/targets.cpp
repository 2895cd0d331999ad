#include "jobs/orders/targets.h"

#include "navigation/navigator/target_list.h"

namespace game
{

std::shared_ptr<TargetList> MakeOrderTargets(const Order& order, float radius, const Handle<MapEntity>& icon)
{
    auto list = std::make_shared<TargetList>(order.Id);
    TargetOptions options;
    options.MarkerType = MapMarkerType::Target;
    options.Radius = radius;
    options.Highlight = false;
    options.Line = true;
    options.Icon = icon;
    list->AddTarget(order.Destination.Transform, options);
    return list;
}

} // namespace game
