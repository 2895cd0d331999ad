#include "flow/scenarios/property_rigs.h"

#include "flow/game_play_handler.h"
#include "flow/machines/player_machine.h"

namespace game
{

void PropertyOverviewRig::Overview()
{
    if (GamePlayHandler* const root = GamePlayHandler::Instance.get())
        root->playerMachine().StartOverviewProperty(this);
}

void PropertyPresentRig::Present()
{
    if (GamePlayHandler* const root = GamePlayHandler::Instance.get())
        root->playerMachine().StartPresentProperty(this);
}

REFLECT(OverviewCameraRig, Component) { FIELDS(OverviewCameraRig, title, text) }

REFLECT(PropertyOverviewRig, Component)
{
    FIELDS(PropertyOverviewRig, cameras)
    type.Operation("Overview", &PropertyOverviewRig::Overview);
}

REFLECT(PropertyPresentRig, Component)
{
    FIELDS(PropertyPresentRig, cameraPosition)
    type.Operation("Present", &PropertyPresentRig::Present);
}

} // namespace game
