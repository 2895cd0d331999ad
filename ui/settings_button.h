#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// Opens the settings from the city when the button on its object is clicked.
class SettingsButton : public Component
{
    REFLECTED(SettingsButton)
public:
    void WhenStarted() override;

private:
    void Open();
};

} // namespace game
