#include "platform/sound/pause.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>

namespace platform
{

void PauseSound(bool paused)
{
    ALCcontext* const context = alcGetCurrentContext();
    if (context)
        (paused ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(alcGetContextsDevice(context));
}

} // namespace platform
