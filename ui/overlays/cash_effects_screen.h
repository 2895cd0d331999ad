#pragma once

#include "flow/damage/pool_handler.h"
#include "flow/inventory/inventory_object.h"
#include "ui/overlays/running_effects.h"
#include "ui/widgets/popups.h"

namespace platform
{
class FeedbackPlayer;
}

namespace game
{

class InventoryMachine;

/// Where the amounts of one item begin, stop and end.
struct CashFlight
{
    REFLECTED(CashFlight)
    Handle<PopupText> popup;
    Handle<Element> initPosition;
    Handle<Element> inPosition;
    Handle<Element> outPosition;
    PoolHandler<PopupText> pool;
};

/// Lets each change of money and gold fly off its counter.
class CashEffectsScreen : public Component
{
    REFLECTED(CashEffectsScreen)
public:
    void Init(InventoryMachine& inventoryMachine);
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

private:
    void Listen();
    void Listen(const ItemObject& item, CashFlight& flight);
    Routine Fly(CashFlight& flight, int amount);

    Handle<Canvas> _canvas;
    Handle<Object> _safeAreaTransform;
    ItemObject* _cashObservable = nullptr;
    ItemObject* _goldObservable = nullptr;
    Handle<FeedbackPlayer> _cashFeedbacks;
    CashFlight _cash;
    CashFlight _gold;
    float _cashEffectInDuration = 0.5f;
    float _cashEffectOutDuration = 0.5f;
    float _cashEffectInStartSize = 0.4f;
    float _cashEffectInFinishSize = 1;
    float _cashEffectOutFinishSize = 0.6f;
    float _cashEffectInStartAlpha = 0;
    float _cashEffectInFinishAlpha = 1;
    float _cashEffectOutFinishAlpha = 0;

    InventoryMachine* _inventoryMachine = nullptr;
    std::shared_ptr<RunningEffects> _effects;
    Subscriptions _listeners;
};

} // namespace game
