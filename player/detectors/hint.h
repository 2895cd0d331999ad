#pragma once

#include "player/detectors/detector_view.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

/// Floats over a thing while the player is near.
class Hint : public DetectorView
{
    REFLECTED(Hint)
public:
    Handle<AbstractRunnable> universalAnimation;
    /// Off while the thing has nothing to offer.
    bool canShow = true;

    DetectorType GetDetectorType() const override { return DetectorType::Hint; }
    void Show();
    void Hide();
    void SetCanShow(bool value) { canShow = value; }
};

class HintDetector : public IDetector
{
public:
    /// Hides the hint. Wherever it goes later, it is looked for at its first place.
    explicit HintDetector(Hint& hint);
    const DetectorView* GetView() const override { return _hint.get(); }
    bool IsActive() const override { return true; }
    Vector3 GetPosition() const override { return _position; }
    void PlayerDetected() override;
    void PlayerMissed() override;

private:
    Handle<Hint> _hint;
    Vector3 _position;
    bool _detected = false;
};

} // namespace game
