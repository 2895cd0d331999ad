#include "ui/interaction_menus/mini_game_interaction_menu.h"

#include "jobs/levels/mastering_handler.h"
#include "jobs/levels/mini_game_service_data.h"

namespace game
{

void MiniGameInteractionMenu::SetInteraction(const IMenuInteractable& interactable)
{
    _interaction = interactable.GetInteractionComponent<IMiniGameInteraction>();
    _isWaiting = true;
    EachFrame();
}

void MiniGameInteractionMenu::EachFrame()
{
    // Another job may still run, or somebody else drive.
    if (!_isWaiting || !_interaction || !_interaction->IsEnabled())
        return;
    _isWaiting = false;
    title->SetText(_interaction->GetTitle());
    icon->SetSprite(_interaction->GetIcon());
    mascotImage->SetSprite(_interaction->GetMascotImage());
    // Only at its full size can the strip be moved to a level.
    show->SetFinishState();
    ShowLevels();
    show->SetStartState();
    show->Run();
}

void MiniGameInteractionMenu::ShowLevels()
{
    const int currentLevel = _interaction->GetCurrentLevel().Level;
    _levels.Show(
        _interaction->GetData(), _interaction->GetMiniGameConfig().levels, currentLevel,
        [this](int level) { return _interaction->GetReward(level); }, *levelsContainer, *levelRewardsContainer);
    progressSlider->SetValue(_interaction->GetCurrentLevelProgress());
    currentXpValueText->SetText(std::to_string(_interaction->GetCurrentLevelSumXp()));
    levelsScroll->content().SetAnchoredPosition(_levels.PositionShowing(currentLevel, *levelsScroll));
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
