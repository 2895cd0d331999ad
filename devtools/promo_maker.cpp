/*
 * Switches groups of scene objects on and off so that parts of the interface can be kept out of a
 * picture. At creation the lists of paths are resolved into objects, which join the groups, and
 * from then on the operations work on the groups alone. Hints belong to no group and are gathered
 * by their type instead.
 */
#include "devtools/promo_maker.h"

#include "flow/scene_objects.h"
#include "player/detectors/hint.h"

namespace game
{

void PromoMaker::WhenCreated()
{
    const auto find = [this](Group& group, const std::vector<std::string>& paths) {
        for (const std::string& path : paths)
        {
            // A path that leads to no object is skipped, so one list can name panels that are not
            // in every scene. Found objects are added behind what the group already holds. A path
            // is looked up only this once, so an object that appears later is not picked up.
            if (Object* const found = object().world().FindObject(path))
                group.emplace_back(*found);
        }
    };
    find(miniGameUiElements, miniGamePaths);
    find(inputUiElements, inputPaths);
    find(gameplayUiElements, gameplayPaths);
    find(miniMapUiElements, miniMapPaths);
    find(missionsUiElements, missionsPaths);
}

void PromoMaker::SetUi(bool shown)
{
    // The groups are listed by address to avoid copying them. The missions group is left out, so
    // only MissionHide and MissionShow switch it.
    for (const Group* const group : {&miniGameUiElements, &inputUiElements, &gameplayUiElements, &miniMapUiElements})
        SceneObjects::SetState(*group, shown);
}

// The hints are asked for again at each call, not kept from WhenCreated.
void PromoMaker::SetHints(bool shown) { SceneObjects::SetStateGo(SceneObjects::GetSceneObjects<Hint>(game()), shown); }

// Nothing here remembers what was hidden before: MiniGameShow after UiHide switches its own group
// on and leaves the others as they are.
void PromoMaker::MiniGameHide() { SceneObjects::SetState(miniGameUiElements, false); }
void PromoMaker::MiniGameShow() { SceneObjects::SetState(miniGameUiElements, true); }
void PromoMaker::InputHide() { SceneObjects::SetState(inputUiElements, false); }
void PromoMaker::InputShow() { SceneObjects::SetState(inputUiElements, true); }
void PromoMaker::GameplayHide() { SceneObjects::SetState(gameplayUiElements, false); }
void PromoMaker::GameplayShow() { SceneObjects::SetState(gameplayUiElements, true); }
void PromoMaker::MiniMapHide() { SceneObjects::SetState(miniMapUiElements, false); }
void PromoMaker::MiniMapShow() { SceneObjects::SetState(miniMapUiElements, true); }
void PromoMaker::MissionHide() { SceneObjects::SetState(missionsUiElements, false); }
void PromoMaker::MissionShow() { SceneObjects::SetState(missionsUiElements, true); }

REFLECT(PromoMaker, Component)
{
    FIELDS(PromoMaker, miniGameUiElements, inputUiElements, gameplayUiElements, miniMapUiElements, missionsUiElements,
           miniGamePaths, inputPaths, gameplayPaths, miniMapPaths, missionsPaths)
    type.Operation("UiHide", &PromoMaker::UiHide);
    type.Operation("UiShow", &PromoMaker::UiShow);
    type.Operation("MiniGameHide", &PromoMaker::MiniGameHide);
    type.Operation("MiniGameShow", &PromoMaker::MiniGameShow);
    type.Operation("InputHide", &PromoMaker::InputHide);
    type.Operation("InputShow", &PromoMaker::InputShow);
    type.Operation("GameplayHide", &PromoMaker::GameplayHide);
    type.Operation("GameplayShow", &PromoMaker::GameplayShow);
    type.Operation("MiniMapHide", &PromoMaker::MiniMapHide);
    type.Operation("MiniMapShow", &PromoMaker::MiniMapShow);
    type.Operation("MissionHide", &PromoMaker::MissionHide);
    type.Operation("MissionShow", &PromoMaker::MissionShow);
    type.Operation("HintsHide", &PromoMaker::HintsHide);
    type.Operation("HintsShow", &PromoMaker::HintsShow);
}

} // namespace game
