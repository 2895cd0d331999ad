/*
 * Keeps the running numbers of each kind of stunt and joins stunts into a combo through the same
 * interface, so a combo can be driven and read like a single stunt. The trackers hold references
 * to the vehicle and the settings, and the combo holds plain pointers to its parts, so all of
 * these must outlive their users.
 */
#pragma once

#include "platform/cars/raycastcar.h"
#include "vehicles/stunts/stunt_settings.h"
#include "vehicles/stunts/stunt_strategy.h"

#include <vector>

namespace game
{

/// Between the titles of a combo.
inline constexpr const char* TitleSeparator = " <color=white>+</color> ";

/// The vehicle slides sideways.
class DriftStrategy : public IStuntStrategy
{
public:
    DriftStrategy(RaycastVehicle& vehicle, const StuntSettings& settings);
    StateController& GetStateController() override { return _state; }
    void Update(float deltaTime) override;
    StuntData GetData() const override;

private:
    /// Metres a second.
    static constexpr float MinSpeed = 5;

    // Leaves the timer alone, so a drift that is canceled while sliding begins again from a score
    // of 0.
    void Clear() { _score = 0; }

    RaycastVehicle& _vehicle;
    const StuntSettings& _settings;
    StateController _state;
    // The drift goes on while this is above 0.
    float _connectTimer = 0;
    float _score = 0;
};

/// The vehicle flies.
class JumpStrategy : public IStuntStrategy
{
public:
    JumpStrategy(RaycastVehicle& vehicle, const StuntSettings& settings);
    StateController& GetStateController() override { return _state; }
    void Update(float deltaTime) override;
    StuntData GetData() const override;
    /// Watches from here on.
    void Begin() { _lastGroundedPosition = _vehicle.object().position(); }
    /// Metres and seconds together.
    float GetLength() const { return _distance + _time; }

private:
    // Keeps the last grounded position, which only Update and Begin move.
    void Clear() { _distance = _time = 0; }

    RaycastVehicle& _vehicle;
    const StuntSettings& _settings;
    StateController _state;
    Vector3 _lastGroundedPosition;
    float _distance = 0;
    float _time = 0;
};

/// The vehicle turns over in the air.
class FlipStrategy : public IStuntStrategy
{
public:
    FlipStrategy(RaycastVehicle& vehicle, const StuntSettings& settings);
    StateController& GetStateController() override { return _state; }
    void Update(float deltaTime) override;
    StuntData GetData() const override;
    float GetBoost() const;

private:
    struct Turn
    {
        // Points into the settings' list, which must not be reallocated while turns are held.
        const Stunt* stunt;
        float degrees = 0;

        // Whole turns only: at a threshold of 180, 359 degrees give 1 and 360 give 2. The
        // threshold must be above 0.
        float count() const { return std::floor(degrees / stunt->angleThreshold); }
    };
    void Clear() { _turns.clear(); }

    RaycastVehicle& _vehicle;
    const StuntSettings& _settings;
    StateController _state;
    /// Begun since the last time on the ground.
    std::vector<Turn> _turns;
};

/// Stunts that overlap in time count as one.
class StuntCombo : public IStuntStrategy
{
public:
    // Call this before AddListeners, which subscribes only to the strategies present by then.
    void Add(IStuntStrategy& strategy) { _strategies.push_back(&strategy); }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    StateController& GetStateController() override { return _state; }
    void Update(float deltaTime) override;
    StuntData GetData() const override;

private:
    // Only the first start has an effect; later ones find the combo already running.
    void OnStrategyStarted() { _state.Start(); }
    void OnStrategyComplete();
    void OnStarted();
    void OnCanceled();
    void OnReset();

    StateController _state;
    std::vector<IStuntStrategy*> _strategies;
    Subscriptions _listeners;
};

} // namespace game
