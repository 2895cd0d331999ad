#pragma once

#include "analytics/achievements.h"
#include "jobs/job_services.h"
#include "jobs/levels/mastering_handler.h"
#include "jobs/orders/orders.h"

namespace game
{

class DrivingJobSettings;

/// Draws up the orders of a job at the wheel. They pay by the player's level in the job and leave a beginner more time.
class OrderMaker
{
public:
    OrderMaker(const JobServices& services, const DrivingJobSettings& settings, LevelType job,
               AchievementCounterType completedOrders)
        : _services(services), _settings(settings), _job(job), _completedOrders(completedOrders)
    {
    }

    /// A drive of so many metres; the extras are what it pays and lasts beside them.
    OrderPtr Make(const char* id, const OrderDestination& destination, const OrderDifficulty& difficulty,
                  float distance, int extraPrice = 0, float extraTime = 0) const;

private:
    const JobServices& _services;
    const DrivingJobSettings& _settings;
    const LevelType _job;
    const AchievementCounterType _completedOrders;
};

} // namespace game
