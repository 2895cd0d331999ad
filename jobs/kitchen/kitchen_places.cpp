/*
 * Detects the player and the kitchen's items in the volumes of the scene and animates the items at
 * each place. A place only reports what has entered; its owner answers by calling Place, which
 * starts a routine that takes the item over, moves or scales it, and raises a placed event at the
 * end. Flags or a held handle keep a place from taking a second item during a stage, and
 * StartStage resets them.
 */
#include "jobs/kitchen/kitchen_places.h"

#include "flow/player_handler.h"
#include "jobs/kitchen/kitchen_entry_interaction.h"
#include "platform/effects/particles.h"
#include "platform/picture/render.h"
#include "player/detectors/hint.h"

namespace game
{
namespace
{

Wait Ended(const Tween& tween)
{
    // The tween is captured by value, because the condition is still asked after the caller's own
    // variable is gone.
    return Until([tween] { return !tween.running(); });
}

} // namespace

// ---- Room

bool KitchenRoom::IsPlayer(const Visitor& visitor) const
{
    // Until the room has a player handler, no visitor counts as the player.
    return _playerHandler && _playerHandler->IsPlayer(*visitor.transform);
}

void KitchenRoom::OnVolumeEnter(const Visitor& visitor)
{
    if (IsPlayer(visitor))
        OnPlayerEnterTrigger.Raise();
}

void KitchenRoom::OnVolumeExit(const Visitor& visitor)
{
    if (IsPlayer(visitor))
        OnPlayerExitTrigger.Raise();
}

// ---- All places

Wait KitchenPlace::Pull(const KitchenItemView& item, float duration, Ease turning, Ease moving)
{
    // Turning and moving take equally long, so waiting for the move covers both. The world
    // rotation can serve as a local target because carried items lie at the top of the scene.
    Tweens& tweens = game().tweens();
    Follow(tweens.LocalRotation(item.object(), object().rotation(), {.duration = duration, .ease = turning}));
    return Ended(Follow(tweens.Position(item.object(), object().position(), {.duration = duration, .ease = moving})));
}

Wait KitchenPlace::Scale(Object& item, float scale, float duration, Ease ease)
{
    // The tween starts with the call, whether or not the caller awaits the result.
    return Ended(Follow(game().tweens().LocalScale(item, Vector3::One * scale, {.duration = duration, .ease = ease})));
}

void KitchenPlace::StopTweens()
{
    for (Tween& tween : _tweens)
        tween.Stop();
    _tweens.clear();
}

// ---- Table

void KitchenConstructionPlace::StartStage(KitchenMealView& meal)
{
    _meal = meal;
    // The pizza is held still while ingredients are added; FinishStage lets it go.
    meal.StopMove();
    placedAnimation->SetStartState();
    iconChanged->SetStartState();
    object().SetActive(true);
    SetActive(infoBubble, true);
}

void KitchenConstructionPlace::FinishStage()
{
    object().SetActive(false);
    SetActive(infoBubble, false);
    // The handle is emptied as it is read, so finishing twice releases the pizza only once.
    if (const Handle<KitchenMealView> meal = std::exchange(_meal, {}))
        meal->StartMove();
}

void KitchenConstructionPlace::ChangeIcon(Sprite* icon)
{
    iconChanged->Run();
    currentIngredient->sprite = icon;
}

void KitchenConstructionPlace::OnVolumeEnter(const Visitor& visitor)
{
    // Reports any ingredient, right or wrong; the listener checks it against the recipe.
    if (const Handle<KitchenIngredientView> ingredient = visitor.transform->Find<KitchenIngredientView>())
        OnIngredientDetected.Raise(*ingredient);
}

void KitchenConstructionPlace::Place(KitchenIngredientView& ingredient, std::vector<KitchenExtraPlace> extras)
{
    StartRoutine(PlaceSequence(ingredient, std::move(extras)));
}

// Takes the handle and the list by value, since the routine goes on after Place has returned.
Routine KitchenConstructionPlace::PlaceSequence(Handle<KitchenIngredientView> ingredient,
                                                std::vector<KitchenExtraPlace> extras)
{
    // A single piece keeps the direction in which the player held the ingredient; several are
    // scattered with random rotations.
    for (const KitchenExtraPlace& extra : extras)
        extra.ExtraItem->SetLocalRotation(extras.size() == 1 ? ingredient->object().rotation()
                                                             : game().random().Rotation());
    // This also turns off its collisions, so it does not bump into things while it shrinks.
    ingredient->StopMove();
    co_await Scale(ingredient->object(), 0, settings().ingredientScaleDownDuration, Ease::InBack);
    ingredient->object().SetActive(false);
    placedAnimation->Run();
    // PlaceExtras waits on the tween of its last piece, and an empty list has none.
    if (!extras.empty())
        co_await PlaceExtras(extras);
    // Raised when the pieces lie in their spots, as the listener then moves on in the recipe and
    // may end the stage.
    OnIngredientPlaced.Raise(*ingredient);
}

Wait KitchenConstructionPlace::PlaceExtras(const std::vector<KitchenExtraPlace>& extras)
{
    Tweens& tweens = game().tweens();
    const float duration = settings().extrasMovingDuration;
    Tween last;
    for (const auto& [piece, place] : extras)
    {
        Scale(*piece, 1, settings().extrasScaleUpDuration, Ease::OutBack);
        Follow(tweens.LocalRotation(piece, place->localRotation(), {.duration = duration, .ease = Ease::Linear}));
        // All pieces move for the same duration, so the last tween stands for all of them. Growing
        // has its own duration and is not waited for.
        last = Follow(tweens.LocalPosition(piece, place->localPosition(), {.duration = duration, .ease = Ease::In}));
    }
    return Ended(last);
}

// ---- Oven

void KitchenCookingPlace::ShowBaking(bool isBaking)
{
    // Burner and information exclude each other, and the zone plays only while the oven waits for
    // a pizza.
    SetActive(burner, isBaking);
    SetActive(information, !isBaking);
    if (isBaking)
        zone->Stop();
    else
        zone->Play();
}

void KitchenCookingPlace::StartStage()
{
    _meal = {};
    object().SetActive(true);
    ShowBaking(false);
}

void KitchenCookingPlace::FinishStage()
{
    _meal = {};
    ShowBaking(false);
    // ShowBaking(false) has just turned the information and the zone on, so both are switched off
    // after it.
    SetActive(information, false);
    zone->Stop();
    object().SetActive(false);
}

void KitchenCookingPlace::OnVolumeEnter(const Visitor& visitor)
{
    const Handle<KitchenMealView> meal = visitor.transform->Find<KitchenMealView>();
    // While a pizza is held, even on its way in, further entries are not reported.
    if (meal && !_meal)
        OnMealEnterTrigger.Raise(*meal);
}

void KitchenCookingPlace::OnVolumeExit(const Visitor& visitor)
{
    const Handle<KitchenMealView> meal = visitor.transform->Find<KitchenMealView>();
    // On its way in it may turn out of the volume for a moment.
    if (meal && _meal && !_placing.running())
        OnMealExitTrigger.Raise(*meal);
}

void KitchenCookingPlace::Place(KitchenMealView& meal)
{
    if (_meal)
        return;
    // Set before the routine starts, so that triggers during the move find the oven taken.
    _meal = meal;
    _placing = StartRoutine(PlaceSequence(meal));
}

Routine KitchenCookingPlace::PlaceSequence(Handle<KitchenMealView> meal)
{
    meal->StopMove();
    co_await Pull(*meal, settings().mealMovingCookingDuration, Ease::Linear, Ease::In);
    // Free again before baking is announced, so the player can take it out at any moment.
    meal->StartMove();
    ShowBaking(true);
    OnMealPlaced.Raise(*meal);
}

void KitchenCookingPlace::Extract(KitchenMealView& meal)
{
    // Only the pizza that is held can be extracted; another one leaving the volume changes
    // nothing.
    if (_meal.get() != &meal)
        return;
    // Cleared before the event, so the oven can take the same pizza again if it needs more time.
    _meal = {};
    ShowBaking(false);
    OnMealExtracted.Raise(meal);
}

// ---- Packing

void KitchenPackingPlace::StartStage()
{
    _hasMeal = false;
    placedAnimation->SetStartState();
    object().SetActive(true);
}

void KitchenPackingPlace::FinishStage() { object().SetActive(false); }

void KitchenPackingPlace::OnVolumeEnter(const Visitor& visitor)
{
    const Handle<KitchenMealView> meal = visitor.transform->Find<KitchenMealView>();
    if (meal && !_hasMeal)
        OnMealEnterTrigger.Raise(*meal);
}

void KitchenPackingPlace::Place(KitchenMealView& meal, KitchenPackageView& package)
{
    // exchange returns the old value: the first call gets false and starts the routine, later ones
    // get true and do nothing until StartStage.
    if (!std::exchange(_hasMeal, true))
        StartRoutine(PlaceSequence(meal, package));
}

Routine KitchenPackingPlace::PlaceSequence(Handle<KitchenMealView> meal, Handle<KitchenPackageView> package)
{
    package->StopMove();
    // Pizza and box are both held still for the whole sequence: the pizza moves in, shrinks and is
    // hidden before the box grows.
    meal->StopMove();
    co_await Pull(*meal, settings().mealMovingPackagingDuration, Ease::OutBack, Ease::InBack);
    placedAnimation->Run();
    co_await Scale(meal->object(), 0, settings().mealScaleDownPackagingDuration, Ease::InBack);
    meal->object().SetActive(false);
    co_await Scale(package->object(), 1, settings().packageScaleUpDuration, Ease::OutBack);
    package->StartMove();
    // The box can already be carried at this point, which the delivery stage opened by the
    // listener relies on.
    OnMealPlaced.Raise(*meal);
}

// ---- Counter

void KitchenDeliveryPlace::StartStage()
{
    _hasPackage = false;
    object().SetActive(true);
}

void KitchenDeliveryPlace::FinishStage() { object().SetActive(false); }

void KitchenDeliveryPlace::OnVolumeEnter(const Visitor& visitor)
{
    const Handle<KitchenPackageView> package = visitor.transform->Find<KitchenPackageView>();
    if (package && !_hasPackage)
        OnPackageEnterTrigger.Raise(*package);
}

void KitchenDeliveryPlace::Place(KitchenPackageView& package)
{
    // The flag stays set after the package is let go, so the package lying on the counter is not
    // taken a second time.
    if (!std::exchange(_hasPackage, true))
        StartRoutine(PlaceSequence(package));
}

Routine KitchenDeliveryPlace::PlaceSequence(Handle<KitchenPackageView> package)
{
    package->StopMove();
    co_await Pull(*package, settings().packageToDeliveringStartDuration, Ease::InOutBack, Ease::InBack);
    package->StartMove();
    // Raised only once the package has arrived; the listener then works out the bonus and
    // completes the order, so the move still costs order time.
    OnPackagePlaced.Raise(*package);
}

REFLECT(KitchenIngredientSpawner, Component) { FIELDS(KitchenIngredientSpawner, data) }
REFLECT(KitchenRoom, Component) { FIELDS(KitchenRoom, roomCollider, spawners) }
REFLECT(KitchenPlace, Component) {}
REFLECT(KitchenConstructionPlace, KitchenPlace)
{
    FIELDS(KitchenConstructionPlace, placedAnimation, iconChanged, currentIngredient, infoBubble)
}
REFLECT(KitchenCookingPlace, KitchenPlace) { FIELDS(KitchenCookingPlace, zone, information, burner) }
REFLECT(KitchenPackingPlace, KitchenPlace) { FIELDS(KitchenPackingPlace, placedAnimation) }
REFLECT(KitchenDeliveryPlace, KitchenPlace) {}
REFLECT_FIELDS(KitchenBindings, room, constructionPlace, cookingPlace, packingPlace, deliveryPlace, entryInteraction,
               ingredientHintTemplate)

} // namespace game
