/*
 * Starts the social SDK, activates the app once that is initialized, and keeps a time pause for as
 * long as the SDK covers the game.
 */
#include "analytics/facebook_provider.h"

#include "core/start/crash_logger.h"
#include "platform/game.h"

namespace game
{

void FacebookServiceComponent::Initialize()
{
    game().log().Info("[FacebookServiceComponent] FB SDK initialization started");
    try
    {
        if (_sdk->IsInitialized())
            return Activate();
        _sdk->Initialize([this] { Activate(); }, [this](bool isGameShown) { OnHide(isGameShown); });
    }
    catch (...)
    {
        CrashLogger::LogException(game(), std::current_exception());
    }
}

void FacebookServiceComponent::Activate()
{
    if (!_sdk->IsInitialized())
        return;
    game().log().Info("[FacebookServiceComponent] FB SDK initialized. App activated");
    _sdk->ActivateApp();
}

void FacebookServiceComponent::OnHide(bool isGameShown)
{
    // Covers may overlap: two hides store two pauses, and two shows must follow to drop both.
    // SetTimeScaleService must come first, as the pointer is dereferenced here.
    if (!isGameShown)
        _pauses.emplace_back(*_timeScale);
    else if (!_pauses.empty())
        _pauses.pop_back();
}

REFLECT(FacebookServiceComponent, Component) {}

} // namespace game
