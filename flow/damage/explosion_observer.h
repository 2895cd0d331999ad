#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <utility>
#include <vector>

namespace platform
{
class Material;
class MeshRenderer;
class ParticleSystem;
} // namespace platform

namespace game
{

class IDamage;

/// At the middle of an explosion; both fade to nothing at its radius.
class ExplosionParameters : public Asset
{
    REFLECTED(ExplosionParameters)
public:
    float damage = 0;
    /// Metres.
    float radius = 0;
    float force = 0;
};

class IExplosionObserver
{
public:
    virtual ~IExplosionObserver() = default;
    /// With the transform of who caused it.
    virtual EventView<const ExplosionParameters&, const Handle<Object>&>& OnExplodedEvent() = 0;
};

/// A material and what a fire makes of it.
struct MaterialPair
{
    REFLECTED(MaterialPair)
    Material* primary = nullptr;
    Material* secondary = nullptr;
};

class MaterialPairsCatalog : public Asset
{
    REFLECTED(MaterialPairsCatalog)
public:
    std::vector<MaterialPair> materials;

    /// Null without one.
    Material* GetSecondaryMaterial(const Material* primary) const;
};

/// Lets a vehicle smoke when it is nearly broken, and burn and explode when it is.
class ExplosionObserver : public Component, public IExplosionObserver
{
    REFLECTED(ExplosionObserver)
public:
    /// Seconds from its death on.
    static constexpr float ExplosionDelay = 1.2f;
    /// Share of its health.
    static constexpr float MinSmokeHealth = 0.3f;

    Handle<ParticleSystem> smokeParticles;
    Handle<ParticleSystem> fireParticles;
    bool applyBurnedMaterial = true;
    MaterialPairsCatalog* burnedMaterialsMap = nullptr;

    EventView<const ExplosionParameters&, const Handle<Object>&>& OnExplodedEvent() override { return _onExploded; }

    void WhenCreated() override;

private:
    void OnDamaged();
    void OnDead();
    void OnReset();
    Routine Exploding();
    void Explode();
    void Burn();

    Event<const ExplosionParameters&, const Handle<Object>&> _onExploded;
    Handle<IDamage> _damage;
    std::vector<Handle<MeshRenderer>> _renderers;
    /// Paints of any colour burn to the same black: what was there before the fire.
    std::vector<std::pair<Handle<MeshRenderer>, Material*>> _unburned;
    RoutineHandle _exploding;
};

} // namespace game
