#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

namespace game
{

/// Chooses one of a number of options, one after the other and round again.
class OptionsWidget : public Component
{
    REFLECTED(OptionsWidget)
public:
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

    void SetCount(int count) { _count = count; }
    int GetCount() const { return _count; }
    /// The nearest option that there is.
    void SetIndex(int index);
    int GetIndex() const { return _index; }

    Event<int> OnIndexChanged;

private:
    void OnNext() { Step(1); }
    void OnPrevious() { Step(-1); }
    void Step(int by);

    Handle<Button> _previous;
    Handle<Button> _next;
    int _index = 0;
    int _count = 0;
    Subscriptions _listeners;
};

} // namespace game
