/*
 * Declares the module that owns the hint controller and holds the screen and the clock of the
 * photo cards.
 */
#pragma once

#include "flow/game_play_module.h"
#include "progression/memes/memes_hint_controller.h"

#include <memory>

namespace game
{

class MemesScreen;
class MemeWidget;

/// The photo cards in the city.
class MemesModule : public GamePlayModule
{
    REFLECTED(MemesModule)
public:
    MemesHintBindings memesHintBindings;
    Handle<MemesScreen> memesScreen;
    Handle<MemeWidget> memeWidget;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;

private:
    // Null until Create; it refers back to this module as its host.
    std::unique_ptr<MemesHintController> _memesHintController;
};

} // namespace game
