#include "ui/interaction_menus/mini_game_interaction_menu.h"

#include "core/helpers/scroll_view_extensions.h"
#include "core/texts/strings.h"
#include "flow/scene_objects.h"
#include "jobs/orders/mastering_handler.h"
#include "jobs/orders/mini_game_service_data.h"
#include "platform/interface/stack.h"

#include <cmath>

namespace game
{

void MiniGameInteractionMenu::SetInteraction(const IMenuInteractable& interactable)
{
    _interaction = interactable.GetInteractionComponent<IMiniGameInteraction>();
    if (!_interaction || !_interaction->IsEnabled())
        return;
    title->SetText(_interaction->GetTitle());
    icon->SetSprite(_interaction->GetIcon());
    mascotImage->SetSprite(_interaction->GetMascotImage());
    ShowLevels();
    ShowLevelRewards();
    show->Run();
}

void MiniGameInteractionMenu::ShowLevels()
{
    SceneObjects::DeleteChildren(*levelsContainer);
    _levels.clear();
    int sum = 0;
    for (const LevelDescription& level : _interaction->GetMiniGameConfig().levels)
    {
        MiniGameLevelItemView& view =
            game().world().Instantiate(_interaction->GetData().levelItemTemplate, levelsContainer.get());
        view.levelText->SetText(std::to_string(_levels.size() + 1));
        view.scoreText->SetText(std::to_string(sum));
        view.scoreTextGo->SetActive(!_levels.empty());
        _levels.push_back(view);
        sum += level.xp;
    }
    progressSlider->SetValue(_interaction->GetCurrentLevelProgress());
    currentXpValueText->SetText(std::to_string(_interaction->GetCurrentLevelSumXp()));
    ScrollToLevel(_interaction->GetCurrentLevel().Level);
}

void MiniGameInteractionMenu::ScrollToLevel(int level)
{
    if (_levels.empty())
        return;
    const MiniGameLevelItemView& view = *_levels[std::size_t(Clamp(level - 1, 0, int(_levels.size()) - 1))];
    Element& content = levelsScroll->content();
    const float span = std::max(content.size().x - levelsScroll->viewport().size().x, 0.0f);
    const Handle<Stack> layout = levelsContainer->Find<Stack>();
    const float place = ScrollRectExtensions::GetSnapHorizontalPosition(*levelsScroll, *view.rect).x +
                        (layout ? layout->padding().left : 0);
    content.SetAnchoredPosition({Clamp(place, -span, span), content.anchoredPosition().y});
}

void MiniGameInteractionMenu::ShowLevelRewards()
{
    SceneObjects::DeleteChildren(*levelRewardsContainer);
    const MiniGameServiceData& data = _interaction->GetData();
    const int currentLevel = _interaction->GetCurrentLevel().Level;
    int number = 0;
    int sum = 0;
    for (const LevelDescription& level : _interaction->GetMiniGameConfig().levels)
    {
        // The first level brings nothing.
        if (++number > 1)
        {
            MiniGameLevelRewardItemView& view =
                game().world().Instantiate(data.levelRewardItemTemplate, levelRewardsContainer.get());
            const bool isLocked = currentLevel < number;
            view.multiplierText->SetText(Strings::GetPercents(int(std::nearbyint(level.multiplier * 100))));
            view.SetXp(sum);
            view.SetLocked(isLocked);
            view.SetBackgroundColor(isLocked ? data.levelRewardLockedColor : data.levelRewardUnlockedColor);
            const MiniGameLevelReward* const reward = _interaction->GetReward(number);
            view.rewardImageGo->SetActive(reward);
            if (reward)
                view.rewardImage->SetSprite(reward->icon);
        }
        sum += level.xp;
    }
}

void MiniGameInteractionMenu::WhenEnabled() { _clicks.Add(button->onClick, this, &MiniGameInteractionMenu::OnClick); }

void MiniGameInteractionMenu::WhenDisabled()
{
    _clicks.Clear();
    hide->Run();
}

void MiniGameInteractionMenu::OnClick()
{
    if (_interaction)
        _interaction->Interact();
    hide->Run();
}

REFLECT(MiniGameInteractionMenu, AbstractInteractionMenuUi)
{
    FIELDS(MiniGameInteractionMenu, title, icon, mascotImage, button, levelsContainer, levelsScroll, progressSlider,
           currentXpValueText, levelRewardsContainer, show, hide)
}

} // namespace game
