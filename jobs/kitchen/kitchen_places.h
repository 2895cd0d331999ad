#pragma once

#include "jobs/kitchen/kitchen_items.h"
#include "ui/tween/abstract_runnable.h"

namespace platform
{
class ParticleSystem;
class SpriteRenderer;
} // namespace platform

namespace game
{

class Hint;
class KitchenEntryInteraction;
class PlayerHandler;

/// A stand where one kind of ingredient lies ready.
class KitchenIngredientSpawner : public Component
{
    REFLECTED(KitchenIngredientSpawner)
public:
    KitchenIngredientData* data = nullptr;
};

/// Notices the player who leaves the kitchen. It sits beside the room's volume.
class KitchenRoom : public Component, public VolumeListener
{
    REFLECTED(KitchenRoom)
public:
    Handle<Collider> roomCollider;
    std::vector<Handle<KitchenIngredientSpawner>> spawners;

    void Init(const PlayerHandler& playerHandler) { _playerHandler = &playerHandler; }
    void StartStage() { roomCollider->SetEnabled(true); }
    void FinishStage() { roomCollider->SetEnabled(false); }

    void OnVolumeEnter(const Visitor& visitor) override;
    void OnVolumeExit(const Visitor& visitor) override;

    Event<> OnPlayerEnterTrigger;
    Event<> OnPlayerExitTrigger;

private:
    bool IsPlayer(const Visitor& visitor) const;

    const PlayerHandler* _playerHandler = nullptr;
};

/// A place of the kitchen that is there only in its phase of an order. It sits beside its volume, and items that it takes
/// go to where it stands.
class KitchenPlace : public Component, public VolumeListener
{
    REFLECTED(KitchenPlace)
public:
    void Init(const KitchenSettings& settings) { _settings = &settings; }
    /// Nothing moves on without it.
    void WhenDisabled() override { StopTweens(); }

protected:
    const KitchenSettings& settings() const { return *_settings; }

    // Movements to wait for.

    Wait Pull(const KitchenItemView& item, float duration, Ease turning, Ease moving);
    Wait Scale(Object& item, float scale, float duration, Ease ease);
    /// Ends with the place.
    Tween Follow(Tween tween) { return _tweens.emplace_back(std::move(tween)); }
    void StopTweens();

private:
    const KitchenSettings* _settings = nullptr;
    std::vector<Tween> _tweens;
};

/// The table where the pizza is put together.
class KitchenConstructionPlace : public KitchenPlace
{
    REFLECTED(KitchenConstructionPlace)
public:
    /// As an ingredient bursts into its pieces.
    Handle<AbstractRunnable> placedAnimation;
    Handle<AbstractRunnable> iconChanged;
    /// The next ingredient.
    Handle<SpriteRenderer> currentIngredient;
    Handle<Object> infoBubble;

    const Handle<KitchenMealView>& GetMeal() const { return _meal; }
    void StartStage(KitchenMealView& meal);
    void FinishStage();
    void ChangeIcon(Sprite* icon);
    void Place(KitchenIngredientView& ingredient, std::vector<KitchenExtraPlace> extras);

    void OnVolumeEnter(const Visitor& visitor) override;

    Event<KitchenIngredientView&> OnIngredientDetected;
    Event<KitchenIngredientView&> OnIngredientPlaced;

private:
    Routine PlaceSequence(Handle<KitchenIngredientView> ingredient, std::vector<KitchenExtraPlace> extras);
    Wait PlaceExtras(const std::vector<KitchenExtraPlace>& extras);

    Handle<KitchenMealView> _meal;
};

/// The oven.
class KitchenCookingPlace : public KitchenPlace
{
    REFLECTED(KitchenCookingPlace)
public:
    // While it waits for a pizza.
    Handle<ParticleSystem> zone;
    Handle<Object> information;
    /// While one bakes.
    Handle<Object> burner;

    void StartStage();
    void FinishStage();
    /// Only one.
    void Place(KitchenMealView& meal);
    /// Only the one that it holds.
    void Extract(KitchenMealView& meal);

    void OnVolumeEnter(const Visitor& visitor) override;
    void OnVolumeExit(const Visitor& visitor) override;

    Event<KitchenMealView&> OnMealEnterTrigger;
    Event<KitchenMealView&> OnMealExitTrigger;
    /// It lies in the oven.
    Event<KitchenMealView&> OnMealPlaced;
    Event<KitchenMealView&> OnMealExtracted;

private:
    Routine PlaceSequence(Handle<KitchenMealView> meal);
    void ShowBaking(bool isBaking);

    Handle<KitchenMealView> _meal;
    RoutineHandle _placing;
};

/// The table where the pizza gets its box.
class KitchenPackingPlace : public KitchenPlace
{
    REFLECTED(KitchenPackingPlace)
public:
    Handle<AbstractRunnable> placedAnimation;

    void StartStage();
    void FinishStage();
    /// Only one.
    void Place(KitchenMealView& meal, KitchenPackageView& package);

    void OnVolumeEnter(const Visitor& visitor) override;

    Event<KitchenMealView&> OnMealEnterTrigger;
    /// The box stands in its place.
    Event<KitchenMealView&> OnMealPlaced;

private:
    Routine PlaceSequence(Handle<KitchenMealView> meal, Handle<KitchenPackageView> package);

    bool _hasMeal = false;
};

/// The counter from which the box goes to the customer.
class KitchenDeliveryPlace : public KitchenPlace
{
    REFLECTED(KitchenDeliveryPlace)
public:
    void StartStage();
    void FinishStage();
    /// Only one.
    void Place(KitchenPackageView& package);

    void OnVolumeEnter(const Visitor& visitor) override;

    Event<KitchenPackageView&> OnPackageEnterTrigger;
    Event<KitchenPackageView&> OnPackagePlaced;

private:
    Routine PlaceSequence(Handle<KitchenPackageView> package);

    bool _hasPackage = false;
};

/// The pizzeria in the scene.
struct KitchenBindings
{
    REFLECTED(KitchenBindings)
    Handle<KitchenRoom> room;
    Handle<KitchenConstructionPlace> constructionPlace;
    Handle<KitchenCookingPlace> cookingPlace;
    Handle<KitchenPackingPlace> packingPlace;
    Handle<KitchenDeliveryPlace> deliveryPlace;
    Handle<KitchenEntryInteraction> entryInteraction;
    /// The arrow over the next ingredient.
    Handle<Hint> ingredientHintTemplate;
};

} // namespace game
