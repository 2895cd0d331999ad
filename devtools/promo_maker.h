#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <string>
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
    // More of them, by their paths: a panel that is added to the running city finds them there.

    std::vector<std::string> miniGamePaths;
    std::vector<std::string> inputPaths;
    std::vector<std::string> gameplayPaths;
    std::vector<std::string> miniMapPaths;
    std::vector<std::string> missionsPaths;

    void WhenCreated() override;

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
