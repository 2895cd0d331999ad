#include "flow/scene_objects.h"

namespace game
{

void SceneObjects::DeleteChildren(Object& transform)
{
    while (transform.childCount() > 0)
        transform.child(0).Destroy();
}

} // namespace game
