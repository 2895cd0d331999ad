/*
 * Answers a start by posting a fixed organic result, and throws instead when `starts` is off.
 */
#include "platform/services/attribution.h"

#include "platform/game.h"

#include <stdexcept>

namespace platform
{

void Attribution::Start()
{
    if (!starts)
        throw std::runtime_error("the attribution service does not start");
    _game.dispatcher().Post(_life, [this] { _onConversionData(R"({"source":"organic"})"); });
}

} // namespace platform
