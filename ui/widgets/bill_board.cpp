/*
 * Gives its object the main camera's view direction after each frame, and leaves the rotation as
 * it is without a main camera.
 */
#include "ui/widgets/bill_board.h"

#include "platform/game.h"
#include "platform/picture/camera.h"

namespace game
{

void BillBoard::AfterFrame()
{
    if (const Camera* const camera = game().screen().mainCamera())
        object().SetRotation(LookRotation(camera->object().forward()));
}

REFLECT(BillBoard, Component) {}

} // namespace game
