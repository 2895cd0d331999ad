#pragma once

#include "flow/game_play_module.h"

#include <memory>

namespace game
{

class SmartphoneModule;

/// The phone, and the screens that no other module keeps.
class ScreensModule : public GamePlayModule
{
    REFLECTED(ScreensModule)
public:
    ScreensModule();
    ~ScreensModule() override;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void Starting(GamePlayHandler& root) override;

private:
    void CreatePhone(GamePlayHandler& root);

    std::unique_ptr<SmartphoneModule> _smartphoneModule;
};

} // namespace game
