#pragma once

#include "jobs/levels/level_strip.h"
#include "platform/interface/scroll_view.h"
#include "platform/interface/widgets.h"
#include "ui/interaction_menus/abstract_interaction_menu_ui.h"
#include "ui/tween/abstract_runnable.h"

#include <vector>

namespace game
{

/// The way into a job, with what its levels bring.
class MiniGameInteractionMenu : public AbstractInteractionMenuUi
{
    REFLECTED(MiniGameInteractionMenu)
public:
    Handle<Label> title;
    Handle<Image> icon;
    Handle<Image> mascotImage;
    Handle<Button> button;
    Handle<Object> levelsContainer;
    Handle<ScrollView> levelsScroll;
    Handle<Slider> progressSlider;
    Handle<Label> currentXpValueText;
    Handle<Object> levelRewardsContainer;
    Handle<AbstractRunnable> show;
    Handle<AbstractRunnable> hide;

    void SetInteraction(const IMenuInteractable& interactable) override;
    MenuType GetMenuType() const override { return MenuType::MiniGameInteraction; }
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

private:
    void ShowLevels();
    void OnClick();

    Handle<IMiniGameInteraction> _interaction;
    /// For the moment in which the job can be begun.
    bool _isWaiting = false;
    LevelStrip _levels;
    Subscriptions _clicks;
};

} // namespace game
