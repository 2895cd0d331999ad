#include "flow/scene_objects.h"

namespace game
{

void SceneObjects::DeleteChildren(Object& transform)
{
    // Those of an object that goes already go with it.
    while (!transform.destroyed() && transform.childCount() > 0)
        transform.child(0).Destroy();
}

} // namespace game
