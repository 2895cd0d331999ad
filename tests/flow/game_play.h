#pragma once

#include "app/tools/play_script/without_film.h"
#include "core/start/provider_container.h"
#include "core/time/session_timer_provider.h"
#include "core/time/worker.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_attention.h"
#include "flow/player_handler.h"
#include "missions/chain/missions_provider.h"
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"
#include "player/movement/player_controller.h"
#include "player/view/player_walking_camera.h"
#include "world/streaming/world_settings.h"

#include <gtest/gtest.h>

namespace game
{

inline constexpr double Frame = 1.0 / 60;

/// The gameplay scene on bare ground.
struct GamePlay : testing::Test
{
    Game game;
    ProviderContainer& services =
        *game.world().Instantiate(*game.assets().FindTemplate("ServiceContainer")).Find<ProviderContainer>();
    Handle<GamePlayHandler> root;

    /// Without a folder it keeps its data in memory.
    explicit GamePlay(bool withFilm = false, const std::filesystem::path& data = {})
        : game({.assets = ASSETS_FOLDER, .data = data, .seed = 1})
    {
        if (!withFilm)
            LeaveOutFilm(game);
        LeaveOutStory(game);
        game.screen().SetSize(1000, 500, false);
        // Passers-by and traffic would take the draws that tests queue.
        game.assets().Get<WorkerSettings>("PedestriansWorker").enabled = false;
        game.assets().Get<WorkerSettings>("TrafficWorker").enabled = false;
        services.Initialize(game.assets().Get<ServiceContainerData>("ServiceContainerData"));
        // No other scene is loaded.
        services.SetEnabled(false);
        game.assets().Get<WorldMap>("WorldMap").SetData(0, 0, {});
        game.world().Create("Ground").Add<BoxCollider>().size = {100, 0.2f, 100};
        root = game.world().Instantiate(*game.assets().FindTemplate("GamePlay")).Find<GamePlayHandler>();
        for (int i = 0; i < 60 && !root->isReady(); ++i)
            game.Frame(Frame);
        game.Frames(30, Frame);
    }
    /// So many seconds pass, also by the session's clock.
    void Pass(int seconds)
    {
        for (int i = 0; i < seconds; ++i)
        {
            game.Frame(1);
            services.sessionTimerProvider().UpdateFrame();
        }
    }
    /// He has done his first mission and had some peace: windows may open by themselves.
    void MakeFree()
    {
        services.missionsProvider().GetStorage().GetData()->SetMission(1);
        Pass(int(PlayerAttention::Peace));
    }
    Object& player() { return root->playerHandler().GetPlayerController()->object(); }
    PlayerWalkingCamera& view() { return *game.world().Find<PlayerWalkingCamera>(); }
};

} // namespace game
