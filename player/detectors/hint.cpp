/*
 * Shows a hint and runs its animation while the player is near. The detector switches the object
 * off at first, so it keeps the position and counts as active regardless: judged by its object, a
 * hidden hint could not be found.
 */
#include "player/detectors/hint.h"

namespace game
{

void Hint::Show()
{
    if (!canShow)
        return;
    object().SetActive(true);
    if (universalAnimation)
        universalAnimation->Run();
}

void Hint::Hide()
{
    if (universalAnimation)
        universalAnimation->Stop();
    object().SetActive(false);
}

HintDetector::HintDetector(Hint& hint) : _hint(hint), _position(hint.object().position())
{
    hint.object().SetActive(false);
}

void HintDetector::PlayerDetected()
{
    if (_detected || !_hint)
        return;
    _detected = true;
    _hint->Show();
}

void HintDetector::PlayerMissed()
{
    if (!_detected || !_hint)
        return;
    _detected = false;
    _hint->Hide();
}

REFLECT(Hint, DetectorView) { FIELDS(Hint, universalAnimation, canShow) }

} // namespace game
