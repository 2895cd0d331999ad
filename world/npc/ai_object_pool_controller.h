#pragma once

#include "core/time/worker.h"
#include "platform/people/npc.h"

namespace game
{

class PlayerHandler;

class AiObjectPoolManagerData : public Asset
{
    REFLECTED(AiObjectPoolManagerData)
public:
    WorkerSettings* monitoring = nullptr;
    /// Metres from the player.
    float maxDistance = 40;
};

/// Takes back what people's fights leave behind where the player does not see it.
class AiObjectPoolController
{
public:
    /// The host runs its routine.
    AiObjectPoolController(Component& host, const AiObjectPoolManagerData& data);

    void Init(const PlayerHandler& playerHandler) { _playerHandler = &playerHandler; }
    void AddListeners() { _monitoring.Start(); }
    void RemoveListeners() { _monitoring.Stop(); }

private:
    Component& _host;
    const AiObjectPoolManagerData& _data;
    Worker _monitoring;
    const PlayerHandler* _playerHandler = nullptr;
};

} // namespace game
