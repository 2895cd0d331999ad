#pragma once

#include "navigation/navigator/map_targets.h"
#include "navigation/navigator/navigation_arrow.h"
#include "navigation/navigator/navigation_line_renderer.h"
#include "navigation/navigator/object_highlighter.h"
#include "navigation/navigator/target_list.h"

namespace game
{

/// Guides the player to one place at a time, out of a list that a mission, a job or a quest hands over.
class NavigatorModule
{
public:
    NavigatorModule(const HighlightProfile* highlight, const Handle<NavigationArrow>& arrow,
                    const Handle<NavigationLineRenderer>& line, MapTargets& mapTargets);

    /// Towards the nearest visible target of the list, in place of what was navigated before.
    void Navigate(const TargetListPointer& targetList);
    /// Without an event of a changed target.
    void Release();
    /// To the given target, or to the nearest visible one.
    void NavigateNext(const Handle<Object>& target, bool hideCurrent);
    /// Who moves: the character or his vehicle.
    void SetPlayerTransform(const Handle<Object>& transform);
    void Enable();
    /// Takes away all that is shown and keeps the current target.
    void Disable();
    /// Of arrow and line.
    void SetVisible(bool visible);
    void Toggle() { SetVisible(!_targetList->Visible); }
    /// Of the outlines of its targets.
    void SetInSight(bool inSight) { _objectHighlighter.SetInSight(inSight); }
    bool IsVisible() const { return _targetList->Visible; }
    bool IsEnabled() const { return _targetList->IsEnabled(); }
    bool IsCurrentTarget(const Handle<Object>& target) const { return _currentTarget.target == target; }
    void SetCurrentTarget(const Handle<Object>& target, const TargetOptions& options)
    {
        _currentTarget = {target, options};
    }
    /// After every frame.
    void UpdateTarget();

    /// The list before and the list from now on.
    Event<const TargetListPointer&, const TargetListPointer&> OnTargetChanged;
    Event<> OnNavigationUpdated;
    /// The list's id and the name of the target's object.
    Event<const std::string&, const std::string&> OnTargetMet;

private:
    void OnTargetHide(const Handle<Object>& target, const TargetOptions& options);
    void OnTargetShow(const Handle<Object>& target, const TargetOptions& options);
    void OnTargetRemoved(const Handle<Object>& target, const TargetOptions& options);
    void OnTargetActivate(const Handle<Object>& target, const TargetOptions& options);
    void SelectTarget(const Handle<Object>& target);
    void CreateTargets();
    void ReleaseTargets();
    void ReleaseTarget(const Handle<Object>& target);
    /// The current target still is one: in the list, visible and not gone.
    bool CanGuide() const;
    void SetVisibility(bool visible);
    /// Takes arrow and line from a target, if they show it.
    void HideGuidance(const Handle<Object>& target);

    ObjectHighlighter _objectHighlighter;
    Handle<NavigationArrow> _arrow;
    Handle<NavigationLineRenderer> _line;
    MapTargets& _mapTargets;
    TargetListPointer _targetList = TargetList::Empty();
    Subscriptions _listListeners;
    Handle<Object> _playerTransform;
    NavigationTarget _currentTarget;
    /// To whom arrow and line led last by this navigator.
    Handle<Object> _guided;
    /// Of the target whose arrival was told last.
    int _lastTargetMeet = 0;
};

} // namespace game
