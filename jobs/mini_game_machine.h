#pragma once

#include "core/saving/result_records.h"
#include "jobs/job_states.h"

namespace game
{

/// Which job the player is busy with. None can be begun yet, so none is ever active.
class MiniGameMachine
{
public:
    explicit MiniGameMachine(const Clock& clock) : _taxiState(clock), _ambulanceState(clock), _hunterState(clock) {}

    TaxiState& taxiState() { return _taxiState; }
    AmbulanceState& ambulanceState() { return _ambulanceState; }
    HunterState& hunterState() { return _hunterState; }

    /// Null for what is no job of its own.
    BaseState* GetState(MiniGameType type)
    {
        return type == MiniGameType::Taxi        ? &_taxiState
               : type == MiniGameType::Ambulance ? static_cast<BaseState*>(&_ambulanceState)
               : type == MiniGameType::Hunter    ? &_hunterState
                                                 : nullptr;
    }
    bool IsActive(MiniGameType type) const
    {
        return (type == MiniGameType::Taxi && _taxiState.isActive()) ||
               (type == MiniGameType::Ambulance && _ambulanceState.isActive()) ||
               (type == MiniGameType::Hunter && _hunterState.isActive());
    }
    void TryEnterCollectorState() {}

private:
    TaxiState _taxiState;
    AmbulanceState _ambulanceState;
    HunterState _hunterState;
};

} // namespace game
