#pragma once

#include "jobs/driving/driving_job_screen.h"
#include "platform/base/tweens.h"

namespace game
{

class AdvertsProvider;
class EventMachine;
class MiniGameMachine;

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
    /// The name is that of the job in reports and for adverts.
    void InitCalls(const char* jobName, MiniGameMachine& machine, EventMachine& eventMachine, AdvertsProvider& adverts);
    /// The order tells where it leads and what it pays; the call waits so many seconds.
    void ShowCall(const Phrase& title, const Order& order, float seconds);
    void HideCall();
    virtual void OnAccept() = 0;
    virtual void OnReject() = 0;

    MiniGameMachine* _machine = nullptr;
    EventMachine* _eventMachine = nullptr;

private:
    void OnAcceptClicked();
    void OnRejectClicked();

    Handle<Label> _incomeCallTitle;
    Handle<Label> _incomeCallRegion;
    Handle<Label> _incomeCallAddress;
    Handle<Label> _incomePrice;
    Handle<Button> _acceptButton;
    Handle<Slider> _acceptProgress;
    Handle<Button> _rejectButton;
    Handle<AbstractRunnable> _incomeCallShow;
    Handle<AbstractRunnable> _incomeCallHide;

    const char* _jobName = "";
    AdvertsProvider* _adverts = nullptr;
    Tween _autoAcceptTween;
};

} // namespace game
