#pragma once

#include "platform/base/events.h"
#include "platform/base/map.h"
#include "player/figures/face.h"
#include "shop/skins/skin_data.h"

namespace game
{

/// On a bone: rigid elements of the type hang here.
class SkinRig : public Component
{
    REFLECTED(SkinRig)
public:
    SkinType elementType = SkinType::None;
};

/// What a figure wears: of each type at most one element, and the renderer that shows it.
class SkinConfiguration : public Component
{
    REFLECTED(SkinConfiguration)
public:
    Handle<Face> face;
    Handle<Object> rootBone;
    /// Clothes hang on the same bones.
    Handle<SkinnedRenderer> bonesSource;
    std::vector<Handle<SkinRig>> rigs;

    const Map<SkinType, std::string>& GetIds() const { return _ids; }
    Handle<MeshRenderer> GetRenderer(SkinType type) const { return _renderers.Get(type); }
    const Handle<Face>& GetFace() const { return face; }
    Object& GetSkinParent() const { return object(); }
    const Handle<Object>& GetRootBone() const { return rootBone; }
    const std::vector<Handle<Object>>& GetBones() const { return bonesSource->bones; }
    /// None when such things have no place on the figure.
    Handle<SkinRig> GetRig(SkinType type) const;

    void AddElementId(SkinType type, const std::string& id);
    void AddRenderer(SkinType type, const Handle<MeshRenderer>& renderer);
    void RemoveElementId(SkinType type) { _ids.Erase(type); }
    /// Destroys its object.
    void RemoveRenderer(SkinType type);

    OwnedEvent<SkinConfiguration, SkinType, const std::string&> OnChangedElementEvent;
    OwnedEvent<SkinConfiguration, SkinType, const Handle<MeshRenderer>&> OnChangedRendererEvent;

private:
    Map<SkinType, std::string> _ids;
    Map<SkinType, Handle<MeshRenderer>> _renderers;
};

} // namespace game
