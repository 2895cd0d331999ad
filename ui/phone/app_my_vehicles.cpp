/*
 * Lists the vehicles the player owns and lets a tap bring one, with a separate cooldown for each.
 * A tile's click goes through the shared context to SpawnVehicle, which records the time, and then
 * to the tile's UpdateState, which starts a routine that polls GetCooldownPercent frame by frame.
 * The times are kept by the app and not by the tiles, so a rebuilt list still shows cooldowns that
 * are running.
 */
#include "ui/phone/app_my_vehicles.h"

#include "core/helpers/component_extensions.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/effects/feedback.h"
#include "platform/game.h"
#include "platform/interface/widgets.h"
#include "shop/products/inventory_mapper_provider.h"
#include "ui/phone/phone_screen.h"

namespace game
{

AppMyVehicles::AppMyVehicles(PhoneScreen& phone, BringVehicle bringVehicle, const InventorySettings& inventory,
                             const InventoryMapperProvider& mapper, const AppMyVehiclesSettings& settings)
    : _phone(phone), _bringVehicle(std::move(bringVehicle)), _inventory(inventory), _mapper(mapper),
      _settings(settings), _context{*this, [this](MyVehicleItemView& tile) {
                                        SpawnVehicle(tile.GetItem());
                                        // Has to follow the call, since only then is the start
                                        // time there for the tile to read.
                                        tile.UpdateState();
                                    }}
{
}

void AppMyVehicles::CreateContent()
{
    _phone.myVehiclesList->Init<NonConsumableObject>(GetAccessibleVehicles(), _context);
}

std::vector<NonConsumableObject*> AppMyVehicles::GetAccessibleVehicles() const
{
    std::vector<NonConsumableObject*> vehicles;
    for (ItemObject* const item : _inventory.allItems)
    {
        // Items of another class give null here and are passed over.
        auto* const vehicle = dynamic_cast<NonConsumableObject*>(item);
        if (vehicle && vehicle->nonConsumableType == NonConsumableType::Vehicle &&
            _inventory.inventory->HasPersistentItem(*item))
            vehicles.push_back(vehicle);
    }
    return vehicles;
}

float AppMyVehicles::GetCooldownPercent(const NonConsumableObject& item) const
{
    const auto spawned = _spawnTimers.find(&item);
    if (spawned == _spawnTimers.end())
        return 0;
    const double elapsed = _phone.game().clock().exactTime() - spawned->second;
    // With a cooldown of 30 and 12 seconds elapsed this is 1 - 0.4 = 0.6; from 30 seconds on the
    // clamp keeps it at 0.
    return 1 - Clamp01(float(elapsed) / _settings.spawnCooldown);
}

void AppMyVehicles::SpawnVehicle(const NonConsumableObject& item)
{
    // A vehicle that is cooling down and one without unit settings end alike: no feedback and no
    // call.
    UnitSettings* const unit = HasActiveCooldown(item) ? nullptr : _mapper.GetUnitSettingsByItemObject(item);
    if (!unit)
        return;
    _phone.clickFeedbacks->Play();
    // A refusal records no time, so the player may try again at once.
    if (_bringVehicle(*unit))
        _spawnTimers[&item] = _phone.game().clock().exactTime();
}

// ---- Tile

void MyVehicleItemView::Init(NonConsumableObject& item, AppMyVehicles::ListItemContext& context)
{
    _item = &item;
    _context = &context;
    image->SetSprite(item.itemIcon);
    ShowCooldown(0);
    // An inactive tile is left to WhenEnabled, which reads the state when it appears.
    if (activeAndEnabled())
        UpdateState();
}

void MyVehicleItemView::WhenEnabled()
{
    _click = button->onClick.Subscribe([this] { _context->OnClickEvent(*this); });
    // A tile is made before it knows its vehicle.
    if (_item)
        UpdateState();
}

void MyVehicleItemView::UpdateState()
{
    // Stopped first, so that two routines never write to the same widgets after a click or a
    // change of vehicle.
    _cooldownRoutine.Stop();
    if (activeAndEnabled() && _context->Application.HasActiveCooldown(*_item))
        _cooldownRoutine = StartRoutine(CoolingDown());
    else
        ShowCooldown(0);
}

Routine MyVehicleItemView::CoolingDown()
{
    float percent = 0;
    while ((percent = _context->Application.GetCooldownPercent(*_item)) > 0)
    {
        ShowCooldown(percent);
        co_await NextFrame();
    }
    // The loop ends without drawing zero; this makes the button clickable again and hides the
    // overlay.
    ShowCooldown(0);
}

void MyVehicleItemView::ShowCooldown(float percent)
{
    button->SetInteractable(percent <= 0);
    SetActive(cooldown, percent > 0);
    cooldown->SetFillAmount(percent);
}

REFLECT(AppMyVehiclesSettings, Asset) { FIELDS(AppMyVehiclesSettings, spawnCooldown) }
REFLECT(MyVehicleItemView, Component) { FIELDS(MyVehicleItemView, button, image, cooldown) }

} // namespace game
