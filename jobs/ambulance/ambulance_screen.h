#pragma once

#include "jobs/call_job_screen.h"

namespace game
{

class AdvertsProvider;
class EventMachine;
class MiniGameMachine;

/// The ambulance's panel. It also hands every finished order to the payout.
class AmbulanceScreen : public CallJobScreen
{
    REFLECTED(AmbulanceScreen)
public:
    void Init(MiniGameMachine& machine, EventMachine& eventMachine, PaycheckHandler& paycheck,
              MasteringHandler& mastering, AdvertsProvider& adverts);
    void AddListeners() override;

protected:
    void OnAccept() override;
    void OnAcceptClicked() override;
    void OnRejectClicked() override;

private:
    MiniGameMachine* _machine = nullptr;
    EventMachine* _eventMachine = nullptr;
    AdvertsProvider* _adverts = nullptr;
};

} // namespace game
