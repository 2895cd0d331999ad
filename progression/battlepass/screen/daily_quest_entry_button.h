#pragma once

#include "platform/interface/widgets.h"
#include "progression/battlepass/bp_provider.h"

namespace game
{

class AbstractRunnable;

/// The button that opens the quests of the day, and shows how many are done.
class DailyQuestsEntryButtonView : public Component
{
    REFLECTED(DailyQuestsEntryButtonView)
public:
    /// For reports: from where the screen was opened.
    std::string placement;
    Handle<Button> button;
    /// There is news, or a reward waits.
    Handle<Object> alert;
    Handle<Label> counter;
    /// May be missing.
    Handle<AbstractRunnable> receiveXpAnimation;
};

class DailyQuestEntryButtonPresenter
{
public:
    DailyQuestEntryButtonPresenter(BpProvider& provider, DailyQuestsEntryButtonView& view);

private:
    void UpdateButton();
    void OnXpReceivedUI();

    BpProvider& _provider;
    BpDataProvider& _data;
    Handle<DailyQuestsEntryButtonView> _view;
    Subscriptions _listeners;
};

} // namespace game
