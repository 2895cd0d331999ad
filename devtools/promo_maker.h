#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

/// Clears the screen of what would disturb a picture or a film of the game.
class PromoMaker : public Component
{
    REFLECTED(PromoMaker)
public:
    using Group = std::vector<Handle<Object>>;
    Group miniGameUiElements;
    Group inputUiElements;
    Group gameplayUiElements;
    Group miniMapUiElements;
    Group missionsUiElements;

    /// All but what belongs to missions.
    void UiHide() { SetUi(false); }
    void UiShow() { SetUi(true); }
    void MiniGameHide();
    void MiniGameShow();
    void InputHide();
    void InputShow();
    void GameplayHide();
    void GameplayShow();
    void MiniMapHide();
    void MiniMapShow();
    void MissionHide();
    void MissionShow();
    /// What floats over things while the player is near.
    void HintsHide() { SetHints(false); }
    void HintsShow() { SetHints(true); }

private:
    void SetUi(bool shown);
    void SetHints(bool shown);
};

} // namespace game
