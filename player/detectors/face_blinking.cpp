/*
 * Starts a face blinking when the player comes near and stops it when he leaves. The finder
 * reports at every pass, so _detected lets through only the change.
 */
#include "player/detectors/face_blinking.h"

namespace game
{

void FaceBlinking::WhenEnabled()
{
    if (autostart)
        StartBlinking();
}

void FaceBlinkingDetector::PlayerDetected()
{
    if (_detected || !IsActive())
        return;
    _detected = true;
    _face->StartBlinking();
}

void FaceBlinkingDetector::PlayerMissed()
{
    if (!_detected || !IsActive())
        return;
    _detected = false;
    _face->StopBlinking();
}

REFLECT(FaceBlinking, DetectorView) { FIELDS(FaceBlinking, face, autostart) }

} // namespace game
