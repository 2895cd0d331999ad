#pragma once

#include "core/names.h"
#include "platform/base/handle.h"

namespace game
{

class DebugPanel;
class PhoneScreen;

/// The developers' app, which no player's phone has.
class AppDebug
{
public:
    /// Takes its button and its panel away, if the scene has brought them.
    static void Bind(const PhoneScreen& phoneScreen, const Handle<DebugPanel>& debugPanel);
};

} // namespace game
