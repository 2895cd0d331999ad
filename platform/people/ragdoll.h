#pragma once

#include "platform/people/animation.h"
#include "platform/physics/physics.h"

#include <string>
#include <vector>

namespace platform
{

class Ragdoll;

/// A part of a figure as physics knows it: a body with its colliders that goes with a bone. Queries and touches name
/// the body, and it is found there.
class Muscle : public Component, public ContactListener
{
    REFLECTED(Muscle)
public:
    /// Its object stands where the bone does.
    HumanBone bone = HumanBone::Hips;
    /// Some rigs have more bodies beside the muscle's own.
    Handle<Body> additionalBody;
    Handle<Body> rebuildBody;

    Handle<Body> body() const { return object().Find<Body>(); }
    Handle<Ragdoll> ragdoll() const { return object().FindUp<Ragdoll>(); }
    /// Throws an active figure down when `unpinPower` is above 0, and pushes the loose one with so many newtons.
    void Hit(float unpinPower, Vector3 force, Vector3 point);

    void OnContactBegin(const Contact& contact) override;
};

ENUMERATION(RagdollState, Alive,
            /// Lies and never gets up by itself.
            Dead)

ENUMERATION(RagdollMode,
            /// Follows the animation until a blow throws it down.
            Active,
            /// Follows the animation, whatever touches it.
            Kinematic,
            /// Out of physics: nothing finds its muscles.
            Disabled)

/// The body of a figure: its muscles go with the bones, and hang loose from a blow until it gets up. It stands at the top
/// of a person, the figure and the muscles side by side below it.
class Ragdoll : public Component
{
    REFLECTED(Ragdoll)
public:
    /// After all who pose the figure.
    static constexpr int Order = 1000;

    // ---- Settings

    /// Metres a second at which a touch throws it down.
    float fallSpeed = 3;
    /// Seconds for which it lies still before it gets up.
    float lyingTime = 1.5f;
    /// Metres for which a blow goes along with who it hits: his speed grows with the root of its force.
    float blowWay = 0.2f;
    /// Seconds in which the strength goes out of who falls: he topples before he folds.
    float toppleTime = 0.8f;
    /// Newton metres for each kilogram of a part by which its joint holds at first.
    float strength = 12;
    /// States of the figure's animator that begin lying on the back and on the belly, each named as its clip; empty
    /// without one.
    std::string getUpFromBack;
    std::string getUpFromBelly;

    // ---- Switches. They act at once.

    RagdollState state() const { return _state; }
    void SetState(RagdollState state);
    RagdollMode mode() const { return _mode; }
    /// A kinematic one that lies still gets up first.
    void SetMode(RagdollMode mode);
    /// How well loose joints hold, 0 to 3.
    int solverIterations() const { return _solverIterations; }
    void SetSolverIterations(int iterations);
    /// Whether its own loose parts touch each other.
    void SetInternalCollisions(bool collide);

    // ---- Balance

    /// Stands or walks; false from the blow until it has got up.
    bool balanced() const { return _balance == Balance::Standing; }
    void Fall();
    /// Puts it back on its feet.
    void Stand();
    /// Puts figure and muscles there.
    void Teleport(Vector3 position, Quaternion rotation);
    /// Takes all speed from its bodies.
    void ResetVelocities();

    OwnedEvent<Ragdoll> OnLoseBalance;
    OwnedEvent<Ragdoll> OnRegainBalance;

    // ---- Parts

    /// From its first frame on.
    bool initialised() const { return _initialised; }
    /// Raised once.
    OwnedEvent<Ragdoll> OnInitialised;
    const std::vector<Handle<Muscle>>& muscles() const { return _muscles; }
    /// None for a bone without one.
    Handle<Muscle> MuscleOf(HumanBone bone) const;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void AfterFrame() override;

private:
    friend Muscle;
    enum class Balance
    {
        Standing,
        Lying,
        GettingUp,
    };
    /// A muscle with its bone, in the order of the hierarchy.
    struct Part
    {
        Muscle* muscle;
        Body* body;
        LimbJoint* joint;
        Object* bone;
        /// Of the joint when it is slack.
        float stiffness;
        /// How the bone stands in a figure that nobody moves.
        Vector3 restPosition;
        Quaternion restRotation;
        /// How it lay when it began to get up.
        Vector3 lyingPosition;
        Quaternion lyingRotation;
    };

    bool loose() const { return _balance == Balance::Lying; }
    void Loosen();
    void Glue();
    /// Muscles jump to their bones.
    void PlaceMuscles();
    void PlaceBones();
    void BeginToGetUp();
    void BlendUp();
    /// Where the ground is below the hips.
    Vector3 GroundBelow(Vector3 hips) const;
    void Touched(Muscle& muscle, const Contact& contact);
    void Push(const Muscle& muscle, Vector3 force);
    /// The more of its strength is left, the less it folds.
    void Tense(float share);

    RagdollState _state = RagdollState::Alive;
    RagdollMode _mode = RagdollMode::Active;
    int _solverIterations = 3;
    bool _internalCollisions = false;
    bool _initialised = false;
    Balance _balance = Balance::Standing;
    /// Seconds for which it has lain still, or since it began to get up.
    float _time = 0;
    float _getUpTime = 0;
    /// Seconds since it lost its balance.
    float _fallingTime = 0;
    /// Metres a second that blows have given it in this frame.
    float _pushSpeed = 0;
    std::vector<Handle<Muscle>> _muscles;
    std::vector<Part> _parts;
    Handle<Animator> _animator;
};

} // namespace platform
