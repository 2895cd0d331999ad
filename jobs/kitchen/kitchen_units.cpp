/*
 * Brings the items of a kitchen order into the world, remembers which are used up, and sends them
 * back to their pools when the order ends. Spawn enters an item in the list of its group, the Use
 * and IsUsed methods look it up there, and ReleaseAllGroups empties the lists. One arrow is shared
 * by all ingredients: MakeActive puts it over the next one needed, and grabbing that one hides it.
 * SpawnIngredients creates the arrow, so it has to run before MakeActive.
 */
#include "jobs/kitchen/kitchen_units.h"

#include "flow/player_handler.h"
#include "platform/picture/render.h"
#include "player/detectors/hint.h"
#include "player/interaction/grabber.h"

#include <algorithm>

namespace game
{
namespace
{

constexpr float HintScale = 0.3f;
/// Metres above what it points to.
constexpr float HintOffset = 0.1f;

// Compares addresses, so it finds the very object that was spawned and not one that looks the
// same. Gives the end of the list for an item that is not in it.
template <class T>
auto FindUnit(T& units, const auto& item)
{
    return std::ranges::find(units, &item, [](const auto& unit) { return unit.Item->GetItem().get(); });
}

// An item that is not in the list is passed over silently.
template <class T>
void Use(std::vector<KitchenUnit<T>>& units, const T& item)
{
    if (const auto unit = FindUnit(units, item); unit != units.end())
        unit->IsUsed = true;
}

// An item that is not in the list, such as one already released, counts as not used.
template <class T>
bool IsUsed(const std::vector<KitchenUnit<T>>& units, const T& item)
{
    const auto unit = FindUnit(units, item);
    return unit != units.end() && unit->IsUsed;
}

} // namespace

KitchenUnits::KitchenUnits(const KitchenSettings& settings, const KitchenBindings& bindings,
                           PlayerHandler& playerHandler, Grabber& grabber)
    : _settings(settings), _bindings(bindings), _playerHandler(playerHandler), _grabber(grabber)
{
}

void KitchenUnits::AddListeners() { _listeners.Add(_playerHandler.OnOwnItemEvent, this, &KitchenUnits::OnGrabItem); }

// ---- They come

template <class T>
T& KitchenUnits::Spawn(std::vector<KitchenUnit<T>>& units, PoolHandler<T>& pool, const Handle<T>& original,
                       const Object& place, float scale)
{
    // The reference is to the pooled object and not to the entry in the list, so it stays good
    // when the list grows.
    T& item = *units.emplace_back(pool.Pool(original)).Item->GetItem();
    // Extras and packages come with scale 0 and stay invisible until someone scales them up.
    // Ingredients and meals come at full size.
    item.object().SetLocalScale(Vector3::One * scale);
    item.object().SetPose(place.position(), place.rotation());
    return item;
}

void KitchenUnits::SpawnIngredients()
{
    // Every stand has a pool of its own, which the map creates at the first use.
    for (const Handle<KitchenIngredientSpawner>& stand : _bindings.room->spawners)
        Spawn(_ingredients, _ingredientsPools[stand.get()], stand->data->mainTemplate, stand->object(), 1).StartMove();
    // The arrow outlives repeated calls within an order. ReleaseAllGroups destroys it, so the next
    // order makes a new one.
    if (_ingredientHint)
        return;
    // Far from the player, who would be shown it at the place where it comes into the world.
    _ingredientHint = _bindings.room->game().world().Instantiate(_bindings.ingredientHintTemplate, Vector3(), {});
    _ingredientHint->object().SetLocalScale(Vector3::One * HintScale);
    _ingredientHint->Hide();
}

KitchenMealView& KitchenUnits::SpawnMeal()
{
    KitchenMealView& meal = Spawn(_meals, _mealPool, _settings.mealTemplate, _bindings.constructionPlace->object(), 1);
    meal.Init();
    return meal;
}

std::vector<KitchenExtraPlace> KitchenUnits::SpawnExtras(KitchenMealView& meal, const KitchenIngredientView& ingredient)
{
    Random& random = meal.game().random();
    std::vector<KitchenExtraPlace> places;
    // The count is drawn once, but the template anew for each piece, so one ingredient can scatter
    // different pieces.
    for (int count = ingredient.data->GetExtrasCount(random); count > 0; --count)
    {
        const Handle<MeshRenderer>& original = ingredient.data->GetExtraTemplate(random);
        // A piece that gets no place keeps scale 0, yet stays in the list and is released with the
        // others. With five pieces and three places, three places are returned and five pieces go
        // back later.
        Object& piece = Spawn(_extras, _extrasPools[original.get()], original, ingredient.object(), 0).object();
        piece.SetParent(&meal.object());
        if (const std::optional<KitchenExtraPlace> place = meal.AddExtra(piece, ingredient.data->type))
            places.push_back(*place);
    }
    return places;
}

KitchenPackageView& KitchenUnits::SpawnPackage()
{
    return Spawn(_packages, _packagePool, _settings.packageTemplate, _bindings.packingPlace->object(), 0);
}

// ---- They are used

void KitchenUnits::UseIngredient(const KitchenIngredientView& ingredient) { Use(_ingredients, ingredient); }
void KitchenUnits::UseMeal(const KitchenMealView& meal) { Use(_meals, meal); }
void KitchenUnits::UsePackage(const KitchenPackageView& package) { Use(_packages, package); }
bool KitchenUnits::IsUsedIngredient(const KitchenIngredientView& ingredient) const
{
    return IsUsed(_ingredients, ingredient);
}
bool KitchenUnits::IsUsedMeal(const KitchenMealView& meal) const { return IsUsed(_meals, meal); }
bool KitchenUnits::IsUsedPackage(const KitchenPackageView& package) const { return IsUsed(_packages, package); }

// ---- They go

void KitchenUnits::TryUnGrab(const Object& item)
{
    // The grabber is held by a handle and may be gone by now.
    if (_grabber && _grabber->HasGrabbed(item))
        _grabber->Throw(0);
}

template <class T>
void KitchenUnits::ReleaseUnits(std::vector<KitchenUnit<T>>& units)
{
    // The list is emptied before the first item shrinks, so a new order can fill it while the old
    // items are still on their way out.
    for (const auto& [item, isUsed] : std::exchange(units, {}))
    {
        const Handle<Object>& object = item->GetTransform();
        TryUnGrab(*object);
        // Runs when the shrinking ends, or at once for a hidden item. It holds its own copy of the
        // pool item, since the list has let go of it, and restores the full size before giving it
        // back.
        const auto release = [this, item] {
            // He may have taken it again meanwhile.
            TryUnGrab(*item->GetTransform());
            item->GetTransform()->SetLocalScale(Vector3::One);
            item->Release();
        };
        if (object->active())
            object->game().tweens().LocalScale(
                object, {}, {.duration = _settings.releaseScaleDuration, .ease = Ease::InBack, .onComplete = release});
        else
            release();
    }
}

void KitchenUnits::ReleaseAllGroups()
{
    ReleaseUnits(_ingredients);
    ReleaseUnits(_extras);
    ReleaseUnits(_meals);
    ReleaseUnits(_packages);
    // Leaves the handle empty, which is what SpawnIngredients and OnGrabItem test.
    Destroy(std::exchange(_ingredientHint, {}));
}

// ---- Arrow

void KitchenUnits::MakeActive(const KitchenIngredientData& kind)
{
    // The kind is matched by the address of its data. The first unused one in the order of the
    // stands wins; if none is left, the arrow stays as it was.
    const auto unit = std::ranges::find_if(
        _ingredients, [&](const auto& each) { return !each.IsUsed && each.Item->GetItem()->data == &kind; });
    if (unit != _ingredients.end())
        SetHintArrow(*unit->Item->GetItem());
}

void KitchenUnits::SetHintArrow(const KitchenIngredientView& ingredient)
{
    // Remembered before the check below, so that OnGrabItem knows the current ingredient even
    // while the arrow is hidden.
    _activeTransform = ingredient.object();
    // He may have taken it before it was its turn.
    if (_grabber && _grabber->HasGrabbed(ingredient.object()))
        return _ingredientHint->Hide();
    const Handle<Collider> collider = ingredient.object().FindDown<Collider>();
    // The arrow stands above the ingredient's position by the collider's height and the offset:
    // 0.25 high gives 0.35. Without a collider the offset alone counts.
    const float height = collider ? collider->bounds().size().y : 0;
    _ingredientHint->object().SetPosition(ingredient.object().position() + Vector3::Up * (height + HintOffset));
    _ingredientHint->Show();
}

void KitchenUnits::OnGrabItem(const TemporaryOwningInfo& info)
{
    // The player also picks things up when no order runs, and then there is no arrow to hide.
    if (_ingredientHint && info.Item == _activeTransform)
        _ingredientHint->Hide();
}

} // namespace game
