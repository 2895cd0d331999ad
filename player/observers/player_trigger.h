#pragma once

#include "core/names.h"
#include "platform/data/bound_event.h"
#include "platform/physics/physics.h"

namespace game
{

/// A volume that notices the player.
class PlayerTrigger : public Component, public VolumeListener
{
    REFLECTED(PlayerTrigger)
public:
    BoundEvent<> onPlayerEnter;
    /// Not on foot.
    bool triggerOnlyVehicle = false;

    EventView<>& OnPlayerEnterEvent() { return onPlayerEnter; }
    void OnVolumeEnter(const Visitor& visitor) override;
};

} // namespace game
