/*
 * Registers each channel as an asset type and its listener as a component whose channel and
 * response data can fill.
 */
#include "platform/data/channels.h"

namespace platform
{

REFLECT_CHANNEL(VoidChannel)
REFLECT_CHANNEL(TextChannel)
REFLECT_CHANNEL(BoolChannel)
REFLECT_CHANNEL(IntChannel)
REFLECT_CHANNEL(FloatChannel)
REFLECT_CHANNEL(ColorChannel)
REFLECT_CHANNEL(Vector2Channel)
REFLECT_CHANNEL(Vector3Channel)
REFLECT_CHANNEL(Vector4Channel)
REFLECT_CHANNEL(Vector2IntChannel)
REFLECT_CHANNEL(Vector3IntChannel)

} // namespace platform
