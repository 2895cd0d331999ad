#include "flow/scene_objects.h"

namespace game
{

void SceneObjects::DeleteChildren(Object& transform)
{
    // Below an object that is being destroyed they go with it.
    while (!transform.destroyed() && transform.childCount() > 0)
        transform.child(transform.childCount() - 1).Destroy();
}

} // namespace game
