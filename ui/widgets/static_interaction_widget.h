#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

namespace game
{

/// Shows the interaction on its own object, and does it when clicked.
class StaticInteractionWidget : public Component
{
    REFLECTED(StaticInteractionWidget)
public:
    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }
    void DoAction();

private:
    Handle<Button> _button;
    Handle<Label> _title;
    Handle<Label> _text;
    Subscriptions _clicks;
};

} // namespace game
