#pragma once

#include "analytics/event.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

class RegistrationProvider;

/// The game's key to the main analytics service.
class AppmeticaServiceComponent : public Component
{
    REFLECTED(AppmeticaServiceComponent)
public:
    std::string apiKey;
};

/// Sends every event to the main analytics service: its name and one JSON object, in which what comes with every event
/// stands first. Until the service has started, events wait.
class AppMetricaAnalyticsProvider
{
public:
    AppMetricaAnalyticsProvider(Game& game, const RegistrationProvider& registrationProvider,
                                const AppmeticaServiceComponent& component);
    void Initialize();
    void LogEvent(const Reports::Event& event);

private:
    void Send(const Reports::Event& event);

    Game& _game;
    const std::string _id;
    const std::string _appKey;
    std::vector<Reports::Event> _events;
};

} // namespace game
