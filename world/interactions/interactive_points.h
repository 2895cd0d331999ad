#pragma once

#include "core/saving/world_id.h"
#include "platform/physics/physics.h"

#include <functional>

namespace game
{

class GamePlayHandler;
class StorageBase;
class UniteShopCategoryData;

/// Saves the game when somebody fitting comes, and then lets its icon pop up.
class SavingPoint : public Component, public VolumeListener
{
    REFLECTED(SavingPoint)
public:
    /// Seconds after a save in which it takes no notice.
    static constexpr float SavingExpireTime = 3;

    WorldId* worldId = nullptr;

    void WhenEnabled() override;
    void WhenDisabled() override { _saved = {}; }
    void OnVolumeEnter(const Visitor& visitor) override;

protected:
    using Step = std::function<void(GamePlayHandler&)>;
    /// What saves for this visitor; none for somebody else.
    virtual Step StepFor(const GamePlayHandler& root, const Visitor& visitor) const = 0;
    virtual StorageBase& storage(const GamePlayHandler& root) const = 0;
    virtual const char* placement() const = 0;

private:
    void OnSaved();

    float _lastTime = -SavingExpireTime;
    /// The save under way is its own.
    bool _isTouched = false;
    Subscription _saved;
};

/// The player begins here from now on.
class InteractiveSaveIcon : public SavingPoint
{
    REFLECTED(InteractiveSaveIcon)
protected:
    Step StepFor(const GamePlayHandler& root, const Visitor& visitor) const override;
    StorageBase& storage(const GamePlayHandler& root) const override;
    const char* placement() const override { return "save_home_icon"; }
};

/// Keeps the vehicle in which the player comes.
class InteractiveGarageIcon : public SavingPoint
{
    REFLECTED(InteractiveGarageIcon)
protected:
    Step StepFor(const GamePlayHandler& root, const Visitor& visitor) const override;
    StorageBase& storage(const GamePlayHandler& root) const override;
    const char* placement() const override { return "save_garage_icon"; }
};

/// Opens a page of the shop for whoever comes in.
class InteractiveShopPopup : public Component, public VolumeListener
{
    REFLECTED(InteractiveShopPopup)
public:
    /// Seconds.
    static constexpr float TriggerCooldown = 30;

    UniteShopCategoryData* category = nullptr;

    void OnVolumeEnter(const Visitor& visitor) override;

private:
    /// Game time before which it stays quiet.
    float _lastTrigger = 0;
};

} // namespace game
