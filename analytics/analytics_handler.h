#pragma once

#include "analytics/watching.h"

#include <string>

namespace game
{

class AnalyticsProvider;
class BaseState;
class GamePlayHandler;
struct PlayerKillEvent;

/// Reports what happens in a gameplay scene, one line for each event: each time it happens, with what the player was busy
/// with.
class AnalyticsHandler
{
public:
    AnalyticsHandler(AnalyticsProvider& provider, GamePlayHandler& root);
    void AddListeners();
    void RemoveListeners() { _reports.Clear(); }
    void Starting();

private:
    void ReportJob(BaseState& state, const std::string& title);
    template <class State>
    void ReportOrders(State& state, const std::string& title);
    void ReportJobs();
    void ReportJobRewards();
    void ReportCollector();
    void ReportMissions();
    void ReportTroubles();
    void ReportShop();
    void ReportWorld();
    void ReportProgression();
    void OnKillDetected(const PlayerKillEvent& kill);
    void OnPlayerDead();

    /// The job that the player does at the wheel or in the kitchen.
    std::string GetCurrentMiniGame() const;
    std::string GetCurrentMissionId() const;

    AnalyticsProvider& _provider;
    GamePlayHandler& _root;
    Watching _reports;
};

} // namespace game
