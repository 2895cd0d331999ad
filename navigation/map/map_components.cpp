#include "navigation/map/map_components.h"

#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "navigation/map/mini_map_module.h"

namespace game
{

REFLECT(MapEntityPulsarSettings, Asset) { FIELDS(MapEntityPulsarSettings, startColor, endColor, duration, delay) }
REFLECT(MapEntityPulsar, Component)
{
    FIELDS(MapEntityPulsar, settings, entity)
    type.Operation("StartPulse", &MapEntityPulsar::StartPulse);
    type.Operation("StopPulse", &MapEntityPulsar::StopPulse);
}
REFLECT(MapEntityVisibility, Component)
{
    FIELDS(MapEntityVisibility, entity)
    type.Operation("Show", &MapEntityVisibility::Show);
    type.Operation("Hide", &MapEntityVisibility::Hide);
}
REFLECT(PlayerMapPointerExtension, Component) {}
REFLECT(ZoomSliderExtension, Component) { FIELDS(ZoomSliderExtension, miniMap) }

void MapEntityPulsar::StartPulse()
{
    StopPulse();
    _animation = game().tweens().Value(
        settings->startColor, settings->endColor,
        {.duration = settings->duration, .delay = settings->delay, .loop = TweenLoop::PingPong, .owner = life()},
        [this](Color color) {
            if (entity)
                entity->SetColor(color);
        });
}

void PlayerMapPointerExtension::WhenCreated()
{
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->miniMapModule().ActivateNavigator(object());
}

void PlayerMapPointerExtension::WhenDestroyed()
{
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->miniMapModule().DeactivateNavigator(object());
}

void PlayerMapPointerExtension::OnVolumeEnter(const Visitor& visitor)
{
    if (GamePlayHandler::Instance &&
        GamePlayHandler::Instance->playerHandler().IsRelatesToMovingPlayer(Handle<Object>(visitor.transform)))
        object().Destroy();
}

void ZoomSliderExtension::WhenCreated()
{
    _slider = object().FindDown<Slider>(Inactive::Included);
    if (_slider)
        _slider->SetRange(miniMap->minZoom(), miniMap->maxZoom());
}

void ZoomSliderExtension::WhenEnabled()
{
    if (!_slider)
        return;
    _slider->SetValue(miniMap->zoom());
    _listener = _slider->onValueChanged.Subscribe([this](float zoom) { miniMap->SetZoom(zoom); });
}

void ZoomSliderExtension::EachFrame()
{
    if (_slider)
        _slider->SetValue(miniMap->zoom());
}

} // namespace game
