#include "player/weapons/aim_assist.h"

#include "platform/physics/physics.h"
#include "platform/scene/layers.h"
#include "player/controls/input_manager.h"
#include "player/view/camera_look.h"

namespace game
{
namespace
{

/// Metres.
constexpr float Range = 99;
// How fast the look turns, for each degree that it is off.
constexpr float PitchRate = -1.0f / 5;
constexpr float YawRate = 15;

} // namespace

void AimAssist::WhenCreated() { _cameraLook = object().Find<CameraLook>(); }

void AimAssist::Init(InputManager& inputManager) { _inputManager = inputManager; }

void AimAssist::EachStep()
{
    _target = {};
    if (strength <= 0 || !_inputManager->CameraTouched)
        return;
    const int mask = game().layers().rayMask() & ~game().layers().Mask({"Player"});
    const RayHit hit = game().physics().SphereCast(object().position(), radius, object().forward(), Range, mask);
    if (const Handle<AimAssistTarget> marker = hit ? hit.transform->Find<AimAssistTarget>() : nullptr)
        _target = marker->target;
}

void AimAssist::EachFrame()
{
    Vector2 turn;
    if (_target)
    {
        const Vector3 way = Normalized(object().ToLocalDirection(_target->position() - object().position()));
        // Degrees to the right, and up.
        const float aside = std::atan2(way.x, way.z) * RadiansToDegrees;
        const float above = std::atan2(way.y, way.z) * RadiansToDegrees;
        turn = Vector2{above * PitchRate, aside * YawRate} * (strength * game().clock().stepLength());
    }
    _cameraLook->additionalRot = turn;
}

REFLECT(AimAssistTarget, Component) { FIELDS(AimAssistTarget, target) }

REFLECT(AimAssist, Component) { FIELDS(AimAssist, radius) }

} // namespace game
