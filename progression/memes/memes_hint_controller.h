#pragma once

#include "core/time/worker.h"
#include "platform/interface/minimap.h"
#include "progression/memes/memes_provider.h"

#include <map>

namespace game
{

class MissionArrowModule;
class PlayerHandler;

struct MemesHintBindings
{
    REFLECTED(MemesHintBindings)
    /// Above all cards in the city.
    Handle<Object> cards;
    /// Of radius 1 at scale 1.
    Handle<Object> hintZone;
    Handle<MapEntity> hintIcon;
};

/// Marks, for a while, the part of the city where a missing card lies.
class MemesHintController
{
public:
    /// The host runs its worker.
    MemesHintController(Component& host, MemesProvider& provider, const MemesHintBindings& bindings);
    void Init(PlayerHandler& playerHandler, MissionArrowModule& arrow);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    Event<> OnHintShowEvent;
    Event<> OnHintHideEvent;
    /// Seconds that are left.
    Event<float> OnHintTimeUpdatedEvent;

private:
    void OnShowHint(const NonConsumableObject& card);
    void OnPicked(const NonConsumableObject& card);
    void Place(Vector3 card);
    void ProcessHint();
    void RemoveHint();

    Component& _host;
    MemesProvider& _provider;
    MemesHintBindings _bindings;
    Worker _hintWorker;
    std::map<const NonConsumableObject*, Handle<Object>> _points;
    /// Of the hint that is shown; null without one.
    const NonConsumableObject* _lastCard = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    MissionArrowModule* _arrow = nullptr;
    float _startTime = 0;
    Subscriptions _listeners;
};

} // namespace game
