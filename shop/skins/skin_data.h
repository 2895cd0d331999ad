#pragma once

#include "platform/picture/render.h"
#include "world/faces_catalog.h"

#include <string>
#include <vector>

namespace game
{

class ItemObject;

/// What an element of an outfit takes the place of.
ENUMERATION(SkinType, None, Hair, Hat, Glasses, Mask, Body, Legs, Face)

/// An element of an outfit.
class ISkinData
{
public:
    virtual ~ISkinData() = default;
    virtual const std::string& ID() const = 0;
    virtual SkinType ElementType() const = 0;
    /// What it displaces beside its own type.
    virtual const std::vector<SkinType>& OverrideType() const = 0;
    /// By which items name it.
    virtual const Asset& Data() const = 0;
};

template <class T>
class SkinTemplate : public Asset, public ISkinData
{
public:
    /// The asset's name unless the data gives another.
    std::string id;
    SkinType elementType = SkinType::None;
    std::vector<SkinType> overrideType;
    T content{};

    const std::string& ID() const override { return id; }
    SkinType ElementType() const override { return elementType; }
    const std::vector<SkinType>& OverrideType() const override { return overrideType; }
    const Asset& Data() const override { return *this; }
    void WhenLoaded(Game&) override
    {
        if (id.empty())
            id = assetName();
    }
};

/// Eyes.
class SkinFace : public SkinTemplate<FaceInfo>
{
    REFLECTED(SkinFace)
};

/// Hangs on one bone: hats and glasses. Without a content it only takes others off.
class SkinMeshRenderer : public SkinTemplate<Handle<MeshRenderer>>
{
    REFLECTED(SkinMeshRenderer)
public:
    /// From the place where such things hang.
    Vector3 offset;
};

/// Goes with all bones: clothes.
class SkinSkinnedMeshRenderer : public SkinTemplate<Handle<SkinnedRenderer>>
{
    REFLECTED(SkinSkinnedMeshRenderer)
};

/// An outfit that is sold as one item.
class SkinKit : public Asset
{
    REFLECTED(SkinKit)
public:
    ItemObject* item = nullptr;
    std::vector<Asset*> elements;
};

} // namespace game
