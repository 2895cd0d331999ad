#pragma once

#include "vehicles/stunts/stunt_strategies.h"

#include <memory>

namespace game
{

/// Notices the stunts of a vehicle while it is switched on, and fills its boost for them.
class StuntDetect : public Component, public ContactListener
{
    REFLECTED(StuntDetect)
public:
    const StuntSettings* settings = nullptr;
    bool detectDrift = true;
    bool detectJump = true;
    bool detectFlips = true;

    StuntCombo& GetCombo() { return _combo; }

    void WhenCreated() override;
    void WhenEnabled() override { Restart(); }
    /// For a vehicle that has crashed or was put somewhere: coming down from there is no stunt.
    void Restart();
    void EachStep() override;
    void OnContactStay(const Contact& /*contact*/) override { _isTouching = true; }

private:
    void OnJumpComplete();
    void OnFlipComplete();
    void AddBoost(float boost);

    Handle<RaycastVehicle> _vehicle;
    Handle<Motor> _engine;
    std::unique_ptr<DriftStrategy> _drift;
    std::unique_ptr<JumpStrategy> _jump;
    std::unique_ptr<FlipStrategy> _flip;
    StuntCombo _combo;
    bool _isTouching = false;
    /// Since it began anew.
    bool _hasStood = false;
    /// The wheels still tell what they felt before.
    bool _isFirstStep = false;
    /// Seconds for which the body has lain on something since the wheels left the ground.
    float _lyingTime = 0;
};

} // namespace game
