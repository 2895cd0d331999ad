/*
 * Owns the controllers behind gifts, quests and battle pass for one gameplay scene, and refers by
 * handle to the views they work with. The four overrides set all this up and take it down, while
 * the two accessors open the quest and gift controllers to outside code.
 */
#pragma once

#include "flow/game_play_module.h"

#include <memory>

namespace game
{

class BpEntryButtonPresenter;
class BpEntryButtonView;
class BpHandler;
class BpProvider;
class DailyQuestEntryButtonPresenter;
class DailyQuestsController;
class DailyQuestsEntryButtonView;
class DailyQuestsScreen;
class GiftsController;
class HamsterActionsController;
class QuestMessagesScreen;
class QuestToastsScreen;
class SceneProvider;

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

    // To be called from Create on; before it the pointer is null.
    DailyQuestsController& dailyQuestsController() const { return *_dailyQuestsController; }
    GiftsController& giftsController() const { return *_giftsController; }

    Handle<BpEntryButtonView> battlePassButton;
    Handle<DailyQuestsEntryButtonView> questButton;
    Handle<QuestMessagesScreen> questMessagesScreen;
    Handle<QuestToastsScreen> questToastsScreen;
    Handle<DailyQuestsScreen> dailyQuestsScreen;

private:
    Routine StartingQuests(const BpProvider& battlePass, const SceneProvider& scenes);

    // Declared first and so destroyed last: the quest controller's context refers to it.
    std::unique_ptr<GiftsController> _giftsController;
    std::unique_ptr<DailyQuestsController> _dailyQuestsController;
    std::unique_ptr<BpHandler> _bpHandler;
    // Null until Init, unlike the three above, which Create makes.
    std::unique_ptr<HamsterActionsController> _hamsterActionsController;
    // Both presenters live from Init to Ending only.
    std::unique_ptr<BpEntryButtonPresenter> _battlePassButtonPresenter;
    std::unique_ptr<DailyQuestEntryButtonPresenter> _questButtonPresenter;
};

} // namespace game
