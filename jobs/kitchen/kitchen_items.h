#pragma once

#include "jobs/kitchen/kitchen_settings.h"
#include "platform/physics/physics.h"

#include <optional>

namespace game
{

/// Something that the player carries about in the kitchen. It lies at the top of the scene, on the object of its body.
class KitchenItemView : public Component
{
    REFLECTED(KitchenItemView)
public:
    Handle<Body> body;

    /// From now on it falls and can be carried.
    void StartMove();
    /// From now on only the kitchen moves it.
    virtual void StopMove();
    void ResetVelocities();
};

class KitchenIngredientView : public KitchenItemView
{
    REFLECTED(KitchenIngredientView)
public:
    KitchenIngredientData* data = nullptr;
};

class KitchenPackageView : public KitchenItemView
{
    REFLECTED(KitchenPackageView)
};

/// A spot for one piece, directly below the pizza.
class KitchenIngredientPlace : public Component
{
    REFLECTED(KitchenIngredientPlace)
public:
    KitchenIngredientType type = KitchenIngredientType::None;
};

/// A piece and its spot.
struct KitchenExtraPlace
{
    Handle<Object> ExtraItem;
    Handle<Object> PlaceItem;
};

/// Which spots of a pizza are free.
class KitchenIngredientPlacesManager
{
public:
    explicit KitchenIngredientPlacesManager(const std::vector<Handle<KitchenIngredientPlace>>& places) : _places(places)
    {
    }

    void Busy(const Handle<KitchenIngredientPlace>& place) { _busy.push_back(place); }
    /// All of them.
    void Free() { _busy.clear(); }
    /// Valid until the next call.
    const std::vector<Handle<KitchenIngredientPlace>>& GetAllFree(KitchenIngredientType type);

private:
    const std::vector<Handle<KitchenIngredientPlace>>& _places;
    std::vector<Handle<KitchenIngredientPlace>> _busy;
    std::vector<Handle<KitchenIngredientPlace>> _buffer;
};

/// A pizza. The pieces on it are its children.
class KitchenMealView : public KitchenItemView
{
    REFLECTED(KitchenMealView)
public:
    std::vector<Handle<KitchenIngredientPlace>> places;

    /// For a new order.
    void Init();
    /// Volumes still notice it.
    void StopMove() override { body->SetKinematic(true); }
    /// Finds a spot for the piece; none when all of the type are taken.
    std::optional<KitchenExtraPlace> AddExtra(const Handle<Object>& piece, KitchenIngredientType type);

private:
    KitchenIngredientPlacesManager _manager{places};
};

} // namespace game
