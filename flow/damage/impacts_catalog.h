#pragma once

#include "flow/damage/effect_name.h"
#include "platform/scene/scene.h"

#include <array>
#include <string>
#include <unordered_map>
#include <vector>

namespace game
{

/// What a surface is made of, or what hits it.
ENUMERATION(ImpactMaterial, None, Bullet, Body, Metal, Concrete, Grass)

/// States the surface of its object outright.
class ImpactMaterialStorage : public Component
{
    REFLECTED(ImpactMaterialStorage)
public:
    ImpactMaterial material = ImpactMaterial::None;
};

/// Objects in one of the layers, or with one of the tags, have this surface.
struct ImpactMapping
{
    REFLECTED(ImpactMapping)
    ImpactMaterial material = ImpactMaterial::None;
    std::vector<std::string> layerMask;
    std::vector<std::string> tags;

    bool HasAttribute(const Object& object) const;
};

struct ImpactEffect
{
    REFLECTED(ImpactEffect)
    ImpactMaterial taker = ImpactMaterial::None;
    ImpactMaterial receiver = ImpactMaterial::None;
    EffectName effect = EffectName::None;
};

/// Which effect answers when one surface hits another.
class ImpactsCatalog : public Asset
{
    REFLECTED(ImpactsCatalog)
public:
    /// The first that fits counts.
    std::vector<ImpactMapping> mappings;
    std::vector<ImpactEffect> impacts;

    EffectName GetImpactEffect(ImpactMaterial taker, ImpactMaterial receiver) const;
    EffectName GetImpactEffect(ImpactMaterial taker, const Object& receiver)
    {
        return GetImpactEffect(taker, GetMaterial(receiver));
    }
    EffectName GetImpactEffect(const Object& taker, ImpactMaterial receiver)
    {
        return GetImpactEffect(GetMaterial(taker), receiver);
    }
    EffectName GetImpactEffect(const Object& taker, const Object& receiver)
    {
        return GetImpactEffect(GetMaterial(taker), GetMaterial(receiver));
    }
    /// Looked up once for all objects of one tag and layer.
    ImpactMaterial GetMaterial(const Object& object);

private:
    static std::string GetObjectHash(const Object& object);

    std::unordered_map<std::string, ImpactMaterial> _materials;
};

} // namespace game
