/*
 * Plays one pizza order with walking, looking and key presses. Before each step Work checks that
 * the kitchen is still active with an order, and DoNext picks the step by the stage the kitchen is
 * in, so a step that achieved nothing is tried again. Carry brings a thing to its place by way of
 * Take and Put, and Bake adds the waiting around the cooking. The waits pass frames of the script
 * and are bounded by a time.
 */
#include "app/tools/play_script/commands.h"
#include "app/tools/play_script/script.h"
#include "app/tools/play_script/words.h"
#include "jobs/jobs_module.h"
#include "jobs/kitchen/kitchen_places.h"
#include "jobs/mini_game_machine.h"

#include <algorithm>
#include <cstdio>

namespace game
{
namespace
{

/// Makes the pizza of his order as somebody does who knows where everything stands.
class CookAtWork
{
public:
    // The end is a moment on the unscaled clock, not a duration. The other number is how many
    // seconds Bake lets pass after the multiplier has risen above zero.
    CookAtWork(Script& script, double end, double late)
        : _script(script), _kitchen(script.root().jobs().miniGameMachine().kitchenState()), _end(end), _late(late)
    {
    }

    void Work()
    {
        while (!_kitchen.IsOrder() && now() < _end)
            _script.Frame();
        while (_kitchen.isActive() && _kitchen.IsOrder() && now() < _end)
            DoNext();
        _script.Press("W", false);
        if (!_kitchen.isActive())
            std::printf("  he cooks no longer: %s\n", _script.Fate());
    }

private:
    double now() const { return _script.game.clock().exactUnscaledTime(); }

    void DoNext()
    {
        if (_kitchen.IsConstruction())
            return Carry<KitchenIngredientView, KitchenConstructionPlace>(
                [this](const KitchenIngredientView& each) { return each.data == NextIngredient(); });
        if (_kitchen.IsCooking())
            return Bake();
        if (_kitchen.IsPacking())
            return Carry<KitchenMealView, KitchenPackingPlace>();
        if (_kitchen.IsDelivery())
            return Carry<KitchenPackageView, KitchenDeliveryPlace>();
        // In none of these stages a frame must still pass, or the loop in Work would spin without
        // the game going on.
        _script.Frame();
    }

    const KitchenIngredientData* NextIngredient() const
    {
        const auto& ingredients = _kitchen.order()->Recipe->ingredients;
        // Stays at the last ingredient once all are placed but the stage has not changed yet: of
        // three, _placed = 3 gives index 2.
        return ingredients[std::min(_placed, ingredients.size() - 1)];
    }

    /// Takes something, and waits until it has found its place.
    template <class Thing, class Place>
    void Carry(auto isWanted)
    {
        const std::size_t placed = _placed;
        // Subscribed before he takes anything, so that nothing placed on the way is missed. Index
        // 0 makes _placed 1, and the next round fetches the second ingredient.
        const Subscription noticed = _kitchen.OnConstructionIngredientCompleteEvent.Subscribe(
            [this](int index) { _placed = std::size_t(index) + 1; });
        for (const Handle<Thing>& thing : _script.game.world().template FindAll<Thing>())
        {
            if (!isWanted(*thing))
                continue;
            Take(thing->object());
            break;
        }
        const Handle<Place> place = _script.game.world().template Find<Place>();
        if (!place)
            return;
        Put(place->object());
        const double enough = now() + 3;
        // Ends early when the place vanishes or goes inactive, or when an ingredient is reported.
        // After three seconds without either, DoNext chooses again, with _placed unchanged.
        while (place && place->activeAndEnabled() && _placed == placed && now() < enough)
            _script.Frame();
    }
    template <class Thing, class Place>
    void Carry()
    {
        Carry<Thing, Place>([](const Thing&) { return true; });
    }

    void Bake()
    {
        float value = 0;
        // Declared after the value that it writes to, and so destroyed before it.
        const Subscription noticed = _kitchen.OnCookingStateUpdatedEvent.Subscribe(
            [&value](const KitchenCookingState& state) { value = state.Multiplier; });
        Carry<KitchenMealView, KitchenCookingPlace>();
        // It becomes perfect while he takes it out.
        while (_kitchen.IsCooking() && value <= 0 && now() < _end)
            _script.Frame();
        _script.Run(_late);
        const Handle<KitchenMealView> meal = _script.game.world().Find<KitchenMealView>();
        if (!meal)
            return;
        Take(meal->object());
        const double enough = now() + 1.5;
        // Walks backwards with the meal until the cooking stage ends, for 1.5 seconds at most.
        _script.Press("S", true);
        while (_kitchen.IsCooking() && now() < enough)
            _script.Frame();
        _script.Press("S", false);
    }

    void Take(const Handle<Object>& thing)
    {
        _script.Walk(thing->position(), 8, 1.4f);
        // His work may have ended on the way.
        if (!thing || !_kitchen.isActive())
            return;
        _script.LookAt(thing->position());
        _script.Hold("E", 0.1);
        _script.Run(0.4);
    }

    /// From above, so that it does not push at an edge.
    void Put(const Handle<Object>& place)
    {
        _script.Walk(place->position(), 8, 1.9f);
        if (!place || !_kitchen.isActive())
            return;
        _script.LookAt(place->position() + Vector3::Up * 0.8f);
        _script.Hold("W", 0.3);
        _script.LookAt(place->position() + Vector3::Up * 0.1f);
    }

    Script& _script;
    KitchenState& _kitchen;
    const double _end;
    const double _late;
    /// Ingredients on the table.
    std::size_t _placed = 0;
};

} // namespace

void Cook(Script& script, Words& words)
{
    // Read in a statement of its own, because C++ does not fix the order in which the arguments of
    // a call are evaluated.
    const double seconds = double(words.Number());
    CookAtWork(script, script.game.clock().exactUnscaledTime() + seconds, double(words.Number(0))).Work();
}

} // namespace game
