#pragma once

#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

class PlayerMachine;
class PropertyOverviewRig;

/// The controls of a tour through a property: the next camera, and the end.
class PropertyOverviewScreen : public Component
{
    REFLECTED(PropertyOverviewScreen)
public:
    void Init(PlayerMachine& playerMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnEntered(Handle<PropertyOverviewRig>) { _showControls->Run(); }
    void OnLeft() { _hideControls->Run(); }

    Handle<Button> _stopOverview;
    Handle<Button> _nextCamera;
    Handle<AbstractRunnable> _showControls;
    Handle<AbstractRunnable> _hideControls;
    PlayerMachine* _playerMachine = nullptr;
    Subscriptions _listeners;
};

} // namespace game
