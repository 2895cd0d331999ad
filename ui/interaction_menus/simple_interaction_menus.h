#pragma once

#include "platform/interface/widgets.h"
#include "ui/interaction_menus/abstract_interaction_menu_ui.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

/// One button.
class SimpleInteractionMenu : public AbstractInteractionMenuUi
{
    REFLECTED(SimpleInteractionMenu)
public:
    Handle<Label> label;
    Handle<Button> button;

    void SetInteraction(const IMenuInteractable& interactable) override;
    MenuType GetMenuType() const override { return MenuType::SimpleInteraction; }
    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }

private:
    void OnClick();

    Handle<ISimpleInteraction> _interaction;
    Subscriptions _clicks;
};

/// What goes on for a few days only, or how long it is until it does.
class EventActionInteractionMenu : public AbstractInteractionMenuUi
{
    REFLECTED(EventActionInteractionMenu)
public:
    Handle<Label> title;
    Handle<Label> text;
    Handle<Label> record;
    Handle<Button> button;
    Handle<Object> refreshBox;
    Handle<Label> refreshText;
    Handle<AbstractRunnable> show;
    Handle<AbstractRunnable> hide;

    void SetInteraction(const IMenuInteractable& interactable) override;
    MenuType GetMenuType() const override { return MenuType::EventActionInteraction; }
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override { WriteRefreshTime(); }

private:
    void OnClick();
    void WriteRefreshTime();

    Handle<IEventActionInteraction> _interaction;
    /// Whole seconds, as written last.
    int _refreshTime = -1;
    Subscriptions _clicks;
};

} // namespace game
