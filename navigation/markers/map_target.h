#pragma once

#include "flow/damage/pool_handler.h"
#include "platform/interface/minimap.h"
#include "platform/picture/render.h"

namespace game
{

/// The marker of one navigation target on the map.
class IMapTarget
{
public:
    virtual ~IMapTarget() = default;
    virtual void Hide() = 0;
    virtual void Show() = 0;
    /// Hides it and gives back what it was made of.
    virtual void Release() = 0;
};

class HiddenTarget : public IMapTarget
{
public:
    void Hide() override {}
    void Show() override {}
    void Release() override {}
};

/// An icon that follows the target.
class MissionTarget : public IMapTarget
{
public:
    explicit MissionTarget(PoolHandler<MapEntity>::Item target) : Target(std::move(target)) {}

    void SetPosition(Object& target);
    void Show() override;
    void Hide() override;
    void Release() override;

    PoolHandler<MapEntity>::Item Target;
};

/// A circle around the place, on the ground and on the map.
class SearchingZone : public IMapTarget
{
public:
    SearchingZone(PoolHandler<SpriteRenderer>::Item worldZone, PoolHandler<MapEntity>::Item uiZone)
        : WorldZone(std::move(worldZone)), UIZone(std::move(uiZone))
    {
    }

    void SetPosition(Vector3 position);
    void Resize(float radius);
    void Show() override;
    void Hide() override;
    void Release() override;

    PoolHandler<SpriteRenderer>::Item WorldZone;
    PoolHandler<MapEntity>::Item UIZone;

private:
    /// Just above pavements.
    static constexpr float Height = 0.185f;
};

} // namespace game
