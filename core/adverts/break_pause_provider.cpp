#include "core/adverts/break_pause_provider.h"

#include "core/adverts/break_pause_screen.h"
#include "core/adverts/break_pause_service_data.h"
#include "core/configuration/config_provider.h"
#include "platform/game.h"

namespace game
{

void BreakPauseProvider::Run(std::function<void()> onComplete)
{
    if (_mode == BreakMode::Instant)
    {
        if (onComplete)
            onComplete();
        return;
    }
    Handle<BreakPauseScreen> screen = FindScreen();
    if (!screen)
        screen = _game.world().Instantiate(_data.screenTemplate);
    OnBreakPauseRun.Raise(*screen);
    screen->SetTimer(ConfigProvider::config()->AdConfig.BreakPauseDuration, std::move(onComplete));
    SetActive(screen, true);
}

Handle<BreakPauseScreen> BreakPauseProvider::FindScreen() const
{
    return _game.world().Find<BreakPauseScreen>(Inactive::Included);
}

void BreakPauseProvider::SwitchScreen(bool on)
{
    if (const Handle<BreakPauseScreen> screen = FindScreen(); screen && !screen->IsComplete())
        SetActive(screen, on);
}

} // namespace game
