#pragma once

#include "world/interactions/interaction_contracts.h"

namespace game
{

/// A panel for one kind of object that the player looks at.
class AbstractInteractionMenuUi : public Component
{
    REFLECTED(AbstractInteractionMenuUi)
public:
    /// Shows what this object offers.
    virtual void SetInteraction(const IMenuInteractable& interactable) = 0;
    virtual MenuType GetMenuType() const { return MenuType::None; }
    bool IsVisible() const { return _isVisible; }
    void Show();
    void Hide();

protected:
    bool _isVisible = false;
};

} // namespace game
