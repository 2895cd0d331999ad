#pragma once

#include "jobs/job_screen.h"
#include "jobs/kitchen/kitchen_state.h"

#include <vector>

namespace game
{

class AnimatedSlider;
class EventMachine;
class KitchenCookingInfo;

/// One ingredient of the list.
class KitchenIngredientItem : public Component
{
    REFLECTED(KitchenIngredientItem)
public:
    void Init(const Sprite* sprite) { _icon->SetSprite(sprite); }
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }

    /// It comes later.
    void SetNormalState();
    /// It is the next one.
    void SetCurrentState();
    /// It lies on the pizza.
    void SetCompleteState();

private:
    Handle<Image> _icon;
    Handle<AbstractRunnable> _normalState;
    Handle<AbstractRunnable> _currentState;
    Handle<AbstractRunnable> _completeState;
};

/// What the pizza is made of, as far as there are rows for it.
class KitchenRecipe : public Component
{
    REFLECTED(KitchenRecipe)
public:
    void Init(const KitchenOrderRecipe& recipe);
    /// The ingredient has been placed; the next one is wanted.
    void Complete(int index);

private:
    std::vector<Handle<KitchenIngredientItem>> _items;
    int _count = 0;
};

/// How far the pizza in the oven is, from raw to burnt.
class KitchenCookingSlider : public Component
{
    REFLECTED(KitchenCookingSlider)
public:
    void Init(const KitchenCookingInfo& cookingInfo);
    void ResetSlider();
    void UpdateSlider(const Phrase& title, float value);

private:
    void UpdateStage(const Phrase& title);

    Handle<Label> _stageTitle;
    /// Before the pizza has been in the oven.
    WordIDs _initialStage = NoText;
    Handle<AnimatedSlider> _slider;
    // Bands along the slider, below the same element.
    Handle<Element> _goodMetricRect;
    Handle<Element> _perfectMetricRect;
    Handle<AbstractRunnable> _stageUpdatedTrigger;
};

/// The pizzeria's panel: which pizza is wanted, what goes on it, how it bakes, and how long the player may stay away. It
/// also hands every finished order to the payout.
class KitchenScreen : public JobScreen
{
    REFLECTED(KitchenScreen)
public:
    void Init(KitchenState& state, EventMachine& eventMachine, const KitchenCookingInfo& cookingInfo,
              MasteringHandler& masteringHandler);
    void AddListeners() override;

protected:
    void PrepareElements() override;
    void OnExitJob() override;

private:
    void OnEnterOrder(const KitchenOrderPtr& order);
    void OnOrderComplete(const KitchenOrderPtr& order);
    void OnConstructionIngredientComplete(int index) { _recipeView->Complete(index); }
    void OnExitConstruction();
    void OnEnterCooking();
    void OnCookingStateUpdated(const KitchenCookingState& state);
    void OnExitCooking();
    void OnLeaveRoom();
    void OnLeavePercentUpdated(float percent);
    void OnEnterRoom();

    Handle<KitchenRecipe> _recipeView;
    Handle<KitchenCookingSlider> _cookingView;
    Handle<AnimatedSlider> _leaveSliderView;
    Handle<Element> _order;
    Handle<Label> _note;
    Handle<Label> _price;
    Handle<AbstractRunnable> _orderShow;
    Handle<AbstractRunnable> _recipeShow;
    Handle<AbstractRunnable> _recipeHide;
    Handle<AbstractRunnable> _cookingShow;
    Handle<AbstractRunnable> _cookingHide;
    Handle<AbstractRunnable> _leaveShow;
    Handle<AbstractRunnable> _leaveHide;

    KitchenState* _state = nullptr;
    EventMachine* _eventMachine = nullptr;
};

} // namespace game
