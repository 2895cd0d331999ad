#pragma once

#include "platform/base/curve.h"
#include "platform/base/name_id.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform
{

class Clock;

/// A parameter of animators.
using AnimationId = NameId;

// ---- Clips --------------------------------------------------------------------------------------------------

ENUMERATION(PosePart, Position, Rotation, Scale)

/// How one part of an object's local pose moves; rotations are in Euler degrees.
struct PoseTrack
{
    REFLECTED(PoseTrack)
    /// From the animator's object, "Body/Head"; empty for itself.
    std::string path;
    PosePart part = PosePart::Rotation;
    std::vector<VectorKey> keys;

    /// Of a track of rotations, as a quaternion whose length is almost 1.
    Quaternion TurnAt(float time) const;

    /// The rotations at even distances, worked out when the track is first played: a crowd asks thousands of times a frame.
    mutable std::vector<Quaternion> turns;
};

/// An operation without arguments that a clip calls at a time: "WeaponAnimatorEvents.OnAttackHit", of the component
/// on the animator's object.
struct ClipEvent
{
    REFLECTED(ClipEvent)
    float time = 0;
    std::string call;

    /// Found by name.
    const Type* type = nullptr;
    const Operation* operation = nullptr;
};

class AnimationClip : public Asset
{
    REFLECTED(AnimationClip)
public:
    /// As animators know it; the asset's name unless the data gives another.
    std::string name;
    /// Seconds; the time of the last key unless the data gives another.
    float length = 0;
    bool looped = false;
    std::vector<PoseTrack> tracks;
    std::vector<ClipEvent> events;

    void WhenLoaded(Game& game) override;
};

// ---- Controllers --------------------------------------------------------------------------------------------

/// A trigger is reset by the change that it causes.
ENUMERATION(ParameterKind, Int, Float, Bool, Trigger)

struct AnimatorParameter
{
    REFLECTED(AnimatorParameter)
    std::string name;
    ParameterKind kind = ParameterKind::Int;
    float value = 0;

    std::uint32_t hash = 0;
};

ENUMERATION(Comparison, Equal, NotEqual, Greater, Less)

struct AnimatorCondition
{
    REFLECTED(AnimatorCondition)
    std::string parameter;
    Comparison is = Comparison::Equal;
    /// 1 stands for a true bool and a set trigger.
    float value = 1;

    /// Found by name.
    int index = -1;
};

struct AnimatorTransition
{
    REFLECTED(AnimatorTransition)
    std::string to;
    /// All must hold.
    std::vector<AnimatorCondition> conditions;
    /// How much of the clip must have run, 1 for all of it; more counts the rounds of a looped one.
    float exitTime = 0;
    /// Seconds in which the old pose turns into the new one.
    float blend = 0.1f;

    /// Found by name.
    int state = -1;
};

/// A clip of a state that blends several: it shows alone where the state's two parameters are these.
struct BlendedClip
{
    REFLECTED(BlendedClip)
    AnimationClip* clip = nullptr;
    float x = 0;
    float y = 0;

    /// The clip's track for each of the controller's joints, or none.
    std::vector<const PoseTrack*> tracks;
};

struct AnimatorState
{
    REFLECTED(AnimatorState)
    std::string name;
    /// None leaves the pose to the layers below.
    AnimationClip* clip = nullptr;
    /// In place of one clip several, which run in step. The two float parameters say how much of each shows; a blend
    /// along a line needs only the first.
    std::vector<BlendedClip> blend;
    std::string blendX;
    std::string blendY;
    /// The clips are steps and stand at their speeds: they run as fast as the parameters say, and feet don't slide.
    bool keepsPace = false;
    float speed = 1;
    /// A float parameter that `speed` is multiplied by; empty for none.
    std::string speedParameter;
    std::vector<AnimatorTransition> transitions;

    /// Found by name, -1 for none.
    int blendXIndex = -1;
    int blendYIndex = -1;
    int speedIndex = -1;
    /// The slowest of the steps that keep pace.
    float slowest = 0;

    /// Of the first clip, after which the others go; 0 without one.
    float length() const { return blend.empty() ? 0 : blend.front().clip->length; }
};

/// One state plays at a time, at first the first. What a layer moves goes before the layers above it in the list.
struct AnimatorLayer
{
    REFLECTED(AnimatorLayer)
    std::vector<AnimatorState> states;
    /// From every other state.
    std::vector<AnimatorTransition> transitions;
};

/// What an animator can play and when it changes from one to another.
class AnimatorController : public Asset
{
    REFLECTED(AnimatorController)
public:
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorLayer> layers;

    /// A part of a pose that some clip moves.
    struct Joint
    {
        std::string path;
        PosePart part;
    };
    const std::vector<Joint>& joints() const { return _joints; }

    /// Finds everything that the data names.
    void WhenLoaded(Game& game) override;
    /// One line in the log, however often and by however many animators it is asked.
    void ReportMissing(Game& game, std::string_view what);

private:
    std::vector<Joint> _joints;
    std::vector<std::string> _reported;
};

// ---- Animators ----------------------------------------------------------------------------------------------

/// The roles of bones in every human rig.
ENUMERATION(HumanBone, Hips, Chest, Head, LeftUpperArm, LeftLowerArm, LeftHand, RightUpperArm, RightLowerArm, RightHand,
            LeftUpperLeg, LeftLowerLeg, LeftFoot, RightUpperLeg, RightLowerLeg, RightFoot)

inline constexpr int HumanBoneCount = 15;

/// Names the bones of a figure.
class HumanBones : public Component
{
    REFLECTED(HumanBones)
public:
    /// A bone of the figure on the object or below it; none without HumanBones there.
    static Handle<Object> Find(const Object& figure, HumanBone bone);

    Map<HumanBone, Handle<Object>> bones;
};

/// Moves the objects below its own by clips. Switched off, it leaves them as they stand.
class Animator : public Component
{
    REFLECTED(Animator)
public:
    AnimatorController* controller = nullptr;
    float speed = 1;
    /// Moves on while the game's time stands.
    bool unscaled = false;
    /// The cut-scene that poses it over its own clips: the last to begin has it.
    Handle<Component> director;

    void SetInt(AnimationId parameter, int value) { Set(parameter, ParameterKind::Int, float(value)); }
    void SetFloat(AnimationId parameter, float value) { Set(parameter, ParameterKind::Float, value); }
    void SetBool(AnimationId parameter, bool value) { Set(parameter, ParameterKind::Bool, value); }
    void SetTrigger(AnimationId parameter) { Set(parameter, ParameterKind::Trigger, 1); }
    int GetInt(AnimationId parameter) { return int(Get(parameter, ParameterKind::Int)); }
    float GetFloat(AnimationId parameter) { return Get(parameter, ParameterKind::Float); }

    /// At once, from so many seconds of its clip on. Layer -1 is the first that has the state.
    void Play(std::string_view state, int layer = -1, float time = 0);
    /// Seconds; 0, and a line in the log, without such a clip.
    float ClipLength(std::string_view clip) const;
    /// Named by HumanBones on the animator's object or below it.
    Handle<Object> Bone(HumanBone bone) const;

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    friend class Animators;

    struct Layer
    {
        int state = 0;
        /// Seconds of the clip, over all its rounds.
        double time = 0;
        /// Its events have been called up to here.
        double heard = -1;
        /// Begun since the last step: its time has not begun to run.
        bool isNew = true;
    };
    /// How much of a clip shows, and where it is.
    struct Share
    {
        float weight;
        float time;
    };
    struct Joint
    {
        Handle<Object> object;
        PosePart part;
        /// Where it stands when no clip moves it.
        Vector3 restValue;
        Quaternion restRotation;
        /// Where the running blend began.
        Vector3 blendValue;
        Quaternion blendRotation;
    };

    /// Makes the parameters, layers and joints of the controller; false without one.
    bool Bind();
    float* Find(AnimationId parameter, ParameterKind kind);
    void Set(AnimationId parameter, ParameterKind kind, float value);
    float Get(AnimationId parameter, ParameterKind kind);
    void Advance(float frameTime);
    bool Change(Layer& layer, const AnimatorLayer& data);
    bool Allows(const AnimatorTransition& transition, const Layer& layer, const AnimatorState& state) const;
    float ValueOf(int parameter, float missing) const
    {
        return parameter >= 0 ? _values[std::size_t(parameter)] : missing;
    }
    /// Writes the shares of the state's clips and gives the factor on their speed.
    float WeighClips(const AnimatorState& state, std::span<Share> shares) const;
    void WritePose();
    void GatherEvents(Layer& layer, const AnimatorState& state, std::span<const Share> shares);
    void CallEvents();

    /// The controller that the rest was made for.
    const AnimatorController* _bound = nullptr;
    std::vector<float> _values;
    std::vector<Layer> _layers;
    /// For each layer as many as its largest state has clips.
    std::vector<std::vector<Share>> _shares;
    std::vector<Joint> _joints;
    std::vector<const ClipEvent*> _due;
    float _blendTime = 0;
    float _blendLength = 0;
    /// Nothing moves until a parameter changes.
    bool _rests = false;
};

/// Tells the animator beside it how fast the object moves along its own axes, in metres a second: "VelocityX" and
/// "VelocityZ".
class MovementAnimation : public Component
{
    REFLECTED(MovementAnimation)
public:
    void WhenEnabled() override { _isNew = true; }
    void AfterFrame() override;

private:
    bool _isNew = true;
    Vector3 _position;
    Vector2 _velocity;
    Vector2 _change;
};

/// Steps all animators that are on, in the order in which they were switched on.
class Animators
{
public:
    explicit Animators(const Clock& clock) : _clock(clock) {}

    /// Bends a bone over the animated pose, to which it returns before the animators run again, unless somebody else
    /// has moved it meanwhile. So a weight below 1 does not add up from frame to frame.
    void Bend(Object& bone, Quaternion localRotation);
    void Bend(Object& bone, Vector3 localPosition, Quaternion localRotation);
    void Bend(Object& bone, Vector3 localPosition, Quaternion localRotation, Vector3 localScale);

    /// The loop's side.
    void Advance();

private:
    friend Animator;

    struct Bent
    {
        Handle<Object> bone;
        Vector3 position;
        Vector3 bentPosition;
        Quaternion rotation;
        Quaternion bentRotation;
        Vector3 scale;
        Vector3 bentScale;
    };

    void Straighten();

    const Clock& _clock;
    /// In the order of the bending: a bone may stand there more than once.
    std::vector<Bent> _bent;
    /// Null for those switched off since the last step.
    std::vector<Animator*> _animators;
};

} // namespace platform
