#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/interface/widgets.h"

#include <string>

namespace platform
{
class AudioSource;
class FeedbackPlayer;
} // namespace platform

namespace game
{

class AbstractRunnable;
class VoteEventData;
class VoteProvider;

/// Shows an idea, how many want it, and a button to vote for it.
class VoteScreenView : public Component
{
    REFLECTED(VoteScreenView)
public:
    Handle<Image> backgroundImage;
    Handle<Image> iconImage;
    Handle<Label> screenTitleText;
    Handle<Label> iconTitleText;
    Handle<Label> typeText;
    Handle<Label> descriptionText;
    Handle<Label> remainingTimeText;
    Handle<Label> currentVotesText;
    Handle<Label> requiredVotesText;
    Handle<Label> votedTimesText;
    Handle<Label> voteButtonText;
    Handle<Label> filledPercentsText;
    Handle<Slider> progressSlider;
    /// The next vote costs an advert.
    Handle<Object> rewardedIcon;
    Handle<Button> voteButton;
    Handle<Button> closeButton;
    Handle<FeedbackPlayer> clickFeedback;
    Handle<FeedbackPlayer> confirmFeedback;
    Handle<AbstractRunnable> shakeIconRunnable;
    Handle<AbstractRunnable> shakeCounterRunnable;
    Handle<AbstractRunnable> shakePercentsRunnable;
    Handle<AudioSource> soundSource;

    void ClickFeedback();
    void ConfirmFeedback();

    void WhenDisabled() override { OnDeactivatedEvent.Raise(); }
    void WhenDestroyed() override { OnRemovedEvent.Raise(); }

    Event<> OnDeactivatedEvent;
    Event<> OnRemovedEvent;
};

/// Fills a view and takes it away at its own end.
class VoteScreenPresenter
{
public:
    /// Seconds in which the votes are counted up when the screen opens.
    static constexpr float InitialAnimationDuration = 2;

    VoteScreenPresenter(VoteProvider& voteProvider, VoteScreenView& voteScreen);
    ~VoteScreenPresenter();
    void Initialize(const VoteEventData& eventData);

    /// The view has gone, or been switched off: who owns the presenter ends it.
    Event<> OnScreenDisposeEvent;
    /// With the player's votes, and how often he voted.
    Event<std::string, int, int> OnVoteEvent;
    Event<std::string, int, int> OnCloseEvent;

private:
    void OnRemainingTimeUpdated();
    void OnCurrentVotesAnimation();
    void OnPlayerVotesUpdated();
    void OnCurrentVotesUpdated();
    void OnTimerUpdated(int minutes);
    void ShowVotes(int votes);
    void OnVote();
    void OnVoteComplete();
    void OnClose();
    void Tell(Event<std::string, int, int>& event);

    VoteProvider& _voteProvider;
    Handle<VoteScreenView> _voteScreen;
    const VoteEventData* _eventData = nullptr;
    Tween _counting;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
