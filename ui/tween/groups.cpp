/*
 * Plays several child animations as one, either in turn or together. The first use hooks the
 * children's events; Run then hands over to Begin, and from there the children's completions drive
 * the group through OnChildComplete until it raises its own onComplete. The child count is taken
 * once, at that first use.
 */
#include "ui/tween/groups.h"

#include <limits>

namespace game
{

void AniGroup::Initialize()
{
    // Only the first call gets past here; subscribing twice would count each child's completion
    // twice.
    if (std::exchange(_isInitialized, true))
        return;
    _count = int(_animations.size());
    for (const Handle<AbstractRunnable>& animation : _animations)
    {
        animation->events().onStarted.Add(this, &AniGroup::OnChildStarted);
        animation->events().onComplete.Add(this, &AniGroup::OnChildComplete);
    }
}

void AniGroup::SetStartState()
{
    Initialize();
    for (const Handle<AbstractRunnable>& animation : _animations)
        animation->SetStartState();
}

void AniGroup::SetFinishState()
{
    Initialize();
    for (const Handle<AbstractRunnable>& animation : _animations)
        animation->SetFinishState();
}

void AniGroup::Run()
{
    Initialize();
    _onStarted = false;
    // Without children nobody would call back, so an empty group reports its start and completion
    // itself, still inside Run.
    if (_count > 0)
        return Begin();
    events().onStarted.Raise();
    events().onComplete.Raise();
}

void AniGroup::Stop()
{
    for (const Handle<AbstractRunnable>& animation : _animations)
        animation->Stop();
    events().onStopped.Raise();
}

void AniGroup::OnChildStarted()
{
    // Children may start many times over in one run, but only the first of them raises the group's
    // event; Run clears the flag.
    if (!std::exchange(_onStarted, true))
        events().onStarted.Raise();
}

// ---- AniSequenceGroup

void AniSequenceGroup::Begin()
{
    // OnChildComplete doubles as the starter: at index 0 it runs the first child, and each
    // completion runs the next.
    _index = 0;
    OnChildComplete();
}

void AniSequenceGroup::OnChildComplete()
{
    // An empty group completes inside its own Run: by then this one already points to the next child.
    if (_index < count())
        _animations[std::size_t(_index++)]->Run();
    else
        events().onComplete.Raise();
}

// ---- AniParallelGroup

void AniParallelGroup::Begin()
{
    // Set in full before the first child runs, because a child may complete inside its own Run.
    // With three children, the third completion brings it to 0.
    _run = count();
    for (int i = 0; i < count(); ++i)
        _animations[std::size_t(i)]->Run();
}

void AniParallelGroup::OnChildComplete()
{
    if (--_run <= 0)
        events().onComplete.Raise();
}

REFLECT(AniGroup, AbstractRunnable) { type.Field("animations", &AniGroup::_animations); }
REFLECT(AniSequenceGroup, AniGroup) {}
REFLECT(AniParallelGroup, AniGroup) {}

} // namespace game
