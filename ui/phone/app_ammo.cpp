/*
 * Lists the owned weapons that use ammunition and sells rounds for the selected one. CreateContent
 * fills the list and clicks the first tile; a click travels through the shared context to
 * OnItemClicked, which marks the tile and fills the details view. The buttons there call back into
 * OnBuySimple and OnBuyRewarded, which look up the offer of the selected tile and pass it to the
 * paycheck handler. Tiles refresh their own counts through subscriptions that last while they are
 * enabled.
 */
#include "ui/phone/app_ammo.h"

#include "core/helpers/component_extensions.h"
#include "core/texts/strings.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "platform/effects/feedback.h"
#include "platform/interface/widgets.h"
#include "player/weapons/item_manager.h"
#include "player/weapons/weapon_stats.h"
#include "shop/products/inventory_mapper_provider.h"
#include "ui/phone/phone_screen.h"
#include "ui/tween/abstract_runnable.h"

#include <algorithm>

namespace game
{

AppAmmo::AppAmmo(PhoneScreen& phone, const Handle<ItemManager>& itemManager, PaycheckHandler& paycheckHandler,
                 InventoryMachine& inventory, const InventoryMapperProvider& mapper)
    : _phone(phone), _paycheckHandler(paycheckHandler), _inventory(inventory), _mapper(mapper),
      _context{itemManager, inventory, [this](AmmoItemView& tile) { OnItemClicked(tile); }}
{
    // These callbacks and the one in _context hold this, and tiles keep a pointer to _context, so
    // the object must stay at its address for as long as the views are in use.
    phone.weaponsAmmoDetails->SetCallbacks([this] { OnBuySimple(); }, [this] { OnBuyRewarded(); });
}

void AppAmmo::CreateContent()
{
    _items.clear();
    // Without a selection offer() returns null, and both buy buttons do nothing.
    _selectedItem = {};
    for (const Handle<Object>& tile : _phone.weaponsAmmoList->Init<WeaponObject>(GetWeaponsWithAmmo(), _context))
        _items.push_back(tile->Find<AmmoItemView>());
    // Goes the same way as a real click, feedback included. An empty list leaves the details view
    // as it was.
    if (!_items.empty())
        OnItemClicked(*_items.front());
}

std::vector<WeaponObject*> AppAmmo::GetWeaponsWithAmmo() const
{
    std::vector<WeaponObject*> weapons;
    for (ItemObject* const item : _inventory.settings().allItems)
    {
        auto* const weapon = dynamic_cast<WeaponObject*>(item);
        // The cast gives null for items that are not weapons; weapons without an ammunition type,
        // or not owned, are left out too.
        if (weapon && weapon->ammunitionType && _inventory.HasPersistentItem(*item))
            weapons.push_back(weapon);
    }
    return weapons;
}

void AppAmmo::OnItemClicked(AmmoItemView& tile)
{
    // A weapon whose rounds are not for sale cannot be selected: the earlier selection and its
    // details stay.
    const PurchasableObject* const purchasable = _mapper.GetAmmoPurchasableObjectByItemObject(tile.GetModel());
    if (!purchasable)
        return;
    for (const Handle<AmmoItemView>& other : _items)
    {
        if (other.get() != &tile)
            other->SetDeselectedState();
    }
    tile.SetSelectedState();
    AmmoDetailsView& details = *_phone.weaponsAmmoDetails;
    SetActive(_phone.weaponsAmmoDetails, true);
    details.SetItem(tile.GetModel(), *purchasable, _paycheckHandler.IsDiscountAvailable());
    _selectedItem = tile;
    _phone.clickFeedbacks->Play();
}

const PurchasableObject* AppAmmo::offer() const
{
    return _selectedItem ? _mapper.GetAmmoPurchasableObjectByItemObject(_selectedItem->GetModel()) : nullptr;
}

void AppAmmo::OnBuySimple()
{
    if (const PurchasableObject* const purchasable = offer())
        _paycheckHandler.TryPurchaseSimple(*purchasable);
}

void AppAmmo::OnBuyRewarded()
{
    if (const PurchasableObject* const purchasable = offer())
        _paycheckHandler.TryPurchaseWithDiscount(*purchasable);
}

// ---- Tile

void AmmoItemView::Init(WeaponObject& model, AppAmmo::ListItemContext& context)
{
    _model = &model;
    _context = &context;
    _ammunitionModel = model.ammunitionType;
    if (context.ItemManager)
    {
        const std::vector<Handle<IWeaponStatus>>& carried = context.ItemManager->GetWeaponsStatuses();
        const auto status = std::ranges::find_if(
            carried, [&](const Handle<IWeaponStatus>& weapon) { return weapon && weapon->GetId() == model.id; });
        // Without a status the tile counts the inventory alone, as there is no magazine to add.
        _weaponStatus = status == carried.end() ? Handle<IWeaponStatus>() : *status;
    }
    icon->SetSprite(model.itemIcon);
    SetActive(amount, _ammunitionModel != nullptr);
    UpdateAmount();
    // On a tile that is already enabled, WhenEnabled has returned early for want of a context, so
    // the subscriptions are made here. Otherwise WhenEnabled makes them later.
    if (activeAndEnabled())
        Listen();
}

void AmmoItemView::WhenEnabled()
{
    // A tile is made before it knows its weapon.
    if (!_context)
        return;
    UpdateAmount();
    Listen();
}

void AmmoItemView::Listen()
{
    // Init and WhenEnabled both lead here; without clearing, a tile set up twice would report one
    // click twice.
    _listeners.Clear();
    _listeners.Add(button->onClick.Subscribe([this] { _context->OnClickEvent(*this); }));
    if (!_ammunitionModel)
        return;
    InventoryState& inventory = _context->Inventory.state();
    const auto update = [this](auto&&...) { UpdateAmount(); };
    _listeners.Add(inventory.OnChanged(*_ammunitionModel).Subscribe(update));
    _listeners.Add(inventory.OnCreated(*_ammunitionModel).Subscribe(update));
    // A reload with the last rounds takes the slot away and fills the magazine.
    _listeners.Add(inventory.OnRemoved(*_ammunitionModel).Subscribe(update));
    if (_weaponStatus)
        _listeners.Add(_weaponStatus->OnAmmoChanged().Subscribe(update));
}

void AmmoItemView::UpdateAmount()
{
    if (!_ammunitionModel)
        return;
    // Rounds in the magazine count as well: 90 in the inventory and 12 loaded show 102, and a
    // reload that moves 18 of them leaves 72 + 30, the same total.
    const int loaded = _weaponStatus ? _weaponStatus->GetAmmoCount() : 0;
    amount->SetText(std::to_string(_context->Inventory.GetItemAmount(*_ammunitionModel) + loaded));
}

void AmmoItemView::SetSelectedState() { selectedState->SetFinishState(); }
void AmmoItemView::SetDeselectedState() { deselectedState->SetFinishState(); }

// ---- Details

void AmmoDetailsView::WhenEnabled()
{
    // The members are read at the click, so SetCallbacks may come before or after enabling, but it
    // must come before the first click: calling an empty std::function throws.
    _clicks.Add(buySimple->onClick.Subscribe([this] { _onBuySimpleEvent(); }));
    _clicks.Add(buyRewarded->onClick.Subscribe([this] { _onBuyRewardedEvent(); }));
}

void AmmoDetailsView::SetItem(const WeaponObject& weapon, const PurchasableObject& purchasable, bool isRewardAvailable)
{
    title->SetText(weapon.GetNameTranslation(game()));
    image->SetSprite(weapon.itemIcon);
    amount->SetText(Strings::GetXMultiplier(purchasable.count));
    priceSimple->SetText(Strings::FormatMoney(purchasable.price, false));
    priceRewarded->SetText(Strings::FormatMoney(purchasable.discountPrice, false));
    // The discounted offer needs both a discount that is available now and a product that has one;
    // the plain purchase stays open either way.
    SetActive(buyRewarded, isRewardAvailable && purchasable.hasDiscount);
}

void AmmoDetailsView::SetCallbacks(std::function<void()> onBuySimpleEvent, std::function<void()> onBuyRewardedEvent)
{
    _onBuySimpleEvent = std::move(onBuySimpleEvent);
    _onBuyRewardedEvent = std::move(onBuyRewardedEvent);
}

REFLECT(AmmoItemView, Component) { FIELDS(AmmoItemView, icon, button, amount, selectedState, deselectedState) }
REFLECT(AmmoDetailsView, Component)
{
    FIELDS(AmmoDetailsView, title, amount, image, priceSimple, priceRewarded, buySimple, buyRewarded)
}

} // namespace game
