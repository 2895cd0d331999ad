#pragma once

#include "jobs/driving_job_screen.h"
#include "platform/base/tweens.h"

namespace game
{

/// The screen of a job whose orders come as calls: offers each of them for a while, and takes it if the player does
/// nothing.
class CallJobScreen : public DrivingJobScreen
{
    REFLECTED(CallJobScreen)
public:
    /// Share of the time for which a call waits, after which it is taken.
    static constexpr float AutoAcceptShare = 0.8f;

    void AddListeners() override;

protected:
    void PrepareElements() override;
    void OnExitJob() override;
    /// The order tells where it leads and what it pays; the call waits so many seconds.
    void ShowCall(const std::string& title, const Order& order, float seconds);
    void HideCall();
    virtual void OnAccept() = 0;
    virtual void OnAcceptClicked() = 0;
    virtual void OnRejectClicked() = 0;

private:
    Handle<Label> _incomeCallTitle;
    Handle<Label> _incomeCallRegion;
    Handle<Label> _incomeCallAddress;
    Handle<Label> _incomePrice;
    Handle<Button> _acceptButton;
    Handle<Slider> _acceptProgress;
    Handle<Button> _rejectButton;
    Handle<AbstractRunnable> _incomeCallShow;
    Handle<AbstractRunnable> _incomeCallHide;
    Tween _autoAcceptTween;
};

} // namespace game
