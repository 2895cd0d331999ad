#pragma once

#include "flow/inventory/items.h"
#include "platform/interface/ui.h"
#include "ui/widgets/uni_list_view.h"

#include <functional>
#include <unordered_map>

namespace platform
{
class Button;
}

namespace game
{

class InventoryMapperProvider;
class InventorySettings;
class MyVehicleItemView;
class PhoneScreen;
class UnitSettings;

class AppMyVehiclesSettings : public Asset
{
    REFLECTED(AppMyVehiclesSettings)
public:
    /// Seconds of game time until the same vehicle comes again.
    float spawnCooldown = 30;
};

/// The player's vehicles: a tap has one brought to him.
class AppMyVehicles
{
public:
    /// Shared by the tiles of the list.
    struct ListItemContext
    {
        AppMyVehicles& Application;
        std::function<void(MyVehicleItemView&)> OnClickEvent;
    };
    /// False without room for it.
    using BringVehicle = std::function<bool(UnitSettings&)>;

    AppMyVehicles(PhoneScreen& phone, BringVehicle bringVehicle, const InventorySettings& inventory,
                  const InventoryMapperProvider& mapper, const AppMyVehiclesSettings& settings);

    /// Before the page is shown: tiles read their state when they appear.
    void CreateContent();
    std::vector<NonConsumableObject*> GetAccessibleVehicles() const;
    bool HasActiveCooldown(const NonConsumableObject& item) const { return GetCooldownPercent(item) > 0; }
    /// 1 right after a call, 0 when the vehicle may be called again.
    float GetCooldownPercent(const NonConsumableObject& item) const;
    /// Its cooldown begins when it has come.
    void SpawnVehicle(const NonConsumableObject& item);

private:
    PhoneScreen& _phone;
    BringVehicle _bringVehicle;
    const InventorySettings& _inventory;
    const InventoryMapperProvider& _mapper;
    const AppMyVehiclesSettings& _settings;
    ListItemContext _context;
    /// Game time of the last call.
    std::unordered_map<const NonConsumableObject*, double> _spawnTimers;
};

/// One vehicle in the list.
class MyVehicleItemView : public Component, public IListItemView<NonConsumableObject, AppMyVehicles::ListItemContext>
{
    REFLECTED(MyVehicleItemView)
public:
    void Init(NonConsumableObject& item, AppMyVehicles::ListItemContext& context) override;
    void WhenEnabled() override;
    void WhenDisabled() override { _click = {}; }

    NonConsumableObject& GetItem() const { return *_item; }
    void UpdateState();

    Handle<Button> button;
    Handle<Image> image;
    /// Its fill is what remains of the cooldown.
    Handle<Image> cooldown;

private:
    Routine CoolingDown();
    void ShowCooldown(float percent);

    NonConsumableObject* _item = nullptr;
    AppMyVehicles::ListItemContext* _context = nullptr;
    RoutineHandle _cooldownRoutine;
    Subscription _click;
};

} // namespace game
