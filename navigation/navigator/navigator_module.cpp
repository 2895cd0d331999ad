#include "navigation/navigator/navigator_module.h"

namespace game
{

NavigatorModule::NavigatorModule(const HighlightProfile* highlight, const Handle<NavigationArrow>& arrow,
                                 const Handle<NavigationLineRenderer>& line, MapTargets& mapTargets)
    : _objectHighlighter(highlight), _arrow(arrow), _line(line), _mapTargets(mapTargets)
{
    // The shared list has kept what the scene before did to it.
    _targetList->Visible = true;
    _targetList->SetEnabled(true);
}

void NavigatorModule::Navigate(const TargetListPointer& targetList)
{
    const TargetListPointer previous = _targetList;
    Release();
    _targetList = targetList;
    OnTargetChanged.Raise(previous, targetList);
    // A listener may have navigated on.
    if (_targetList != targetList || targetList == TargetList::Empty())
        return;
    _listListeners.Add(targetList->OnTargetHide, this, &NavigatorModule::OnTargetHide);
    _listListeners.Add(targetList->OnTargetShow, this, &NavigatorModule::OnTargetShow);
    _listListeners.Add(targetList->OnTargetRemoved, this, &NavigatorModule::OnTargetRemoved);
    _listListeners.Add(targetList->OnTargetActivate, this, &NavigatorModule::OnTargetActivate);
    if (!_playerTransform)
        return;
    SelectTarget({});
    CreateTargets();
}

void NavigatorModule::Release()
{
    _listListeners.Clear();
    ReleaseTargets();
    _targetList = TargetList::Empty();
    _currentTarget = {};
    _lastTargetMeet = 0;
}

void NavigatorModule::NavigateNext(const Handle<Object>& target, bool hideCurrent)
{
    if (_currentTarget && hideCurrent)
        _targetList->Hide(Handle<Object>(_currentTarget.target));
    SelectTarget(target);
    CreateTargets();
}

void NavigatorModule::SetPlayerTransform(const Handle<Object>& transform)
{
    _playerTransform = transform;
    if (_currentTarget || !_playerTransform)
        return;
    SelectTarget({});
    CreateTargets();
}

void NavigatorModule::Enable()
{
    _targetList->SetEnabled(true);
    if (!_playerTransform)
        return;
    SelectTarget({});
    CreateTargets();
}

void NavigatorModule::Disable()
{
    _targetList->SetEnabled(false);
    ReleaseTargets();
}

void NavigatorModule::SetVisible(bool visible)
{
    SetVisibility(visible);
    _targetList->Visible = visible;
    OnNavigationUpdated.Raise();
}

void NavigatorModule::UpdateTarget()
{
    if (!_playerTransform || !_currentTarget || _currentTarget.options.Radius == 0)
        return;
    const bool isMet =
        Distance(_currentTarget.target->position(), _playerTransform->position()) <= _currentTarget.options.Radius;
    if (isMet && _lastTargetMeet != _currentTarget.target.id())
    {
        _lastTargetMeet = _currentTarget.target.id();
        OnTargetMet.Raise(std::string(_targetList->Id), std::string(_currentTarget.target->name()));
        // Whoever hears it may lead on at once.
        if (!_currentTarget || _lastTargetMeet != _currentTarget.target.id())
            return;
    }
    if (_targetList->IsEnabled() && _targetList->Visible)
        SetVisibility(!isMet);
}

void NavigatorModule::OnTargetHide(const Handle<Object>& target, const TargetOptions&)
{
    _mapTargets.Hide(target);
    _objectHighlighter.Hide(target);
    HideGuidance(target);
}

void NavigatorModule::OnTargetShow(const Handle<Object>& target, const TargetOptions&)
{
    _mapTargets.Show(target);
    _objectHighlighter.Show(target);
}

void NavigatorModule::OnTargetRemoved(const Handle<Object>& target, const TargetOptions&)
{
    ReleaseTarget(target);
    HideGuidance(target);
}

void NavigatorModule::OnTargetActivate(const Handle<Object>& target, const TargetOptions&)
{
    NavigateNext(target, false);
}

void NavigatorModule::SelectTarget(const Handle<Object>& target)
{
    const NavigationTarget before = _currentTarget;
    _currentTarget = target             ? _targetList->GetExact(target)
                     : _playerTransform ? _targetList->GetNearest(_playerTransform->position())
                                        : NavigationTarget{};
    for (const Handle<Object>& removed : _targetList->GetRemoved())
        ReleaseTarget(removed);
    // The new one may want neither arrow nor line, and then nobody would take them away.
    if (before.target != _currentTarget.target)
        HideGuidance(before.target);
}

void NavigatorModule::CreateTargets()
{
    if (!_currentTarget)
        return;
    if (_currentTarget.options.Highlight)
        _objectHighlighter.Activate(_currentTarget.target);
    if (_targetList->Single)
        _mapTargets.Create(_currentTarget.target, _currentTarget.options);
    else
    {
        for (const NavigationTarget& visible : _targetList->GetVisibleTargets())
            _mapTargets.Create(visible.target, visible.options);
    }
    SetVisible(_targetList->Visible);
}

void NavigatorModule::ReleaseTargets()
{
    ReleaseTarget(_currentTarget.target);
    HideGuidance(_currentTarget.target);
    if (!_targetList->Single)
    {
        for (const Handle<Object>& target : _targetList->GetTransforms())
            ReleaseTarget(target);
    }
    _mapTargets.Release();
    OnNavigationUpdated.Raise();
}

void NavigatorModule::ReleaseTarget(const Handle<Object>& target)
{
    _mapTargets.Release(target);
    _objectHighlighter.Hide(target);
}

bool NavigatorModule::CanGuide() const
{
    return _currentTarget && _targetList->GetExact(_currentTarget.target).target &&
           _targetList->GetExact(_currentTarget.target).options.Visible;
}

void NavigatorModule::SetVisibility(bool visible)
{
    if (!visible || !CanGuide())
        return HideGuidance(_currentTarget.target);
    const Handle<Object>& target = _currentTarget.target;
    // Who follows a mark of his own keeps to it until he is there.
    const auto mayTurn = [&, before = std::exchange(_guided, target)](const Handle<Object>& shown) {
        return shown != target && (!shown || shown == before);
    };
    if (_currentTarget.options.Arrow && _arrow && mayTurn(_arrow->ActiveTarget()))
        _arrow->Animate(target);
    if (_currentTarget.options.Line && _line && mayTurn(_line->ActiveTarget()))
        _line->SetTarget(target);
}

void NavigatorModule::HideGuidance(const Handle<Object>& target)
{
    if (_arrow && _arrow->ActiveTarget() == target)
        _arrow->Animate({});
    if (_line && _line->ActiveTarget() == target)
        _line->SetTarget({});
}

} // namespace game
