#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/interface/widgets.h"

#include <vector>

namespace game
{

/// The battle pass as it stands on the screen.
class BpScreenView : public Component
{
    REFLECTED(BpScreenView)
public:
    /// Takes it off the screen.
    void Dispose();
    void WhenDestroyed() override;

    Handle<Label> title;
    Handle<Label> timer;
    /// Each closes the screen.
    std::vector<Handle<Button>> closeButton;

    /// It went without Dispose, as with its scene.
    Event<> OnDisposedEvent;

private:
    bool _isDisposedByUser = false;
};

} // namespace game
