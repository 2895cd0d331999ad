/*
 * Destroys the objects of the debug panel and of the phone's debug button, each only if its handle
 * is set.
 */
#include "ui/phone/app_debug.h"

#include "devtools/debug_panel.h"
#include "platform/interface/widgets.h"
#include "ui/phone/phone_screen.h"

namespace game
{

void AppDebug::Bind(const PhoneScreen& phoneScreen, const Handle<DebugPanel>& debugPanel)
{
    if (debugPanel)
        debugPanel->object().Destroy();
    if (phoneScreen.debug)
        phoneScreen.debug->object().Destroy();
}

} // namespace game
