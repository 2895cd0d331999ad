#pragma once

#include "core/configuration/config_provider.h"
#include "core/start/provider_container.h"
#include "core/time/session_timer_provider.h"
#include "platform/game.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/quests/daily_quests_provider.h"

#include <gtest/gtest.h>

namespace game
{

/// All services of a run, without a scene.
struct Services : testing::Test
{
    explicit Services(const std::filesystem::path& data = {}) : game({.assets = ASSETS_FOLDER, .data = data, .seed = 1})
    {
        services.Initialize(game.assets().Get<ServiceContainerData>("ServiceContainerData"));
        // No scene follows.
        services.SetEnabled(false);
    }
    /// Remote values arrive, and with a season the day's quests.
    void Configure(RemoteValues values)
    {
        game.remoteConfig().answer = std::move(values);
        host.StartRoutine(services.configProvider().LoadConfig());
        game.Frames(4, 0);
        battlePass.Initialize();
    }
    /// So many minutes of the session.
    void Wait(int minutes)
    {
        for (int i = 0; i < minutes * 60; ++i)
        {
            game.Frame(1);
            services.sessionTimerProvider().UpdateFrame();
        }
    }

    Game game;
    ProviderContainer& services =
        *game.world().Instantiate(*game.assets().FindTemplate("ServiceContainer")).Find<ProviderContainer>();
    Component& host = game.world().Create("Host").Add<Component>();
    BpProvider& battlePass;
    DailyQuestsProvider& quests = services.dailyQuestsProvider();
};

} // namespace game
