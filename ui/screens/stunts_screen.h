#pragma once

#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"
#include "vehicles/stunts/stunt_data.h"

namespace game
{

class PaycheckHandler;
class PlayerVehicleStuntsObserver;

/// The combo of stunts that grows while the player drives, and what became of it. A finished one stays for a while;
/// what happens meanwhile is not shown.
class StuntsScreen : public Component
{
    REFLECTED(StuntsScreen)
public:
    void Init(PlayerVehicleStuntsObserver& stuntsObserver, PaycheckHandler& paycheckHandler);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void WhenStarted() override { _stuntsShow->SetStartState(); }

    // Moments of the animations.

    void OnPay();
    void ComboHidden();

private:
    void OnStarted();
    void OnUpdated(const StuntData& stunt);
    void OnComplete(const StuntData& stunt);
    void OnCanceled();
    void Show();

    Handle<Label> _scoreText;
    Handle<Label> _stuntsText;
    Handle<AbstractRunnable> _stuntsShow;
    Handle<AbstractRunnable> _stuntsComplete;
    Handle<AbstractRunnable> _stuntsFailed;
    Handle<AbstractRunnable> _stuntsCountUpdated;

    /// Begun and not yet over.
    int _startedCount = 0;
    /// A finished combo is on the screen.
    bool _updateLocked = false;
    int _stuntsCount = 0;
    StuntData _lastCompleteStunt;
    PlayerVehicleStuntsObserver* _stuntsObserver = nullptr;
    PaycheckHandler* _paycheckHandler = nullptr;
    Subscriptions _listeners;
};

} // namespace game
