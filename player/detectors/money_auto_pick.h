#pragma once

#include "platform/physics/physics.h"
#include "player/detectors/detector_view.h"
#include "player/interaction/pickups.h"

namespace game
{

class PlayerHandler;

/// Money that lies about flies to the player who walks past.
class MoneyAutoPick : public DetectorView
{
    REFLECTED(MoneyAutoPick)
public:
    // Metres a second, and metres.
    static constexpr float MovingSpeed = 10;
    static constexpr float PickupDistance = 0.5f;
    // Where it flies to: ahead of the player and above his middle.
    static constexpr float ForwardOffset = 1.2f;
    static constexpr float HeightOffset = 0.5f;
    // Seconds that it lies there at least, and that it waits for once the player has come.
    static constexpr float PickingDelayMin = 1.8f;
    static constexpr float PickingDelayMax = 2.2f;
    static constexpr float PickStartingDelayMin = 0.2f;
    static constexpr float PickStartingDelayMax = 0.6f;

    Handle<PickupItem> pickup;

    DetectorType GetDetectorType() const override { return DetectorType::Money; }
    /// Nothing while it is on its way.
    void TryPick(const PlayerHandler& playerHandler);

    void WhenEnabled() override;
    void WhenDisabled() override { Reset(); }

    /// It has arrived, or gives up for now.
    Event<> OnResetEvent;

private:
    Routine Picking(const PlayerHandler& playerHandler);
    void Reset();

    bool _isTrying = false;
    /// Game seconds.
    float _pickingStart = 0;
    float _pickingDelay = 0;
};

class MoneyAutoPickDetector : public IDetector
{
public:
    MoneyAutoPickDetector(MoneyAutoPick& view, const PlayerHandler& playerHandler);
    const DetectorView* GetView() const override { return _pickerView.get(); }
    /// Not for drivers.
    bool IsActive() const override;
    Vector3 GetPosition() const override { return _pickerView->object().position(); }
    void PlayerDetected() override;
    void PlayerMissed() override { _detected = false; }

private:
    Handle<MoneyAutoPick> _pickerView;
    const PlayerHandler& _playerHandler;
    bool _detected = false;
    Subscription _reset;
};

} // namespace game
