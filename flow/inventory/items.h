#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "flow/damage/effect_name.h"
#include "platform/data/phrase.h"
#include "platform/picture/render.h"
#include "platform/picture/sprite.h"
#include "platform/sound/audio.h"

#include <string>

namespace game
{

// Saved data and remote configuration hold these numbers.
ENUMERATION(ItemType, Equipment, Consumable, Ammunition, Basic, NonConsumable)
ENUMERATION(ItemRarity, None, Simple, Rare, Legendary)
ENUMERATION(EquipmentType, Weapon, Armor, Basic)
ENUMERATION(ConsumableType, Money, Health, Gold, Advert, BattlePassLevel, Xp)
ENUMERATION(NonConsumableType, Realty, Vehicle, Card, Mission, Loot, Feature)
ENUMERATION(AmmunitionType, Sniper, Light, Heavy, Shotgun)
ENUMERATION(PurchasableType, Weapon, Ammunition, Realty, Vehicle, Health, Skin, SoftCurrency, HardCurrency, Feature,
            BattlePassLevel)

/// What the player can own. The inventory knows items by their definition, saves by their id.
class ItemObject : public Asset
{
    REFLECTED(ItemObject)
public:
    ItemRarity rarity = ItemRarity::None;
    int id = 0;
    WordIDs itemNameID = WordIDs(0);
    Sprite* itemIcon = nullptr;
    ItemType type = ItemType::Equipment;
    /// Amounts add up in one slot; other items keep one slot of amount 1.
    bool stackable = false;
    /// Held in the player's hands.
    bool isFirstPersonItem = false;
    /// Keeps its slot at amount 0, or below.
    bool allowEmpty = false;
    bool allowBelowZero = false;
    WordIDs descriptionID = WordIDs(0);
    bool isConsumable = false;

    int GetId() const { return id; }
    Phrase GetNameTranslation(Game& game) const;
    Phrase GetDescriptionTranslation(Game& game) const;
    bool IsLegendary() const { return rarity == ItemRarity::Legendary; }
    bool IsConsumable() const { return isConsumable || type == ItemType::Consumable || type == ItemType::Ammunition; }
};

// Each kind forces the fields that make it what it is.

class EquipementObject : public ItemObject
{
    REFLECTED(EquipementObject)
public:
    EquipmentType equipmentType = EquipmentType::Weapon;
    void WhenLoaded(Game& game) override;
};

class AmmunitionObject : public ItemObject
{
    REFLECTED(AmmunitionObject)
public:
    AmmunitionType ammunitionType = AmmunitionType::Sniper;
    void WhenLoaded(Game& game) override;
};

class WeaponObject : public EquipementObject
{
    REFLECTED(WeaponObject)
public:
    bool fireByEvent = false;
    bool canAim = false;
    bool canReload = false;
    bool holdAds = false;
    bool automaticFire = false;
    float aimAssistStrength = 0;
    int weaponDamage = 0;
    int maxMagazineSize = 0;
    /// Seconds.
    float timeBetweenShots = 0;
    float reloadDuration = 0;
    float AmmunitionSaveCylce = 5;
    AmmunitionObject* ammunitionType = nullptr;
    /// Left by a shot.
    Handle<LineRenderer> trail;
    AudioClip* fireSFX = nullptr;
    AudioClip* reloadSFX = nullptr;
    AudioClip* aimSFX = nullptr;
    AudioClip* cancelAimSFX = nullptr;
    float weaponForce = 0;
    EffectName hitEffectName = EffectName::YellowWood;
    EffectName secondaryHitEffectName = EffectName::YellowWood;
    /// 0 to 1.
    float secondaryHitEffectChance = 0;

    EffectName GetHitEffect(Game& game) const;
    void WhenLoaded(Game& game) override;
};

class ConsumableObject : public ItemObject
{
    REFLECTED(ConsumableObject)
public:
    ConsumableType consumableType = ConsumableType::Money;
    void WhenLoaded(Game& game) override;
};

class NonConsumableObject : public ItemObject
{
    REFLECTED(NonConsumableObject)
public:
    NonConsumableType nonConsumableType = NonConsumableType::Realty;
    void WhenLoaded(Game& game) override;
};

/// Kept out of the shop's lists.
class IHiddenContent
{
public:
    virtual ~IHiddenContent() = default;
    virtual bool IsHiddenContent() const = 0;
};

class SkinObject : public NonConsumableObject, public IHiddenContent
{
    REFLECTED(SkinObject)
public:
    /// The skin or skin kit that it grants.
    Asset* content = nullptr;
    bool hidden = false;

    bool IsHiddenContent() const override { return hidden; }
    void WhenLoaded(Game& game) override;
};

class VehicleObject : public NonConsumableObject
{
    REFLECTED(VehicleObject)
public:
    int speed = 0;
    int health = 0;
    void WhenLoaded(Game& game) override;
};

class DefaultObject : public ItemObject
{
    REFLECTED(DefaultObject)
public:
    void WhenLoaded(Game& game) override;
};

/// Offers an item for sale.
class PurchasableObject : public Asset
{
    REFLECTED(PurchasableObject)
public:
    ItemObject* item = nullptr;
    int price = 0;
    /// How many one purchase gives.
    int count = 1;
    bool showCount = false;
    bool hasDiscount = false;
    int discountPrice = 0;
    PurchasableType purchasableType = PurchasableType::Weapon;
    /// Into the hands after buying.
    bool showOnBuy = false;
    Sprite* iconOverride = nullptr;
    WordIDs titleOverride = NoText;

    const Sprite* icon() const { return iconOverride ? iconOverride : item->itemIcon; }
    WordIDs title() const { return titleOverride == NoText ? item->itemNameID : titleOverride; }
    bool showsOnBuy() const { return showOnBuy && item->isFirstPersonItem; }
};

/// An item with its amount, as missions give them.
struct ItemCollection
{
    REFLECTED(ItemCollection)
    ItemObject* item = nullptr;
    int amount = 0;
};

/// Tags a scene object with an item.
class Item : public Component
{
    REFLECTED(Item)
public:
    ItemObject* item = nullptr;
};

} // namespace game
