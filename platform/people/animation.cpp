/*
 * Plays clips on the objects below an animator. Loading turns the names in clips and controllers
 * into indices and pointers, on which the later steps rely. Animators::Advance undoes the bends
 * and then steps each animator: time runs, due events are gathered, a transition may fire, the
 * pose is written, and only then are the events called. An animator at rest skips this until a
 * parameter, Play or another controller wakes it. The layers' times and the clips' shares are what
 * these steps hand on to each other.
 */
#include "platform/people/animation.h"

#include "platform/game.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>

namespace platform
{

// ---- Clips --------------------------------------------------------------------------------------------------

Quaternion PoseTrack::TurnAt(float time) const
{
    /// Between two of them a straight way is as good as a turn.
    constexpr float TurnsInSecond = 120;
    if (keys.empty())
        return {};
    if (turns.empty())
    {
        // Two more than the steps to the last key, so that the entry after the last place exists:
        // a last key at 0.5 s gives 60 + 2 = 62 turns, the place stops at 60 and its neighbour is
        // 61. The table is made once, so keys changed later don't show.
        const int count = int(std::ceil(keys.back().time * TurnsInSecond)) + 2;
        for (int i = 0; i < count; ++i)
        {
            const Quaternion turn = FromEuler(Evaluate(keys, float(i) / TurnsInSecond));
            // A quaternion and its negative are the same turn. Neighbours are kept on one side, or
            // the straight way between them would pass close to zero instead of following the
            // short turn.
            const bool isFar = i > 0 && Dot(turns.back(), turn) < 0;
            turns.push_back(isFar ? Quaternion{-turn.x, -turn.y, -turn.z, -turn.w} : turn);
        }
    }
    const float place = Clamp(time * TurnsInSecond, 0, float(turns.size() - 2));
    const auto before = std::size_t(place);
    const Quaternion& from = turns[before];
    const Quaternion& to = turns[before + 1];
    const float share = place - float(before);
    const auto part = [&](float a, float b) { return a + (b - a) * share; };
    return {part(from.x, to.x), part(from.y, to.y), part(from.z, to.z), part(from.w, to.w)};
}

void AnimationClip::WhenLoaded(Game& game)
{
    if (name.empty())
        name = assetName();
    for (ClipEvent& event : events)
    {
        const std::size_t dot = std::min(event.call.find('.'), event.call.size());
        event.type = Type::Find(event.call.substr(0, dot));
        event.operation =
            event.type && dot < event.call.size() ? event.type->FindOperation(event.call.substr(dot + 1)) : nullptr;
        // A missing type also leaves the operation null, which ends the test before the type is
        // read. The event stays in the list, and GatherEvents passes over it.
        if (!event.operation || !event.type->component || !event.operation->parameters.empty())
        {
            game.log().Data(assetName() + ": \"" + event.call + "\" is no operation without arguments of a component");
            event.operation = nullptr;
        }
    }
    // A length in the data wins. Otherwise it is the latest last key of the tracks, which counts
    // on keys in order of time.
    if (length > 0)
        return;
    for (const PoseTrack& track : tracks)
    {
        if (!track.keys.empty())
            length = std::max(length, track.keys.back().time);
    }
}

// ---- Controllers --------------------------------------------------------------------------------------------

void AnimatorController::WhenLoaded(Game& game)
{
    const auto report = [&](const std::string& problem) { game.log().Data(assetName() + ": " + problem); };
    const auto indexOf = [&](const std::string& name) {
        const auto parameter = std::ranges::find(parameters, name, &AnimatorParameter::name);
        if (parameter != parameters.end())
            return int(parameter - parameters.begin());
        if (!name.empty())
            report("no parameter " + name);
        return -1;
    };
    // A target that isn't found leaves the index at -1, which Allows refuses. The index counts
    // within this layer, so its states must keep their order afterwards.
    const auto bind = [&](AnimatorTransition& transition, const AnimatorLayer& layer) {
        const auto state = std::ranges::find(layer.states, transition.to, &AnimatorState::name);
        if (state == layer.states.end())
            report("no state " + transition.to);
        else
            transition.state = int(state - layer.states.begin());
        for (AnimatorCondition& condition : transition.conditions)
            condition.index = indexOf(condition.parameter);
    };
    // Gives each pair of path and part one number across the clips, so that an animator's joint
    // and a clip's track meet at the same index.
    const auto jointOf = [&](const PoseTrack& track) {
        const auto joint = std::ranges::find_if(
            _joints, [&](const Joint& known) { return known.path == track.path && known.part == track.part; });
        const std::size_t index = std::size_t(joint - _joints.begin());
        if (joint == _joints.end())
            _joints.push_back({track.path, track.part});
        return index;
    };

    // An animator starts each layer in state 0 and reads it unchecked, so a layer needs at least
    // one state.
    if (std::erase_if(layers, [](const AnimatorLayer& layer) { return layer.states.empty(); }) > 0)
        report("a layer without states");
    for (AnimatorParameter& parameter : parameters)
        parameter.hash = AnimationId::Hash(parameter.name);
    for (AnimatorLayer& layer : layers)
    {
        for (AnimatorTransition& transition : layer.transitions)
            bind(transition, layer);
        for (AnimatorState& state : layer.states)
        {
            for (AnimatorTransition& transition : state.transitions)
                bind(transition, layer);
            // The single clip becomes the first of the blend, so that playing has to deal with
            // blends only.
            if (state.clip)
                state.blend.insert(state.blend.begin(), {.clip = state.clip});
            // From here on each blended clip is there: WeighClips, WritePose and ClipLength read
            // it without a test.
            if (std::erase_if(state.blend, [](const BlendedClip& blended) { return !blended.clip; }) > 0)
                report("a blend without a clip in " + state.name);
            state.blendXIndex = indexOf(state.blendX);
            state.blendYIndex = indexOf(state.blendY);
            state.speedIndex = indexOf(state.speedParameter);
            state.slowest = std::numeric_limits<float>::infinity();
            for (BlendedClip& blended : state.blend)
            {
                state.slowest = std::min(state.slowest, Length(Vector2(blended.x, blended.y)));
                for (const PoseTrack& track : blended.clip->tracks)
                {
                    const std::size_t joint = jointOf(track);
                    blended.tracks.resize(std::max(blended.tracks.size(), joint + 1));
                    blended.tracks[joint] = &track;
                }
            }
        }
    }
    // Clips read later may have added joints, so the lists are brought to one length only now.
    // WritePose looks up every joint in them.
    for (AnimatorLayer& layer : layers)
    {
        for (AnimatorState& state : layer.states)
        {
            for (BlendedClip& blended : state.blend)
                blended.tracks.resize(_joints.size());
        }
    }
}

void AnimatorController::ReportMissing(Game& game, std::string_view what)
{
    if (std::ranges::find(_reported, what) != _reported.end())
        return;
    _reported.emplace_back(what);
    game.log().Warning(assetName() + " has no " + _reported.back());
}

// ---- Animator: parameters -----------------------------------------------------------------------------------

bool Animator::Bind()
{
    if (controller == _bound)
        return _bound != nullptr;
    _bound = controller;
    _values.clear();
    _layers.clear();
    _shares.clear();
    _joints.clear();
    _rests = false;
    _blendLength = 0;
    if (!controller)
        return false;
    for (const AnimatorParameter& parameter : controller->parameters)
        _values.push_back(parameter.value);
    _layers.resize(controller->layers.size());
    for (const AnimatorLayer& layer : controller->layers)
    {
        std::size_t most = 0;
        for (const AnimatorState& state : layer.states)
            most = std::max(most, state.blend.size());
        _shares.emplace_back(most);
    }
    for (const AnimatorController::Joint& joint : controller->joints())
    {
        Object* const target = joint.path.empty() ? &object() : object().FindChild(joint.path);
        if (!target)
        {
            controller->ReportMissing(game(), "object " + joint.path + " to move below " + object().name());
            // An empty joint keeps the place, because index i here must stay index i in the clips'
            // tracks. Change and WritePose pass over it.
            _joints.push_back({.part = joint.part});
            continue;
        }
        _joints.push_back({
            .object = *target,
            .part = joint.part,
            .restValue = joint.part == PosePart::Scale ? target->localScale() : target->localPosition(),
            .restRotation = target->localRotation(),
        });
    }
    return true;
}

// The kind must fit as well as the name: a float asked for as an int counts as missing. The
// pointer goes into _values and holds until another controller is bound.
float* Animator::Find(AnimationId parameter, ParameterKind kind)
{
    if (!Bind())
        return nullptr;
    const std::vector<AnimatorParameter>& parameters = controller->parameters;
    for (std::size_t i = 0; i < parameters.size(); ++i)
    {
        if (parameter.Names(parameters[i].hash) && parameters[i].kind == kind)
            return &_values[i];
    }
    controller->ReportMissing(game(), NameOf(kind) + " parameter " + parameter.name());
    return nullptr;
}

void Animator::Set(AnimationId parameter, ParameterKind kind, float value)
{
    float* const known = Find(parameter, kind);
    if (!known || *known == value)
        return;
    *known = value;
    _rests = false;
}

float Animator::Get(AnimationId parameter, ParameterKind kind)
{
    const float* const known = Find(parameter, kind);
    return known ? *known : 0;
}

// ---- Animator: states ---------------------------------------------------------------------------------------

void Animator::Play(std::string_view state, int layer, float time)
{
    if (!Bind())
        return;
    for (int i = 0; i < int(_layers.size()); ++i)
    {
        const std::vector<AnimatorState>& states = controller->layers[std::size_t(i)].states;
        const auto found = std::ranges::find(states, state, &AnimatorState::name);
        if (found == states.end() || (layer >= 0 && layer != i))
            continue;
        // A new layer isn't moved on by the next step, which shows exactly this time. Its events
        // count from just before it, so one that lies at the very start is still called.
        _layers[std::size_t(i)] = {
            .state = int(found - states.begin()), .time = double(time), .heard = double(time) - TimeTolerance};
        _blendLength = 0;
        _rests = false;
        return;
    }
    controller->ReportMissing(game(), "state " + std::string(state));
}

bool Animator::Allows(const AnimatorTransition& transition, const Layer& layer, const AnimatorState& state) const
{
    if (transition.state < 0)
        return false;
    // The time runs on over the rounds and isn't wrapped: with a clip of 2 s, exitTime 1 waits for
    // 2 s and 2.5 for 5 s. Without conditions this alone decides.
    if (layer.time + TimeTolerance < double(transition.exitTime * state.length()))
        return false;
    return std::ranges::all_of(transition.conditions, [&](const AnimatorCondition& condition) {
        // A condition on an unknown parameter never holds. Change relies on this when it uses the
        // index unchecked.
        if (condition.index < 0)
            return false;
        const float value = _values[std::size_t(condition.index)];
        switch (condition.is)
        {
        case Comparison::Equal: return value == condition.value;
        case Comparison::NotEqual: return value != condition.value;
        case Comparison::Greater: return value > condition.value;
        case Comparison::Less: return value < condition.value;
        }
        return false;
    });
}

bool Animator::Change(Layer& layer, const AnimatorLayer& data)
{
    const AnimatorState& state = data.states[std::size_t(layer.state)];
    const auto allowed = [&](const AnimatorTransition& transition) { return Allows(transition, layer, state); };
    // Those of the layer come before the state's own, and the first that holds wins. One that
    // leads to the current state is barred here, or a lasting condition would start it afresh at
    // each step; the state's own transitions may do that.
    auto transition = std::ranges::find_if(
        data.transitions, [&](const AnimatorTransition& any) { return any.state != layer.state && allowed(any); });
    if (transition == data.transitions.end())
    {
        transition = std::ranges::find_if(state.transitions, allowed);
        if (transition == state.transitions.end())
            return false;
    }
    // Only the triggers of the chosen transition are used up. Layers are stepped in order, so a
    // later layer that waits for the same trigger no longer sees it.
    for (const AnimatorCondition& condition : transition->conditions)
    {
        if (controller->parameters[std::size_t(condition.index)].kind == ParameterKind::Trigger)
            _values[std::size_t(condition.index)] = 0;
    }
    // Time starts at 0 and heard at -1, so that an event at 0 is gathered just below.
    layer = {.state = transition->state, .isNew = false};
    const AnimatorState& next = data.states[std::size_t(layer.state)];
    // The layer's number comes from its address, so it must be an element of _layers and not a
    // copy.
    std::vector<Share>& shares = _shares[std::size_t(&layer - _layers.data())];
    WeighClips(next, shares);
    GatherEvents(layer, next, shares);

    _blendTime = 0;
    _blendLength = transition->blend;
    // The blend starts from where the joints stand now, even halfway through another blend, and
    // takes in the joints of the other layers too.
    for (Joint& joint : _joints)
    {
        if (!joint.object)
            continue;
        joint.blendValue = joint.part == PosePart::Scale ? joint.object->localScale() : joint.object->localPosition();
        joint.blendRotation = joint.object->localRotation();
    }
    return true;
}

void Animator::Advance(float frameTime)
{
    if (!Bind() || _rests)
        return;
    bool moves = false;
    _blendTime += frameTime;
    for (std::size_t i = 0; i < _layers.size(); ++i)
    {
        Layer& layer = _layers[i];
        const AnimatorLayer& data = controller->layers[i];
        const AnimatorState& state = data.states[std::size_t(layer.state)];
        const float pace = WeighClips(state, _shares[i]) * ValueOf(state.speedIndex, 1);
        if (!layer.isNew)
            layer.time += double(frameTime * speed * state.speed * pace);
        layer.isNew = false;
        if (!state.blend.empty())
        {
            GatherEvents(layer, state, _shares[i]);
            moves |= state.blend.front().clip->looped || layer.time + TimeTolerance < double(state.length());
        }
        // Not joined with ||, which would skip Change as soon as something moves.
        moves |= Change(layer, data);
    }
    WritePose();
    // Settled before the events are called: an operation that sets a parameter clears _rests
    // again, and the other order would overwrite that.
    _rests = !moves && _blendTime >= _blendLength;
    CallEvents();
}

float Animator::WeighClips(const AnimatorState& state, std::span<Share> shares) const
{
    const std::vector<BlendedClip>& clips = state.blend;
    if (clips.size() < 2)
    {
        if (!clips.empty())
            shares[0].weight = 1;
        return 1;
    }
    Vector2 place{ValueOf(state.blendXIndex, 0), ValueOf(state.blendYIndex, 0)};
    const float pace = Length(place);
    // Slow steps are whole steps, not half of one way and half of the other.
    if (state.keepsPace && pace > 0 && pace < state.slowest)
        place *= state.slowest / pace;

    // A clip shows less the farther the place lies on the way from it to any other.
    float sum = 0;
    for (std::size_t i = 0; i < clips.size(); ++i)
    {
        const Vector2 own{clips[i].x, clips[i].y};
        float weight = 1;
        for (const BlendedClip& other : clips)
        {
            const Vector2 way = Vector2(other.x, other.y) - own;
            // With clips at 0, 1 and 2 on a line and the place at 0.5, the first gets min(0.5,
            // 0.75) = 0.5, the second min(0.5, 1.5) = 0.5 and the third min(0.25, -0.5), which
            // becomes 0. The clip itself and others at the same spot are left out, as there is no
            // way between them to divide by.
            if (const float squared = LengthSquared(way); squared > 0)
                weight = std::min(weight, 1 - Dot(place - own, way) / squared);
        }
        shares[i].weight = std::max(weight, 0.0f);
        sum += shares[i].weight;
    }
    float length = 0;
    Vector2 travelled;
    for (std::size_t i = 0; i < clips.size(); ++i)
    {
        // For finite parameters the sum isn't 0: the clip nearest to the place keeps at least one
        // half against each other clip. Afterwards the weights add up to 1.
        shares[i].weight /= sum;
        const float part = shares[i].weight * clips[i].clip->length;
        length += part;
        travelled += Vector2(clips[i].x, clips[i].y) * part;
    }
    // A round should last as long as its distance takes at the asked pace. With steps at 2 and 4,
    // the first 1 s long, and a pace of 1, the place was moved to 2, so the round covers 2 and the
    // factor is 1 * 1 / 2 = 0.5.
    if (state.keepsPace && LengthSquared(travelled) > 0)
        return state.length() * pace / Length(travelled);
    // The layer's time counts in seconds of the first clip. If that lasts 1 s and another 0.5 s,
    // each at half weight, a round takes 0.75 s and time runs 1 / 0.75 = 1.33 times as fast.
    return length > 0 ? state.length() / length : 1;
}

void Animator::WritePose()
{
    for (std::size_t i = 0; i < _layers.size(); ++i)
    {
        const AnimatorState& state = controller->layers[i].states[std::size_t(_layers[i].state)];
        const double length = double(state.length());
        for (std::size_t k = 0; k < state.blend.size(); ++k)
        {
            const AnimationClip& clip = *state.blend[k].clip;
            const double time =
                clip.looped && length > 0 ? std::fmod(_layers[i].time, length) : std::min(_layers[i].time, length);
            // The others stand at the same share of their own length: with the first clip 1 s long
            // and at 0.25, one of 0.6 s is at 0.15.
            _shares[i][k].time = k > 0 && length > 0 ? float(time / length) * clip.length : float(time);
        }
    }

    const bool blends = _blendTime < _blendLength;
    const float share = blends ? _blendTime / _blendLength : 1;
    for (std::size_t i = 0; i < _joints.size(); ++i)
    {
        const Joint& joint = _joints[i];
        if (!joint.object)
            continue;
        Vector3 value = joint.restValue;
        Quaternion rotation = joint.restRotation;
        // From the top layer down, the first whose state has a track for this joint decides it
        // alone. If none has, the joint goes to its rest pose.
        for (std::size_t above = _layers.size(); above > 0; --above)
        {
            const std::vector<BlendedClip>& clips =
                controller->layers[above - 1].states[std::size_t(_layers[above - 1].state)].blend;
            if (std::ranges::none_of(clips, [&](const BlendedClip& blended) { return blended.tracks[i]; }))
                continue;
            value = {};
            rotation = {0, 0, 0, 0};
            for (std::size_t k = 0; k < clips.size(); ++k)
            {
                const auto [weight, time] = _shares[above - 1][k];
                if (weight == 0)
                    continue;
                const PoseTrack* const track = clips[k].tracks[i];
                if (joint.part != PosePart::Rotation)
                {
                    // A clip without this track counts with the rest value. Leaving it out would
                    // make the weights fall short of 1 and pull the joint towards zero.
                    value += (track ? Evaluate(track->keys, time) : joint.restValue) * weight;
                    continue;
                }
                const Quaternion turn = track ? track->TurnAt(time) : joint.restRotation;
                // Opposite signs of the same turn would cancel out in the sum, so each is brought
                // to the side of what is already there.
                const float side = Dot(rotation, turn) < 0 ? -weight : weight;
                rotation = {rotation.x + turn.x * side, rotation.y + turn.y * side, rotation.z + turn.z * side,
                            rotation.w + turn.w * side};
            }
            break;
        }
        switch (joint.part)
        {
        case PosePart::Position: joint.object->SetLocalPosition(Lerp(joint.blendValue, value, share)); break;
        case PosePart::Rotation:
            joint.object->SetLocalRotation(blends ? Slerp(joint.blendRotation, rotation, share) : rotation);
            break;
        case PosePart::Scale: joint.object->SetLocalScale(Lerp(joint.blendValue, value, share)); break;
        }
    }
}

// ---- Animator: events ---------------------------------------------------------------------------------------

void Animator::GatherEvents(Layer& layer, const AnimatorState& state, std::span<const Share> shares)
{
    const double until = layer.time + TimeTolerance;
    const double length = double(state.length());
    // Of clips that run in step only the one that shows most is heard.
    std::size_t loudest = 0;
    for (std::size_t i = 1; i < state.blend.size(); ++i)
    {
        if (shares[i].weight > shares[loudest].weight)
            loudest = i;
    }
    if (!state.blend.empty())
    {
        const AnimationClip& clip = *state.blend[loudest].clip;
        for (const ClipEvent& event : clip.events)
        {
            // Brought to the time of the first clip: an event at 0.3 s of a 0.6 s clip comes at
            // 0.5 s when the first lasts 1 s.
            const double time =
                loudest > 0 && clip.length > 0 ? double(event.time / clip.length) * length : double(event.time);
            // Compares the rounds in which the event has come up. With length 1, an event at 0.2,
            // heard 0.9 and until 1.3, floor(1.1) = 1 is more than floor(0.7) = 0, so it is due. A
            // step over several rounds calls it once.
            const bool passed = clip.looped && length > 0
                                    ? std::floor((until - time) / length) > std::floor((layer.heard - time) / length)
                                    : time > layer.heard;
            // Just after a change heard is -1. With length 1 a looped event at 0.5 then compares
            // -1 with -2 and seems passed; the test against until holds it back until it is
            // reached.
            if (passed && time <= until && event.operation)
                _due.push_back(&event);
        }
    }
    layer.heard = until;
}

void Animator::CallEvents()
{
    for (const ClipEvent* const event : _due)
    {
        // The last one may have switched the animator off.
        if (!activeAndEnabled())
            break;
        Component* receiver = nullptr;
        for (int i = 0; i < object().componentCount() && !receiver; ++i)
        {
            if (object().component(i).type().Is(*event->type))
                receiver = &object().component(i);
        }
        if (!receiver)
        {
            controller->ReportMissing(game(), event->type->name + " to call on " + object().name());
            continue;
        }
        try
        {
            event->operation->call(receiver, nullptr);
        }
        catch (...)
        {
            game().log().Uncaught(std::current_exception(), event->call);
        }
    }
    // After the break above this drops the events not yet called, so they don't come up when the
    // animator is switched on again.
    _due.clear();
}

// ---- Bones --------------------------------------------------------------------------------------------------

Handle<Object> HumanBones::Find(const Object& figure, HumanBone bone)
{
    const Handle<HumanBones> names = figure.FindDown<HumanBones>(Inactive::Included);
    return names ? names->bones.Get(bone) : Handle<Object>();
}

// ---- Animator: the rest -------------------------------------------------------------------------------------

float Animator::ClipLength(std::string_view clip) const
{
    if (!controller)
        return 0;
    for (const AnimatorLayer& layer : controller->layers)
    {
        for (const AnimatorState& state : layer.states)
        {
            for (const BlendedClip& blended : state.blend)
            {
                if (blended.clip->name == clip)
                    return blended.clip->length;
            }
        }
    }
    controller->ReportMissing(game(), "clip " + std::string(clip));
    return 0;
}

Handle<Object> Animator::Bone(HumanBone bone) const { return HumanBones::Find(object(), bone); }

void Animator::WhenEnabled() { game().animators()._animators.push_back(this); }

// Blanked, not erased: an event may switch an animator off while Animators::Advance walks the
// list, and the places of the others must not shift.
void Animator::WhenDisabled() { std::ranges::replace(game().animators()._animators, this, nullptr); }

void MovementAnimation::AfterFrame()
{
    constexpr float SmoothTime = 0.08f;
    /// Metres a second: who is faster was put somewhere else.
    constexpr float Fastest = 30;
    static constexpr AnimationId VelocityX = "VelocityX";
    static constexpr AnimationId VelocityZ = "VelocityZ";

    const float frameTime = game().clock().frameTime();
    if (frameTime <= 0)
        return;
    const Vector3 position = object().position();
    const Vector3 way = object().ToLocalDirection(position - _position) / frameTime;
    // Kept even when the frame is left out below, so a jump costs one frame: 1 m in 0.02 s is 50
    // m/s and is skipped, and the next frame measures from the new spot.
    _position = position;
    if (std::exchange(_isNew, false) || LengthSquared(way) > Fastest * Fastest)
        return;
    _velocity = SmoothDamp(_velocity, {way.x, way.z}, _change, SmoothTime, frameTime);
    if (const Handle<Animator> animator = object().Find<Animator>())
    {
        animator->SetFloat(VelocityX, _velocity.x);
        animator->SetFloat(VelocityZ, _velocity.y);
    }
}

void Animators::Bend(Object& bone, Quaternion localRotation) { Bend(bone, bone.localPosition(), localRotation); }

void Animators::Bend(Object& bone, Vector3 localPosition, Quaternion localRotation)
{
    Bend(bone, localPosition, localRotation, bone.localScale());
}

void Animators::Bend(Object& bone, Vector3 localPosition, Quaternion localRotation, Vector3 localScale)
{
    Bent& bent = _bent.emplace_back(bone, bone.localPosition(), localPosition, bone.localRotation(), Quaternion(),
                                    bone.localScale(), localScale);
    if (bent.position != localPosition)
        bone.SetLocalPosition(localPosition);
    if (bent.scale != localScale)
        bone.SetLocalScale(localScale);
    bone.SetLocalRotation(localRotation);
    // Read back and not copied, since Straighten compares it with what the bone then holds.
    bent.bentRotation = bone.localRotation();
}

void Animators::Straighten()
{
    // A rotation that was written twice may differ in its last digits.
    const auto same = [](Quaternion a, Quaternion b) { return std::fabs(Dot(a, b)) > 0.999999f; };
    // Backwards, so that a bone bent twice gets its first pose back.
    for (const Bent& bent : std::views::reverse(_bent))
    {
        // Bent from A to B and then to C, a bone goes back from C to B and from B to A. Forwards,
        // the first entry would find C where it expects B and leave it, and the bone would end at
        // B.
        Object* const bone = bent.bone.get();
        if (!bone)
            continue;
        if (bent.position != bent.bentPosition && bone->localPosition() == bent.bentPosition)
            bone->SetLocalPosition(bent.position);
        if (same(bone->localRotation(), bent.bentRotation))
            bone->SetLocalRotation(bent.rotation);
        if (bent.scale != bent.bentScale && bone->localScale() == bent.bentScale)
            bone->SetLocalScale(bent.scale);
    }
    _bent.clear();
}

void Animators::Advance()
{
    // Must come first: a blend starts from the pose found on the bones, and a resting animator
    // writes nothing, so a bend left in place would stay.
    Straighten();
    std::erase(_animators, nullptr);
    const float frameTime = _clock.frameTime();
    const float unscaledFrameTime = _clock.unscaledFrameTime();
    // Those switched on meanwhile join in the next frame.
    const std::size_t count = _animators.size();
    // Goes by index, as events may switch animators on and make the list grow. An entry may also
    // turn null before its turn.
    for (std::size_t i = 0; i < count; ++i)
    {
        if (_animators[i])
            _animators[i]->Advance(_animators[i]->unscaled ? unscaledFrameTime : frameTime);
    }
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT_FIELDS(PoseTrack, path, part, keys)
REFLECT_FIELDS(ClipEvent, time, call)
REFLECT_FIELDS(AnimatorParameter, name, kind, value)
REFLECT_FIELDS(AnimatorCondition, parameter, is, value)
REFLECT_FIELDS(AnimatorTransition, to, conditions, exitTime, blend)
REFLECT_FIELDS(AnimatorLayer, states, transitions)

REFLECT(AnimationClip, Asset)
{
    type.HasDefaults();
    FIELDS(AnimationClip, name, length, looped, tracks, events)
}

// The tracks aren't read from data: AnimatorController::WhenLoaded fills them.
REFLECT_FIELDS(BlendedClip, clip, x, y)

REFLECT(AnimatorState)
{
    FIELDS(AnimatorState, name, blend, blendX, blendY, keepsPace, speed, speedParameter, transitions)
    type.Field("clip", &AnimatorState::clip).Optional();
}

REFLECT(AnimatorController, Asset)
{
    type.HasDefaults();
    FIELDS(AnimatorController, parameters, layers)
}

REFLECT(HumanBones, Component) { FIELDS(HumanBones, bones) }

REFLECT(Animator, Component)
{
    FIELDS(Animator, controller, speed)
    OPTIONAL_FIELDS(Animator, unscaled)
}

REFLECT(MovementAnimation, Component) {}

} // namespace platform
