/*
 * Switches objects, bodies, lights and colliders off for culling and on again. Lights fade over
 * half a second; the others change at once. Handles are tested at each use, as what they refer to
 * may be gone by then.
 */
#include "world/streaming/cullers.h"

namespace game
{

void ActivationCuller::Cull()
{
    // An object that began inactive has _currentState false, so a first Cull leaves it alone.
    if (!_currentState || !_object)
        return;
    _currentState = false;
    _object->SetActive(false);
}

void ActivationCuller::UnCull()
{
    if (_currentState || !_object)
        return;
    _currentState = true;
    _object->SetActive(_startingState);
}

void RigidbodiesCuller::Cull()
{
    for (const Handle<Body>& body : _bodies)
    {
        if (!body)
            continue;
        body->SetKinematic(true);
        body->Sleep();
    }
}

void RigidbodiesCuller::UnCull()
{
    for (const Handle<Body>& body : _bodies)
    {
        if (!body)
            continue;
        body->SetKinematic(false);
        body->Wake();
    }
}

LightsCuller::LightsCuller(Tweens& tweens, std::vector<Handle<Light>> lights)
    : _tweens(tweens), _lights(std::move(lights))
{
    // An empty handle still gets an entry, because the fade pairs the two lists by index.
    for (const Handle<Light>& light : _lights)
        _intensities.push_back(light ? light->intensity : 0);
}

void LightsCuller::Fade(bool in)
{
    // Two fades running together would pull the same lights both ways.
    _changing.Stop();
    for (const Handle<Light>& light : _lights)
    {
        if (!in || !light || light->enabled())
            continue;
        // The step below takes the larger of the present and the target intensity, so a light has
        // to start from zero to rise at all.
        light->intensity = 0;
        light->SetEnabled(true);
    }
    const auto step = [this, in](float value) {
        for (std::size_t i = 0; i < _lights.size(); ++i)
        {
            Light* const light = _lights[i].get();
            if (!light)
                continue;
            // A fade that was cut short goes on from where it stood.
            const float target = _intensities[i] * (in ? value : 1 - value);
            // With a full intensity of 2, a fade out stopped halfway leaves 1. Fading in then
            // holds 1 until value passes 0.5, and climbs to 2.
            light->intensity = in ? std::max(light->intensity, target) : std::min(light->intensity, target);
            if (!in && target <= 0)
                light->SetEnabled(false);
        }
    };
    _changing = _tweens.Value(0, 1, {.duration = 0.5f, .ease = Ease::Linear, .owner = _life}, step);
}

void CollidersCuller::Switch(bool enabled)
{
    for (const Handle<Collider>& collider : _colliders)
    {
        if (collider)
            collider->SetEnabled(enabled);
    }
}

} // namespace game
