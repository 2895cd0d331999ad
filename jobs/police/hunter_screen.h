#pragma once

#include "jobs/driving/call_job_screen.h"

namespace game
{

class AnimatedSlider;

/// One criminal in the panel: how much he can still take, or that he is beaten.
class HunterCharacterItem : public Component
{
    REFLECTED(HunterCharacterItem)
public:
    Handle<AnimatedSlider> healthSlider;
    Handle<Image> characterImage;
    Handle<Object> deadImage;
    Handle<AbstractRunnable> deadTrigger;
    Handle<AbstractRunnable> damageTrigger;

    /// Unhurt.
    void Init();
    /// 0 to 1.
    void SetHealth(float health);

private:
    bool _deadTriggered = false;
};

/// The criminals of an order, by their numbers in it.
class HunterTargets : public Component
{
    REFLECTED(HunterTargets)
public:
    std::vector<Handle<HunterCharacterItem>> items;

    /// Shows so many, all of them unhurt.
    void ActivateItems(int count);
    void UpdateHealth(int index, float health);
};

/// The police car's panel: calls and, at the scene, the criminals. It also hands every finished order to the payout.
class HunterScreen : public CallJobScreen
{
    REFLECTED(HunterScreen)
public:
    void Init(MiniGameMachine& machine, EventMachine& eventMachine, PaycheckHandler& paycheck,
              MasteringHandler& mastering, AdvertsProvider& adverts);
    void AddListeners() override;

protected:
    void PrepareElements() override;
    void OnExitJob() override;
    void OnAccept() override;
    void OnReject() override;

private:
    void OnOrderComplete(const HunterOrderPtr& order);
    void ShowTargets(bool isShown);

    Handle<HunterTargets> _hunterTargets;
    Handle<AbstractRunnable> _hunterTargetsShow;
    Handle<AbstractRunnable> _hunterTargetsHide;

    bool _targetsVisible = false;
};

} // namespace game
