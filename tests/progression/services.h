#pragma once

#include "core/configuration/config_provider.h"
#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "core/time/session_timer_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/game.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/quests/daily_quests_provider.h"

#include <gtest/gtest.h>

namespace game
{

/// A season that runs and never ends.
inline constexpr const char* Winter = R"({"seasons": [{"id": "winter", "startedAt": 1, "durationDays": 100000}]})";

/// Remote values arrive, and with a season the day's quests.
inline void ConfigureBattlePass(Game& game, const ProviderContainer& services, const char* battlePassConfig,
                                const char* questsConfig = "{}")
{
    game.remoteConfig().answer = RemoteValues{{"battle_pass_config", RemoteValue(battlePassConfig)},
                                              {"quests_config", RemoteValue(questsConfig)}};
    game.world().Create("Host").Add<Component>().StartRoutine(services.configProvider().LoadConfig());
    game.Frames(4, 0);
    services.battlePassProvider().Initialize();
}

/// All services of a run without a scene, at noon of some day.
struct Services : testing::Test
{
    static constexpr std::int64_t Noon = 20000 * 86400 + 43200;

    Services() { game.clock().SetUnixTime(Noon); }
    void Configure(const char* battlePassConfig, const char* questsConfig = "{}")
    {
        ConfigureBattlePass(game, services, battlePassConfig, questsConfig);
    }
    /// The wall clock goes on, and the session by a minute.
    void Later(int hours)
    {
        game.clock().SetUnixTime(game.clock().unixTime() + hours * 3600);
        for (int i = 0; i < 60; ++i)
        {
            game.Frame(1);
            services.sessionTimerProvider().UpdateFrame();
        }
    }
    /// All that is not saved is lost, as when the game is ended and begins again.
    void LoadAgain()
    {
        services.saveMachine().LoadAll();
        services.saveMachine().UpdateAll();
    }
    int money() const { return services.inventoryMachine().GetMoneyAmount(); }

    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    ProviderContainer& services = MakeServices(game);
    BpProvider& battlePass = services.battlePassProvider();
    BpDataProvider& season = battlePass.GetDataProvider();
    DailyQuestsProvider& quests = services.dailyQuestsProvider();

private:
    static ProviderContainer& MakeServices(Game& game)
    {
        ProviderContainer& services =
            *game.world().Instantiate(*game.assets().FindTemplate("ServiceContainer")).Find<ProviderContainer>();
        services.Initialize(game.assets().Get<ServiceContainerData>("ServiceContainerData"));
        // No scene follows.
        services.SetEnabled(false);
        return services;
    }
};

} // namespace game
