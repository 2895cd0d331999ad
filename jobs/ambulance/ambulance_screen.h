#pragma once

#include "jobs/driving/call_job_screen.h"

namespace game
{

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
    void OnReject() override;
};

} // namespace game
