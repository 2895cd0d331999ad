#pragma once

#include "jobs/orders/orders.h"

namespace game
{

/// The places to which the orders of a job lead.
class OrderDestinations
{
public:
    /// Every DestinationPlace below the container.
    void Init(const Object& container, const std::vector<Handle<Object>>& excluded = {});

    /// Any at such a distance; if there is none, any that is farther away, and else any at all.
    const OrderDestination& Get(Vector3 from, const OrderDistance& distance);
    const OrderDestination& GetAny() const;

private:
    Game* _game = nullptr;
    std::vector<OrderDestination> _all;
    // Of the last question.
    std::vector<const OrderDestination*> _inRange;
    std::vector<const OrderDestination*> _farther;
};

} // namespace game
