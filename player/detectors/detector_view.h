#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

class GamePlayHandler;

ENUMERATION(DetectorType, Hint, Face, Money)

/// Something that wants to know when the player comes near. Only what is created after the scene's root hears of him.
class DetectorView : public Component
{
    REFLECTED(DetectorView)
public:
    virtual DetectorType GetDetectorType() const = 0;

    void WhenCreated() override;
    void WhenDestroyed() override;

private:
    Handle<GamePlayHandler> _gamePlayHandler;
};

/// What the finder tells of the player, in each of its steps.
class IDetector
{
public:
    virtual ~IDetector() = default;
    virtual const DetectorView* GetView() const = 0;
    /// Whether it asks at all.
    virtual bool IsActive() const = 0;
    virtual Vector3 GetPosition() const = 0;
    virtual void PlayerDetected() = 0;
    virtual void PlayerMissed() = 0;
};

} // namespace game
