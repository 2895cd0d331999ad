#pragma once

#include "player/detectors/detector_view.h"
#include "player/figures/face.h"

namespace game
{

/// Lets a face blink while the player is near enough to see it.
class FaceBlinking : public DetectorView
{
    REFLECTED(FaceBlinking)
public:
    Handle<Face> face;
    /// Whenever it is switched on.
    bool autostart = false;

    DetectorType GetDetectorType() const override { return DetectorType::Face; }
    void StartBlinking() { face->StartBlinking(); }
    void StopBlinking() { face->StopBlinking(); }

    void WhenEnabled() override;
};

class FaceBlinkingDetector : public IDetector
{
public:
    explicit FaceBlinkingDetector(FaceBlinking& face) : _face(face) {}
    const DetectorView* GetView() const override { return _face.get(); }
    bool IsActive() const override { return _face && _face->object().active(); }
    Vector3 GetPosition() const override { return _face->object().position(); }
    void PlayerDetected() override;
    void PlayerMissed() override;

private:
    Handle<FaceBlinking> _face;
    /// At first, since a face may blink from its start.
    bool _detected = true;
};

} // namespace game
