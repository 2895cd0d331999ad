#include "core/start/firebase_module.h"

#include "core/start/crash_logger.h"
#include "core/start/registration_provider.h"
#include "platform/game.h"
#include "platform/services/analytics.h"
#include "platform/services/remoteconfig.h"

namespace game
{

void FirebaseModule::Initialize()
{
    try
    {
        _game.analytics().SetUserId(_registrationProvider.GetId());
        _game.remoteConfig().CheckDependencies([this](bool available) { OnChecked(available); });
    }
    catch (...)
    {
        CrashLogger::LogException(_game, std::current_exception());
    }
}

void FirebaseModule::OnReady(std::function<void()> callback)
{
    if (_isReady && _isAvailable)
        callback();
    else
        _waiting.push_back(std::move(callback));
}

void FirebaseModule::OnChecked(bool available)
{
    _isReady = true;
    _isAvailable = available;
    if (!available)
        return;
    for (const auto& callback : std::exchange(_waiting, {}))
        callback();
}

} // namespace game
