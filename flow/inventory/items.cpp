/*
 * Gives item definitions their loading behaviour and lists the fields that are read from data. The
 * type of an item is not among those fields: the WhenLoaded of its kind sets it, and some kinds
 * also force stackable or a narrower kind. Names and descriptions are looked up by their word ids
 * on each call.
 */
#include "flow/inventory/items.h"

#include "core/texts/ln.h"
#include "platform/game.h"

namespace game
{

Phrase ItemObject::GetNameTranslation(Game& game) const { return Ln::Get(game, itemNameID); }
Phrase ItemObject::GetDescriptionTranslation(Game& game) const { return Ln::Get(game, descriptionID); }

void EquipementObject::WhenLoaded(Game&) { type = ItemType::Equipment; }
void AmmunitionObject::WhenLoaded(Game&) { type = ItemType::Ammunition; }

// Sets the type itself, as it replaces the method of EquipementObject without calling it. The
// stackable and equipmentType fields can come from data, but a weapon overrides them: it never
// adds up in a slot.
void WeaponObject::WhenLoaded(Game&)
{
    stackable = false;
    type = ItemType::Equipment;
    equipmentType = EquipmentType::Weapon;
}

// One roll for each call, so two calls for the same shot may differ. With a chance of 0.25, a roll
// of 0.2 gives the secondary effect and 0.6 the usual one.
EffectName WeaponObject::GetHitEffect(Game& game) const
{
    // Without this, a roll of exactly 0 would pass the comparison below even at a chance of 0. It
    // also spares the random generator a draw.
    if (secondaryHitEffectChance <= 0)
        return hitEffectName;
    return game.random().Float(0, 1) <= secondaryHitEffectChance ? secondaryHitEffectName : hitEffectName;
}

void ConsumableObject::WhenLoaded(Game&)
{
    type = ItemType::Consumable;
    stackable = true;
}

void NonConsumableObject::WhenLoaded(Game&)
{
    type = ItemType::NonConsumable;
    stackable = false;
}

void SkinObject::WhenLoaded(Game& game)
{
    // The parent's method sets the type and turns stacking off; this class only narrows the kind.
    NonConsumableObject::WhenLoaded(game);
    nonConsumableType = NonConsumableType::Loot;
    // Only a warning: the item stays loaded with null content, so users of content must expect
    // null.
    if (!content)
        game.log().Warning("[Inventory] Skin object is not defined in inventory item " + assetName());
}

void VehicleObject::WhenLoaded(Game& game)
{
    // The same order as for skins: the general kind first, then the narrower one, which replaces
    // whatever the data said.
    NonConsumableObject::WhenLoaded(game);
    nonConsumableType = NonConsumableType::Vehicle;
}

void DefaultObject::WhenLoaded(Game&) { type = ItemType::Basic; }

REFLECT(ItemObject, Asset)
{
    // A plain ItemObject keeps the default type Equipment, since no WhenLoaded of its own changes
    // it.
    FIELDS(ItemObject, rarity, id, itemNameID, stackable, isFirstPersonItem, allowEmpty, allowBelowZero, descriptionID,
           isConsumable)
    type.Field("itemIcon", &ItemObject::itemIcon).Optional();
}

REFLECT(EquipementObject, ItemObject) { FIELDS(EquipementObject, equipmentType) }

REFLECT(AmmunitionObject, ItemObject) { FIELDS(AmmunitionObject, ammunitionType) }

REFLECT(WeaponObject, EquipementObject)
{
    FIELDS(WeaponObject, fireByEvent, canAim, canReload, holdAds, automaticFire, weaponDamage, timeBetweenShots,
           weaponForce, hitEffectName, secondaryHitEffectName)
    OPTIONAL_FIELDS(WeaponObject, aimAssistStrength, maxMagazineSize, reloadDuration, AmmunitionSaveCylce,
                    secondaryHitEffectChance)
    type.Field("ammunitionType", &WeaponObject::ammunitionType).Optional();
    type.Field("trail", &WeaponObject::trail).Optional();
    type.Field("fireSFX", &WeaponObject::fireSFX).Optional();
    type.Field("reloadSFX", &WeaponObject::reloadSFX).Optional();
    type.Field("aimSFX", &WeaponObject::aimSFX).Optional();
    type.Field("cancelAimSFX", &WeaponObject::cancelAimSFX).Optional();
}

REFLECT(ConsumableObject, ItemObject) { FIELDS(ConsumableObject, consumableType) }

REFLECT(NonConsumableObject, ItemObject) { FIELDS(NonConsumableObject, nonConsumableType) }

REFLECT(SkinObject, NonConsumableObject)
{
    FIELDS(SkinObject, hidden)
    type.Field("content", &SkinObject::content).Optional();
}

REFLECT(VehicleObject, NonConsumableObject) { FIELDS(VehicleObject, speed, health) }

REFLECT(DefaultObject, ItemObject) {}

REFLECT(PurchasableObject, Asset)
{
    // The discount price may be left out, as an offer without a discount has no use for it.
    FIELDS(PurchasableObject, item, price, count, showCount, hasDiscount, purchasableType, showOnBuy, titleOverride)
    OPTIONAL_FIELDS(PurchasableObject, discountPrice)
    type.Field("iconOverride", &PurchasableObject::iconOverride).Optional();
}

REFLECT_FIELDS(ItemCollection, item, amount)

REFLECT(Item, Component) { FIELDS(Item, item) }

} // namespace game
