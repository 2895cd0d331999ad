/*
 * Queues shapes each frame that show developers the view edges of two cameras and the extent of a
 * model. Each drawer asks for the shared DrawingAids anew in AfterFrame and does nothing when it
 * gets null. The shapes last one frame, so they follow whatever moves.
 */
#include "devtools/drawers.h"

#include "world/interactions/interactive_pickups.h"
#include "world/units/unit_data.h"

#include <cmath>

namespace game
{
namespace
{

constexpr Color Red{1, 0, 0, 1};
constexpr Color Black{0, 0, 0, 1};
constexpr Color Blue{0, 0, 1, 1};

} // namespace

// ---- Cameras

Vector3 CameraFovDrawer::VectorByAngle(float degrees)
{
    // Clockwise from above: 0 degrees gives (0, 0, 1) and 90 gives (1, 0, 0).
    const float angle = degrees * DegreesToRadians;
    return {std::sin(angle), 0, std::cos(angle)};
}

void CameraFovDrawer::Draw(DrawingAids& aids, const Object& camera, Color color) const
{
    constexpr float Length = 10;
    const Vector3 from = camera.position();
    const float yaw = camera.eulerAngles().y;
    // With a yaw of 30 and a fov of 40 the lines point to 70 and -10 degrees.
    for (const float side : {fov, -fov})
        aids.Line(from, from + VectorByAngle(yaw + side) * Length, color);
}

void CameraFovDrawer::AfterFrame()
{
    if (DrawingAids* const aids = DrawingAids::Of(game()))
    {
        // Both cameras must be set, as neither handle is tested.
        Draw(*aids, *cam1, Red);
        Draw(*aids, *cam2, Black);
    }
}

// ---- Models

Bounds DrawRendererBounds::GetModelBounds(const Object& model)
{
    // Start from a box at the model's own position, so that a model without renderers still has
    // bounds.
    Bounds bounds{model.position(), Vector3::One * 0.5f};
    for (const Handle<MeshRenderer>& renderer : model.FindAllDown<MeshRenderer>())
        bounds.Include(renderer->bounds());
    return bounds;
}

void DrawRendererBounds::AfterFrame()
{
    if (DrawingAids* const aids = DrawingAids::Of(game()))
        aids->WireBox(GetModelBounds(object()), Blue);
}

REFLECT(CameraFovDrawer, Component) { FIELDS(CameraFovDrawer, cam1, cam2, fov) }

REFLECT(DrawRendererBounds, Component) {}

REFLECT(UnitDataRenderers, Component) { FIELDS(UnitDataRenderers, render, radius, color) }

REFLECT(TempWeaponRenderers, Component) { FIELDS(TempWeaponRenderers, render, radius, color) }

} // namespace game
