/*
 * Fills in an order from the settings of the job, the player's mastering level and the adaptive
 * difficulty. The level goes into the price only and the ease into the time only, so either can be
 * tuned alone.
 */
#include "jobs/driving/order_maker.h"

#include "core/configuration/adaptive_difficulty_provider.h"
#include "jobs/driving/driving_job_settings.h"
#include "jobs/orders/order_rules.h"

namespace game
{

OrderPtr OrderMaker::Make(const char* id, const OrderDestination& destination, const OrderDifficulty& difficulty,
                          float distance, int extraPrice, float extraTime) const
{
    const float level = _services.masteringHandler.GetLevel(_job).Multiplier;
    const float ease = _services.adaptiveDifficulty.GetOrderTimeMultiplier(_completedOrders);
    auto order = std::make_shared<Order>(id, OrderRules::GetPrice(_settings, difficulty, distance, level, extraPrice));
    order->Destination = destination;
    // The order keeps a pointer, so the difficulty must outlive it.
    order->Difficulty = &difficulty;
    order->Gold = _settings.orderGoldReward;
    order->Time = OrderRules::GetTime(_settings, difficulty, distance, ease, extraTime);
    order->Distance = distance;
    return order;
}

} // namespace game
