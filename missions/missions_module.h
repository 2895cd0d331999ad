#pragma once

#include "flow/game_play_module.h"
#include "missions/chain/missions_handler.h"

#include <memory>

namespace game
{

/// The story in a gameplay scene.
class MissionsModule : public GamePlayModule
{
    REFLECTED(MissionsModule)
public:
    MissionsBindings missionsBindings;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void WhenReady(GamePlayHandler& root) override;

    MissionsHandler& missionsHandler() const { return *_missionsHandler; }

private:
    std::unique_ptr<MissionsHandler> _missionsHandler;
};

} // namespace game
