/*
 * Declares the cullers, one for each kind of part, which a culling target keeps in one list and
 * calls through ICuller. They take handles to their parts when built and own none of the parts.
 */
#pragma once

#include "platform/base/tweens.h"
#include "world/streaming/culling_entity.h"

namespace game
{

/// Switches one kind of a thing's parts.
class ICuller
{
public:
    // Virtual because the targets destroy their cullers through pointers to this base.
    virtual ~ICuller() = default;
    virtual void Cull() = 0;
    virtual void UnCull() = 0;
};

/// The object itself. One that was off from the start stays off.
class ActivationCuller : public ICuller
{
public:
    // The present state is taken for the starting one, so this must be built before the object is
    // first culled.
    explicit ActivationCuller(Object& object)
        : _object(object), _startingState(object.activeSelf()), _currentState(_startingState)
    {
    }
    void Cull() override;
    void UnCull() override;

private:
    Handle<Object> _object;
    bool _startingState;
    // False while culled. It can be true with the object off, if the object began off.
    bool _currentState;
};

class RigidbodiesCuller : public ICuller
{
public:
    explicit RigidbodiesCuller(std::vector<Handle<Body>> bodies) : _bodies(std::move(bodies)) {}
    void Cull() override;
    void UnCull() override;

private:
    std::vector<Handle<Body>> _bodies;
};

/// Lights fade in and out.
class LightsCuller : public ICuller
{
public:
    // Takes the present intensities as the full ones, so it must be built before the first fade.
    LightsCuller(Tweens& tweens, std::vector<Handle<Light>> lights);
    void Cull() override { Fade(false); }
    void UnCull() override { Fade(true); }

private:
    void Fade(bool in);

    Tweens& _tweens;
    std::vector<Handle<Light>> _lights;
    /// At creation.
    std::vector<float> _intensities;
    Tween _changing;
    // Owner of the fade, whose step uses this culler. Declared last, it is destroyed first, before
    // the lists that the step reads.
    OwnLife _life;
};

class CollidersCuller : public ICuller
{
public:
    explicit CollidersCuller(std::vector<Handle<Collider>> colliders) : _colliders(std::move(colliders)) {}
    void Cull() override { Switch(false); }
    void UnCull() override { Switch(true); }

private:
    void Switch(bool enabled);

    std::vector<Handle<Collider>> _colliders;
};

} // namespace game
