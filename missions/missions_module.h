#pragma once

#include "flow/game_play_module.h"

#include <memory>

namespace game
{

class MissionsHandler;

/// The story in a gameplay scene.
class MissionsModule : public GamePlayModule
{
    REFLECTED(MissionsModule)
public:
    MissionsModule();
    ~MissionsModule() override;

    void Create(GamePlayHandler& root) override;

    MissionsHandler& missionsHandler() const { return *_missionsHandler; }

private:
    std::unique_ptr<MissionsHandler> _missionsHandler;
};

} // namespace game
