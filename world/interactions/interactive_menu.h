#pragma once

#include "player/interaction/interactable.h"
#include "world/interactions/interaction_contracts.h"

namespace game
{

/// Lets its object open a menu; what the menu shows and does is a component beside it.
class InteractiveMenu : public Component, public IMenuInteractable
{
    REFLECTED(InteractiveMenu)
public:
    /// For one that is added while the game runs.
    void ManualInit(std::string eventId, MenuType menuType)
    {
        _eventId = std::move(eventId);
        _menuType = menuType;
    }

    std::string GetEventId() const override { return _eventId; }
    int GetId() const override { return object().id(); }
    MenuType GetMenuType() const override { return _menuType; }
    Object& GetInteractionObject() const override { return object(); }

private:
    MenuType _menuType = MenuType::None;
    std::string _eventId;
};

/// Hands the interaction on to another object.
class InteractiveProxy : public Component, public IInteractable
{
    REFLECTED(InteractiveProxy)
public:
    Handle<Object> target;
    void Interact() override;
};

} // namespace game
