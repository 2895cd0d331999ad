#pragma once

#include "flow/game_play_module.h"

#include <memory>

namespace game
{

class BpHandler;
class BpProvider;
class DailyQuestsController;
class GiftsController;

/// Gifts, quests and seasons in a gameplay scene.
class ProgressionModule : public GamePlayModule
{
    REFLECTED(ProgressionModule)
public:
    ProgressionModule();
    ~ProgressionModule() override;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void WhenReady(GamePlayHandler& root) override;
    void Ending() override;

    DailyQuestsController& dailyQuestsController() const { return *_dailyQuestsController; }
    GiftsController& giftsController() const { return *_giftsController; }

private:
    Routine StartingQuests(const BpProvider& battlePass);

    std::unique_ptr<GiftsController> _giftsController;
    std::unique_ptr<DailyQuestsController> _dailyQuestsController;
    std::unique_ptr<BpHandler> _bpHandler;
};

} // namespace game
