/*
 * Answers which effect fits a hit. The surface of an object comes from its own storage component
 * or else from the first mapping that fits its layer or tag, and the two surfaces are then sought
 * as a pair in the impacts. Results from mappings are kept per tag and layer, so a mapping changed
 * later does not reach a tag and layer already asked for.
 */
#include "flow/damage/impacts_catalog.h"

#include "platform/game.h"
#include "platform/scene/layers.h"

#include <algorithm>

namespace game
{

bool ImpactMapping::HasAttribute(const Object& object) const
{
    // The shift binds tighter than the &, so this tests one bit: for layer 3, bit 3 of the mask.
    return (object.game().layers().Mask(layerMask) >> object.layer() & 1) ||
           std::ranges::find(tags, object.tag()) != tags.end();
}

// The order counts: Bullet on Metal does not match an entry for Metal on Bullet.
EffectName ImpactsCatalog::GetImpactEffect(ImpactMaterial taker, ImpactMaterial receiver) const
{
    // A dozen pairs: faster to walk than to look up.
    const auto found = std::ranges::find_if(
        impacts, [&](const ImpactEffect& impact) { return impact.taker == taker && impact.receiver == receiver; });
    const bool isKnown = taker != ImpactMaterial::None && receiver != ImpactMaterial::None;
    return isKnown && found != impacts.end() ? found->effect : EffectName::None;
}

ImpactMaterial ImpactsCatalog::GetMaterial(const Object& object)
{
    if (const Handle<ImpactMaterialStorage> storage = object.Find<ImpactMaterialStorage>())
        return storage->material;
    // None is kept as well, so objects that fit no mapping are not searched for again.
    const auto [entry, isNew] = _materials.try_emplace(GetObjectHash(object), ImpactMaterial::None);
    if (isNew)
    {
        const auto mapping =
            std::ranges::find_if(mappings, [&](const ImpactMapping& each) { return each.HasAttribute(object); });
        if (mapping != mappings.end())
            entry->second = mapping->material;
    }
    return entry->second;
}

std::string ImpactsCatalog::GetObjectHash(const Object& object)
{
    return object.tag() + "_" + std::to_string(object.layer());
}

REFLECT(ImpactMaterialStorage, Component) { FIELDS(ImpactMaterialStorage, material) }

REFLECT_FIELDS(ImpactMapping, material, layerMask, tags)

REFLECT_FIELDS(ImpactEffect, taker, receiver, effect)

REFLECT(ImpactsCatalog, Asset) { FIELDS(ImpactsCatalog, mappings, impacts) }

} // namespace game
