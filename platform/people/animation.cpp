#include "platform/people/animation.h"

#include "platform/game.h"

#include <algorithm>
#include <cmath>

namespace platform
{

// ---- Clips --------------------------------------------------------------------------------------------------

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
        if (!event.operation || !event.type->component || !event.operation->parameters.empty())
        {
            game.log().Data(assetName() + ": \"" + event.call + "\" is no operation without arguments of a component");
            event.operation = nullptr;
        }
    }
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
    const auto bind = [&](AnimatorTransition& transition, const AnimatorLayer& layer) {
        const auto state = std::ranges::find(layer.states, transition.to, &AnimatorState::name);
        if (state == layer.states.end())
            report("no state " + transition.to);
        else
            transition.state = int(state - layer.states.begin());
        for (AnimatorCondition& condition : transition.conditions)
        {
            const auto parameter = std::ranges::find(parameters, condition.parameter, &AnimatorParameter::name);
            if (parameter == parameters.end())
                report("no parameter " + condition.parameter);
            else
                condition.index = int(parameter - parameters.begin());
        }
    };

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
            if (!state.clip)
                continue;
            for (const PoseTrack& track : state.clip->tracks)
            {
                const auto joint = std::ranges::find_if(
                    _joints, [&](const Joint& known) { return known.path == track.path && known.part == track.part; });
                const std::size_t index = std::size_t(joint - _joints.begin());
                if (joint == _joints.end())
                    _joints.push_back({track.path, track.part});
                if (state.tracks.size() <= index)
                    state.tracks.resize(index + 1);
                state.tracks[index] = &track;
            }
        }
    }
    for (AnimatorLayer& layer : layers)
    {
        for (AnimatorState& state : layer.states)
            state.tracks.resize(_joints.size());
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
    _joints.clear();
    _rests = false;
    _blendLength = 0;
    if (!controller)
        return false;
    for (const AnimatorParameter& parameter : controller->parameters)
        _values.push_back(parameter.value);
    _layers.resize(controller->layers.size());
    for (const AnimatorController::Joint& joint : controller->joints())
    {
        Object* const target = joint.path.empty() ? &object() : object().FindChild(joint.path);
        if (!target)
        {
            controller->ReportMissing(game(), "object " + joint.path + " to move below " + object().name());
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
    if (state.clip && layer.time + TimeTolerance < double(transition.exitTime * state.clip->length))
        return false;
    return std::ranges::all_of(transition.conditions, [&](const AnimatorCondition& condition) {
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
    auto transition = std::ranges::find_if(
        data.transitions, [&](const AnimatorTransition& any) { return any.state != layer.state && allowed(any); });
    if (transition == data.transitions.end())
    {
        transition = std::ranges::find_if(state.transitions, allowed);
        if (transition == state.transitions.end())
            return false;
    }
    for (const AnimatorCondition& condition : transition->conditions)
    {
        if (controller->parameters[std::size_t(condition.index)].kind == ParameterKind::Trigger)
            _values[std::size_t(condition.index)] = 0;
    }
    layer = {.state = transition->state, .isNew = false};
    if (const AnimationClip* const clip = data.states[std::size_t(layer.state)].clip)
        GatherEvents(layer, *clip);

    _blendTime = 0;
    _blendLength = transition->blend;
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
        if (!layer.isNew)
            layer.time += double(frameTime * speed * state.speed);
        layer.isNew = false;
        if (state.clip)
        {
            GatherEvents(layer, *state.clip);
            moves |= state.clip->looped || layer.time + TimeTolerance < double(state.clip->length);
        }
        moves |= Change(layer, data);
    }
    WritePose();
    _rests = !moves && _blendTime >= _blendLength;
    CallEvents();
}

void Animator::WritePose()
{
    const bool blends = _blendTime < _blendLength;
    const float share = blends ? _blendTime / _blendLength : 1;
    for (std::size_t i = 0; i < _joints.size(); ++i)
    {
        const Joint& joint = _joints[i];
        if (!joint.object)
            continue;
        Vector3 value = joint.restValue;
        Quaternion rotation = joint.restRotation;
        for (std::size_t above = _layers.size(); above > 0; --above)
        {
            const Layer& layer = _layers[above - 1];
            const AnimatorState& state = controller->layers[above - 1].states[std::size_t(layer.state)];
            const PoseTrack* const track = state.tracks[i];
            if (!track)
                continue;
            const double length = double(state.clip->length);
            const bool wraps = state.clip->looped && length > 0;
            value = Evaluate(track->keys, float(wraps ? std::fmod(layer.time, length) : std::min(layer.time, length)));
            if (joint.part == PosePart::Rotation)
                rotation = FromEuler(value);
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

void Animator::GatherEvents(Layer& layer, const AnimationClip& clip)
{
    const double until = layer.time + TimeTolerance;
    for (const ClipEvent& event : clip.events)
    {
        const double time = double(event.time);
        const double length = double(clip.length);
        const bool passed = clip.looped && length > 0
                                ? std::floor((until - time) / length) > std::floor((layer.heard - time) / length)
                                : time > layer.heard;
        if (passed && time <= until && event.operation)
            _due.push_back(&event);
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
    _due.clear();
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
            if (state.clip && state.clip->name == clip)
                return state.clip->length;
        }
    }
    controller->ReportMissing(game(), "clip " + std::string(clip));
    return 0;
}

Handle<Object> Animator::Bone(HumanBone bone) const
{
    const Handle<HumanBones> names = object().FindDown<HumanBones>(Inactive::Included);
    return names ? names->bones.Get(bone) : Handle<Object>();
}

void Animator::WhenEnabled() { game().animators()._animators.push_back(this); }

void Animator::WhenDisabled() { std::ranges::replace(game().animators()._animators, this, nullptr); }

void Animators::Advance()
{
    std::erase(_animators, nullptr);
    const float frameTime = _clock.frameTime();
    // Those switched on meanwhile join in the next frame.
    const std::size_t count = _animators.size();
    for (std::size_t i = 0; i < count; ++i)
    {
        if (_animators[i])
            _animators[i]->Advance(frameTime);
    }
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT_FIELDS(PoseTrack, path, part, keys)
REFLECT_FIELDS(ClipEvent, time, call)
REFLECT_FIELDS(AnimatorParameter, name, kind, value)
REFLECT_FIELDS(AnimatorCondition, parameter, is, value)
REFLECT_FIELDS(AnimatorTransition, to, conditions, exitTime, blend)
REFLECT_FIELDS(AnimatorLayer, states, transitions)

REFLECT(AnimationClip, Asset) { FIELDS(AnimationClip, name, length, looped, tracks, events) }

REFLECT(AnimatorState)
{
    FIELDS(AnimatorState, name, speed, transitions)
    type.Field("clip", &AnimatorState::clip).Optional();
}

REFLECT(AnimatorController, Asset) { FIELDS(AnimatorController, parameters, layers) }

REFLECT(HumanBones, Component) { FIELDS(HumanBones, bones) }

REFLECT(Animator, Component) { FIELDS(Animator, controller, speed) }

} // namespace platform
