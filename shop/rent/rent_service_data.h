#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

#include <vector>

namespace platform
{
class Element;
class Sprite;
} // namespace platform

namespace game
{

class ItemObject;
class RentSpawnItemView;
class WorkerSettings;

struct RentSpawnCollectionItem
{
    REFLECTED(RentSpawnCollectionItem)
    ItemObject* item = nullptr;
    /// Ammunition that comes with a weapon.
    int count = 0;
};

/// What is offered for rent at one wanted level, the best first.
struct RentSpawnCollection
{
    REFLECTED(RentSpawnCollection)
    int level = 0;
    std::vector<RentSpawnCollectionItem> items;
};

class RentServiceData : public Asset
{
    REFLECTED(RentServiceData)
public:
    /// Seconds that a thing is lent.
    float vehicleDuration = 80;
    float weaponDuration = 80;
    /// Share of that time at which the player is warned.
    float alertPercent = 0.2f;
    /// Looks what is to go back.
    WorkerSettings* worker = nullptr;
    // Over what is lent for an advert, and over what is sold or still has free tries.
    Sprite* adsIconTexture = nullptr;
    Sprite* shopIconTexture = nullptr;
    Sprite* shopIconInactiveTexture = nullptr;
    /// Seconds that an offer stays, and from the new wanted level to its offer.
    float spawnOfferDuration = 15;
    float spawnOfferDelay = 1;
    /// Metres from the player within which a vehicle is at hand: it can be lent for longer, and no other of its kind is.
    float spawnSearchRadius = 30;
    std::vector<RentSpawnCollection> spawnCollections;
    /// Of what was not taken in time, and the place for it in the list.
    Handle<RentSpawnItemView> spawnItemViewTemplate;
    Handle<Element> spawnItemEmptyViewTemplate;
};

} // namespace game
