#pragma once

#include "jobs/driving/mini_game_client.h"

namespace game
{

ENUMERATION(PatientState, Waiting, Boarded, Delivered, Canceled)

/// Somebody who waits for an ambulance, rides in one, or has done so.
class AmbulancePatient : public MiniGameClient
{
public:
    using MiniGameClient::MiniGameClient;

    PatientState GetState() const { return _state; }
    void SetState(PatientState state) { _state = state; }
    bool IsBoarded() const override { return _state == PatientState::Boarded; }
    bool CanRelease() const override { return _state == PatientState::Delivered || _state == PatientState::Canceled; }
    void SetInjuredIdle();
    /// Nobody is to blame.
    void Kill();

private:
    PatientState _state = PatientState::Waiting;
};

} // namespace game
