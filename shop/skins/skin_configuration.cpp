#include "shop/skins/skin_configuration.h"

#include <algorithm>

namespace game
{

Handle<SkinRig> SkinConfiguration::GetRig(SkinType type) const
{
    const auto found =
        std::ranges::find_if(rigs, [type](const Handle<SkinRig>& rig) { return rig && rig->elementType == type; });
    return found != rigs.end() ? *found : Handle<SkinRig>();
}

void SkinConfiguration::AddElementId(SkinType type, const std::string& id)
{
    _ids[type] = id;
    OnChangedElementEvent.Raise(type, id);
}

void SkinConfiguration::AddRenderer(SkinType type, const Handle<MeshRenderer>& renderer)
{
    _renderers[type] = renderer;
    OnChangedRendererEvent.Raise(type, renderer);
}

void SkinConfiguration::RemoveRenderer(SkinType type)
{
    Destroy(_renderers.Get(type));
    _renderers.Erase(type);
}

REFLECT(SkinRig, Component) { FIELDS(SkinRig, elementType) }

REFLECT(SkinConfiguration, Component) { FIELDS(SkinConfiguration, face, rootBone, bonesSource, rigs) }

} // namespace game
