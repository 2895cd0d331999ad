#pragma once

#include "platform/interface/scroll_view.h"
#include "platform/interface/widgets.h"
#include "progression/gifts/gifts_calendar.h"
#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/uni_list_view.h"

#include <functional>

namespace platform
{
class FeedbackPlayer;
}

namespace game
{

class EventMachine;
class GiftsController;

/// What a day's card tells the screen.
struct GiftListContext
{
    GiftsController& Controller;
    std::function<void(const GiftData&, const char* placement)> OnClaimEvent;
    std::function<void()> OnReadyByTimerEvent;
};

/// The card of a day.
class GiftItemView : public Component, public IListItemView<GiftData, GiftListContext>
{
    REFLECTED(GiftItemView)
public:
    static constexpr const char* ButtonClaimCard = "claim_card";

    Handle<Image> icon;
    Handle<Button> claim;
    Handle<Label> money;
    Handle<Label> gold;
    Handle<Label> timer;
    Handle<Label> dayTitle;
    Handle<Label> contentDescription;
    Handle<Object> moneyContainer;
    Handle<Object> goldContainer;
    Handle<AbstractRunnable> receivedState;
    Handle<AbstractRunnable> progressState;
    Handle<AbstractRunnable> readyState;
    Handle<AbstractRunnable> nextState;
    Handle<AbstractRunnable> futureState;
    Handle<AbstractRunnable> futureVisibleState;

    void Init(GiftData& model, GiftListContext& context) override;
    void UpdateState();
    void WhenEnabled() override;
    void WhenDisabled() override { _click = {}; }

private:
    /// Counts down to the moment when it may be claimed.
    Routine LockerTimer();

    GiftData* _model = nullptr;
    GiftListContext* _context = nullptr;
    RoutineHandle _locker;
    Subscription _click;
};

/// The calendar of daily gifts.
class GiftsScreen : public Component
{
    REFLECTED(GiftsScreen)
public:
    Handle<AbstractRunnable> show;
    Handle<AbstractRunnable> hide;
    /// After a claim: leaves time to see the next day's clock.
    Handle<AbstractRunnable> autoHide;
    Handle<Button> closeButton;
    Handle<Button> claimButton;
    Handle<UniListView> list;
    Handle<ScrollView> scrollRect;
    Handle<FeedbackPlayer> claimFeedback;

    void Init(GiftsController& controller, EventMachine& eventMachine, std::vector<GiftData> items);
    void UpdateData(const std::vector<GiftData>& items);
    void WhenDisabled() override { OnDisabledEvent.Raise(); }

    /// It has gone, with its scene at the latest.
    Event<> OnDisabledEvent;

private:
    const GiftData* GetReadyGift() const;
    void UpdateButtons();
    void ScrollToActiveItem();
    void Claim(const GiftData& gift, const char* placement);
    void Close();

    GiftsController* _controller = nullptr;
    EventMachine* _eventMachine = nullptr;
    /// The cards know them by their address.
    std::vector<GiftData> _items;
    std::vector<Handle<Object>> _cards;
    std::optional<GiftListContext> _context;
    bool _isLeaving = false;
    Subscriptions _listeners;
};

} // namespace game
