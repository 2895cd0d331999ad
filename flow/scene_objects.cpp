#include "flow/scene_objects.h"

namespace game
{

void SceneObjects::DeleteChildren(Object& transform)
{
    // What is being destroyed takes them along.
    while (transform.childCount() > 0 && !transform.destroyed())
        transform.child(0).Destroy();
}

} // namespace game
