/*
 * Sets the flag in a posted step just before the callback, which therefore finds the service
 * initialised.
 */
#include "platform/services/social.h"

#include "platform/game.h"

namespace platform
{

void Social::Initialize(std::function<void()> onComplete, std::function<void(bool)> onHide)
{
    _onHide = std::move(onHide);
    _game.dispatcher().Post(_life, [this, onComplete = std::move(onComplete)] {
        _isInitialized = true;
        onComplete();
    });
}

} // namespace platform
