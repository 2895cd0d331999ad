/*
 * Shows the state of something that can be damaged: smoke at low health, fire at death, and after
 * a delay an explosion and burned materials. It is driven by the events of the IDamage on the same
 * object, and a reset takes all of it back, including an explosion still pending.
 */
#include "flow/damage/explosion_observer.h"

#include "flow/damage/damage.h"
#include "flow/damage/damage_handler.h"
#include "flow/game_play_handler.h"
#include "platform/effects/particles.h"
#include "platform/picture/render.h"

#include <algorithm>

namespace game
{
namespace
{

// Leaves a running system alone, so that repeated hits do not start the smoke afresh.
void Play(const Handle<ParticleSystem>& particles)
{
    if (particles && !particles->playing())
        particles->Play();
}

void Stop(const Handle<ParticleSystem>& particles)
{
    if (particles)
        particles->Stop();
}

void Paint(const Handle<MeshRenderer>& renderer, Material* material)
{
    if (!renderer)
        return;
    renderer->material = material;
    renderer->Refresh();
}

} // namespace

// Gives the partner of the first pair that matches, or null when the material is in none.
Material* MaterialPairsCatalog::GetSecondaryMaterial(const Material* primary) const
{
    const auto found = std::ranges::find(materials, primary, &MaterialPair::primary);
    return found != materials.end() ? found->secondary : nullptr;
}

void ExplosionObserver::WhenCreated()
{
    _renderers = object().FindAllDown<MeshRenderer>(Inactive::Included);
    // Used unchecked from here on, so the object must carry an IDamage itself.
    _damage = object().Find<IDamage>();
    _damage->OnDamaged().Add(this, &ExplosionObserver::OnDamaged);
    _damage->OnDead().Add(this, &ExplosionObserver::OnDead);
    _damage->OnReset().Add(this, &ExplosionObserver::OnReset);
}

void ExplosionObserver::OnDamaged()
{
    const float health = _damage->GetHealthPercent();
    if (health > MinSmokeHealth)
    {
        Stop(smokeParticles);
        Stop(fireParticles);
    }
    else if (health > 0)
    {
        Play(smokeParticles);
        Stop(fireParticles);
    }
}

void ExplosionObserver::OnDead()
{
    Play(fireParticles);
    Stop(smokeParticles);
    // Kept so that OnReset can stop it during the delay.
    _exploding = StartRoutine(Exploding());
}

Routine ExplosionObserver::Exploding()
{
    co_await Seconds(ExplosionDelay);
    Explode();
    Burn();
}

// Listeners of _onExploded hear of it before the damage is dealt. The last attacker is handed on,
// so whoever the blast hits is hurt in his name. Without a GamePlayHandler nothing explodes, but
// Exploding still goes on to Burn.
void ExplosionObserver::Explode()
{
    if (!GamePlayHandler::Instance)
        return;
    DamageHandler& damageHandler = GamePlayHandler::Instance->damageHandler();
    const Handle<Object> attacker = _damage->GetLastAttacker();
    _onExploded.Raise(damageHandler.GetBigExplosionParameters(), attacker);
    damageHandler.TryDamageByBigExplosion(object().position(), attacker);
}

void ExplosionObserver::OnReset()
{
    // Who was repaired in time does not explode.
    _exploding.Stop();
    Stop(smokeParticles);
    Stop(fireParticles);
    for (const auto& [renderer, material] : _unburned)
        Paint(renderer, material);
    // Emptied so that a later reset does not paint outdated materials over the current ones.
    _unburned.clear();
}

void ExplosionObserver::Burn()
{
    if (!applyBurnedMaterial || !burnedMaterialsMap)
        return;
    for (const Handle<MeshRenderer>& renderer : _renderers)
    {
        Material* const burned = renderer ? burnedMaterialsMap->GetSecondaryMaterial(renderer->material) : nullptr;
        if (!burned)
            continue;
        // The old material has to be noted before Paint replaces it, or OnReset would have nothing
        // to go back to.
        _unburned.emplace_back(renderer, renderer->material);
        Paint(renderer, burned);
    }
}

REFLECT(ExplosionParameters, Asset) { FIELDS(ExplosionParameters, damage, radius, force) }

REFLECT_FIELDS(MaterialPair, primary, secondary)

REFLECT(MaterialPairsCatalog, Asset) { FIELDS(MaterialPairsCatalog, materials) }

// Particles and burned materials are optional, which is why Play, Stop and Burn accept that they
// are absent.
REFLECT(ExplosionObserver, Component)
{
    FIELDS(ExplosionObserver, applyBurnedMaterial)
    type.Field("smokeParticles", &ExplosionObserver::smokeParticles).Optional();
    type.Field("fireParticles", &ExplosionObserver::fireParticles).Optional();
    type.Field("burnedMaterialsMap", &ExplosionObserver::burnedMaterialsMap).Optional();
}

} // namespace game
