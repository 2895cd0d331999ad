/*
 * Fills the vote screen from an event's data and keeps it current. Opening counts the total up
 * from zero, while each session minute and each completed vote set it directly. Button clicks go
 * to the provider, which keeps the numbers, and the presenter reads them back from there.
 * Switching off or removing the view raises the dispose event, on which the provider destroys the
 * presenter.
 */
#include "progression/vote/vote_screen.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/time/session_timer_provider.h"
#include "platform/effects/feedback.h"
#include "platform/game.h"
#include "platform/sound/audio.h"
#include "progression/vote/vote_provider.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

void VoteScreenView::ClickFeedback() { clickFeedback->PlayApart(); }

void VoteScreenView::ConfirmFeedback()
{
    confirmFeedback->Play();
    shakeIconRunnable->Run();
    shakePercentsRunnable->Run();
    shakeCounterRunnable->Run();
}

VoteScreenPresenter::VoteScreenPresenter(VoteProvider& voteProvider, VoteScreenView& voteScreen)
    : _voteProvider(voteProvider), _voteScreen(voteScreen)
{
    // Closing and outside removal of the view take the same way out.
    const auto dispose = [this] { OnScreenDisposeEvent.Raise(); };
    _listeners.Add(voteScreen.voteButton->onClick, this, &VoteScreenPresenter::OnVote);
    _listeners.Add(voteScreen.closeButton->onClick, this, &VoteScreenPresenter::OnClose);
    _listeners.Add(voteScreen.OnDeactivatedEvent.Subscribe(dispose));
    _listeners.Add(voteScreen.OnRemovedEvent.Subscribe(dispose));
    _listeners.Add(voteProvider.Timer().OnSessionMinuteChangedEvent, this, &VoteScreenPresenter::OnTimerUpdated);
}

VoteScreenPresenter::~VoteScreenPresenter()
{
    // Listeners go first, because destroying the view raises its own events, which would otherwise
    // ask for disposal again from within the destructor.
    _listeners.Clear();
    Destroy(_voteScreen);
}

void VoteScreenPresenter::Initialize(const VoteEventData& eventData)
{
    // Set before anything else, since the update methods below all read the event through this
    // pointer.
    _eventData = &eventData;
    VoteScreenView& screen = *_voteScreen;
    Game& game = screen.game();
    screen.backgroundImage->SetSprite(eventData.background);
    screen.iconImage->SetSprite(eventData.icon);
    screen.screenTitleText->SetText(Ln::Get(game, eventData.title));
    screen.iconTitleText->SetText(Ln::Get(game, eventData.title));
    screen.descriptionText->SetText(Ln::Get(game, eventData.description));
    screen.typeText->SetText(Ln::Get(game, eventData.typeCaption));
    screen.requiredVotesText->SetText(Strings::GetRequiredVotes(game, eventData.totalValue));
    // On a first look the record does not exist yet, so this shows the full duration. The next
    // call asks for the current votes and thereby creates the record, which a click on the vote
    // button relies on.
    OnRemainingTimeUpdated();
    OnCurrentVotesAnimation();
    OnPlayerVotesUpdated();
    if (eventData.splashClip)
        screen.soundSource->PlayOnce(eventData.splashClip);
}

// ---- What changes

void VoteScreenPresenter::OnTimerUpdated(int /*minutes*/)
{
    OnCurrentVotesUpdated();
    OnRemainingTimeUpdated();
}

void VoteScreenPresenter::OnRemainingTimeUpdated()
{
    const TimeSpan left = _voteProvider.GetRemainingTime(_eventData->id);
    _voteScreen->remainingTimeText->SetText(Strings::GetRemainingTimeTillEnd(_voteScreen->game(), left));
    // The provider's Vote does not look at the time, so this switch is what ends the voting.
    _voteScreen->voteButton->SetInteractable(left.totalSeconds > 0);
}

void VoteScreenPresenter::OnCurrentVotesAnimation()
{
    // Zero is shown at once, so the template's own text is not seen before the first step of the
    // tween. The tween runs unscaled, so a changed game time scale does not slow it.
    ShowVotes(0);
    _counting = _voteScreen->game().tweens().Value(
        0, _voteProvider.GetCurrentVotes(_eventData->id),
        {.duration = InitialAnimationDuration, .ease = Ease::Out, .unscaled = true, .owner = _life},
        [this](int votes) { ShowVotes(votes); });
}

void VoteScreenPresenter::OnCurrentVotesUpdated()
{
    // Counting on would hide what has just been added.
    _counting.Stop();
    ShowVotes(_voteProvider.GetCurrentVotes(_eventData->id));
}

void VoteScreenPresenter::ShowVotes(int votes)
{
    // Only the share is limited: 250 votes of 200 wanted fill the slider and read as 100 percent,
    // while the label still says 250.
    const float share = Clamp01(float(votes) / float(_eventData->totalValue));
    _voteScreen->currentVotesText->SetText(std::to_string(votes));
    _voteScreen->progressSlider->SetValue(share);
    _voteScreen->filledPercentsText->SetText(Strings::GetFilledToPercents(_voteScreen->game(), share * 100));
}

void VoteScreenPresenter::OnPlayerVotesUpdated()
{
    const int votes = _voteProvider.GetPlayerVotes(_eventData->id);
    // This mirrors the provider's choice: below 1 vote the next one is free and counts
    // simpleVoteValue, afterwards it costs an advert and counts rewardVoteValue. The icon on the
    // button follows the same test.
    const int next = votes < 1 ? _eventData->simpleVoteValue : _eventData->rewardVoteValue;
    SetActive(_voteScreen->rewardedIcon, votes > 0);
    _voteScreen->votedTimesText->SetText(Strings::GetPlayerVotedTimes(_voteScreen->game(), votes));
    _voteScreen->voteButtonText->SetText(Strings::GetVoteButtonText(_voteScreen->game(), next));
}

// ---- Buttons

void VoteScreenPresenter::OnVote()
{
    // An advert may outlast this presenter. The life is captured by value and tested before `this`
    // is used, so a late completion leaves the closed screen alone.
    _voteProvider.Vote(_eventData->id, [this, life = Life(_life)] {
        if (life.alive())
            OnVoteComplete();
    });
}

void VoteScreenPresenter::OnVoteComplete()
{
    // The provider has already added the votes, so the labels and the event below carry the new
    // numbers.
    _voteScreen->ConfirmFeedback();
    OnPlayerVotesUpdated();
    OnCurrentVotesUpdated();
    Tell(OnVoteEvent);
}

void VoteScreenPresenter::OnClose()
{
    _voteScreen->ClickFeedback();
    // Listeners must be told before the view is switched off. That step raises OnDeactivatedEvent,
    // which leads to VoteProvider::Dispose and destroys this object, so no member may be used
    // after it.
    Tell(OnCloseEvent);
    // Ends this presenter.
    SetActive(_voteScreen, false);
}

void VoteScreenPresenter::Tell(Event<std::string, int, int>& event)
{
    const std::string& id = _eventData->id;
    event.Raise(id, _voteProvider.GetPlayerVotes(id), _voteProvider.GetPlayerClicks(id));
}

REFLECT(VoteScreenView, Component)
{
    FIELDS(VoteScreenView, backgroundImage, iconImage, screenTitleText, iconTitleText, typeText, descriptionText,
           remainingTimeText, currentVotesText, requiredVotesText, votedTimesText, voteButtonText, filledPercentsText,
           progressSlider, rewardedIcon, voteButton, closeButton)
    FIELDS(VoteScreenView, clickFeedback, confirmFeedback, shakeIconRunnable, shakeCounterRunnable,
           shakePercentsRunnable, soundSource)
}

} // namespace game
