#pragma once

#include "devtools/drawing_aids.h"

#include <vector>

namespace game
{

class InteractiveWeaponTempPickup;
class UnitData;

/// Draws the edges of what two cameras see, from above.
class CameraFovDrawer : public Component
{
    REFLECTED(CameraFovDrawer)
public:
    Handle<Object> cam1;
    Handle<Object> cam2;
    /// Degrees to each side.
    float fov = 0;

    void AfterFrame() override;

    /// On the ground, from north over east.
    static Vector3 VectorByAngle(float degrees);

private:
    void Draw(DrawingAids& aids, const Object& camera, Color color) const;
};

/// Draws a box around all that its object shows.
class DrawRendererBounds : public Component
{
    REFLECTED(DrawRendererBounds)
public:
    void AfterFrame() override;

    /// At least a metre each way.
    static Bounds GetModelBounds(const Object& model);
};

/// Draws a sphere at every T on its object and below it.
template <class T>
class AbstractTypeRenderer : public Component
{
public:
    bool render = false;
    float radius = 3.6f;
    Color color{1, 0, 0, 1};

    void AfterFrame() override
    {
        DrawingAids* const aids = render ? DrawingAids::Of(game()) : nullptr;
        if (!aids)
            return;
        for (const Handle<T>& found : object().template FindAllDown<T>())
            aids->Sphere(found->object().position(), radius, color);
    }
};

class UnitDataRenderers : public AbstractTypeRenderer<UnitData>
{
    REFLECTED(UnitDataRenderers)
};

class TempWeaponRenderers : public AbstractTypeRenderer<InteractiveWeaponTempPickup>
{
    REFLECTED(TempWeaponRenderers)
};

} // namespace game
