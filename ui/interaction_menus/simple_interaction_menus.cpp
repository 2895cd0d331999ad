#include "ui/interaction_menus/simple_interaction_menus.h"

#include "core/texts/strings.h"

namespace game
{

void SimpleInteractionMenu::SetInteraction(const IMenuInteractable& interactable)
{
    _interaction = interactable.GetInteractionComponent<ISimpleInteraction>();
    if (_interaction)
        label->SetText(_interaction->GetButtonText());
}

void SimpleInteractionMenu::WhenEnabled() { _clicks.Add(button->onClick, this, &SimpleInteractionMenu::OnClick); }

void SimpleInteractionMenu::OnClick()
{
    if (_interaction)
        _interaction->Interact();
}

void EventActionInteractionMenu::SetInteraction(const IMenuInteractable& interactable)
{
    _interaction = interactable.GetInteractionComponent<IEventActionInteraction>();
    if (!_interaction)
        return;
    title->SetText(_interaction->GetTitle());
    text->SetText(_interaction->GetText());
    record->SetText(_interaction->GetRecord());
    const bool isActive = _interaction->IsActive();
    button->object().SetActive(isActive);
    refreshBox->SetActive(!isActive);
    WriteRefreshTime();
    show->Run();
}

void EventActionInteractionMenu::WhenEnabled()
{
    _clicks.Add(button->onClick, this, &EventActionInteractionMenu::OnClick);
}

void EventActionInteractionMenu::WhenDisabled()
{
    _clicks.Clear();
    hide->Run();
}

void EventActionInteractionMenu::OnClick()
{
    if (_interaction)
        _interaction->Interact();
    hide->Run();
}

void EventActionInteractionMenu::WriteRefreshTime()
{
    if (!_interaction)
        return;
    const TimeSpan time = _interaction->GetRefreshTime();
    if (std::exchange(_refreshTime, int(time.totalSeconds)) != int(time.totalSeconds))
        refreshText->SetText(Strings::GetRemainingTimeHms(time));
}

REFLECT(SimpleInteractionMenu, AbstractInteractionMenuUi) { FIELDS(SimpleInteractionMenu, label, button) }
REFLECT(EventActionInteractionMenu, AbstractInteractionMenuUi)
{
    FIELDS(EventActionInteractionMenu, title, text, record, button, refreshBox, refreshText, show, hide)
}

} // namespace game
