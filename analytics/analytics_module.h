/*
 * Declares the scene module that owns the achievements tracker and the event reporter, and borrows
 * the provider they work beside.
 */
#pragma once

#include "flow/game_play_module.h"

#include <memory>

namespace game
{

class AchievementsTracker;
class AnalyticsHandler;
class AnalyticsProvider;

/// What listens to the gameplay scene and tells others of it.
class AnalyticsModule : public GamePlayModule
{
    REFLECTED(AnalyticsModule)
public:
    AnalyticsModule();
    ~AnalyticsModule() override;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void Starting(GamePlayHandler& root) override;
    void WhenReady(GamePlayHandler& root) override;
    void Ending() override;

    // Only after Create: until then the pointer is null and must not be dereferenced.
    AchievementsTracker& achievementsTracker() const { return *_achievementsTracker; }

private:
    std::unique_ptr<AchievementsTracker> _achievementsTracker;
    std::unique_ptr<AnalyticsHandler> _analyticsHandler;
    /// Of the run.
    AnalyticsProvider* _analyticsProvider = nullptr;
};

} // namespace game
