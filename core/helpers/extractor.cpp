/*
 * Gathers the scene objects below a container into a map by the world id they are bound to.
 */
#include "core/helpers/extractor.h"

#include "flow/world_id_binder.h"

#include <stdexcept>

namespace game
{

Map<WorldId*, Handle<Object>> Extractor::GetWorldIdBindersTransforms(const Object& container)
{
    Map<WorldId*, Handle<Object>> places;
    for (const Handle<WorldIdBinder>& binder : container.FindAllDown<WorldIdBinder>(Inactive::Included))
    {
        WorldId* const id = binder->worldId;
        // Reported when the scene was read.
        if (!id)
            continue;
        // Checked before adding, so that the error can name the container and the id. Ids are
        // compared as pointers.
        if (places.Contains(id))
            throw std::runtime_error("two places below " + container.name() + " are bound to " + id->assetName());
        places.Add(id, binder->object());
    }
    return places;
}

} // namespace game
