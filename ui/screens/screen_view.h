#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace game
{

/// What a presenter asks of its view.
class IScreenView
{
public:
    virtual ~IScreenView() = default;
    virtual void Show() = 0;
    virtual void Hide() = 0;

    Event<> OnShowEvent;
    /// Whether the player did it; false when the view is destroyed.
    Event<bool> OnHideEvent;
};

/// A screen that is seen while its object is on.
class BaseScreenView : public Component, public IScreenView
{
    REFLECTED(BaseScreenView)
public:
    void Show() override;
    void Hide() override;
    bool IsValid() const { return life().alive(); }
    void WhenDestroyed() override { OnHideEvent.Raise(false); }
};

} // namespace game
