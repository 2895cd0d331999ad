/*
 * Keeps the player's votes in stored records and works out the public total from a start value,
 * the time since the record began and the player's own votes. The first request for the total
 * creates the record, and voting needs that record to exist. It also owns the single open screen,
 * passes its events on to outside listeners, and drops it when the screen reports its end.
 */
#include "progression/vote/vote_provider.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "core/helpers/list_extensions.h"
#include "core/time/times.h"
#include "platform/game.h"
#include "progression/records.h"
#include "progression/vote/vote_screen.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game
{

VoteProvider::VoteProvider(Game& game, SessionTimerProvider& timer, const VoteServiceData& data,
                           Storage<VoteStorage>& storage)
    : _game(game), _timer(timer), _data(data), _storage(storage),
      _events(ListExtensions::AsDictionary(data.events, &VoteEventData::id))
{
}

VoteProvider::~VoteProvider() = default;

// Destroying the presenter also destroys its view, and the empty pointer lets Show open a screen
// again.
void VoteProvider::Dispose() { _presenter.reset(); }

const VoteEventData* VoteProvider::GetEvent(const std::string& id) const { return _events.Get(id); }

VoteRecord* VoteProvider::GetRecord(const std::string& id) const { return _storage.GetData()->votes.Find(id); }

VoteRecord& VoteProvider::CreateRecord(const std::string& id)
{
    // This replaces any record under the same id, so callers look with GetRecord first. Otherwise
    // votes and start time would be lost.
    VoteRecord& record = _storage.GetData()->votes[id] = {
        .id = id, .timestamp = Times::UtcNowDateTimeSeconds(_game.clock()), .count = 0, .clicks = 0};
    _storage.Save();
    return record;
}

int VoteProvider::GetPlayerVotes(const std::string& id) const
{
    const VoteRecord* const record = GetRecord(id);
    return record ? record->count : 0;
}

int VoteProvider::GetPlayerClicks(const std::string& id) const
{
    const VoteRecord* const record = GetRecord(id);
    return record ? record->clicks : 0;
}

// ---- Counting

int VoteProvider::GetCurrentVotes(const std::string& id)
{
    const VoteEventData* const event = GetEvent(id);
    if (!event)
        return 0;
    const VoteRecord* const known = GetRecord(id);
    // Creating the record here starts the event's clock for this player.
    const VoteRecord& record = known ? *known : CreateRecord(id);
    // Clamping keeps a clock that was set back from lowering the total, and stops the growth once
    // the duration is over. With a start of 100, 0.5 votes a second, 5 seconds gone and 1 own
    // vote, 2.5 rounds to 2 and the total is 103.
    const float elapsed = std::clamp(float(Times::GetElapsed(_game.clock(), record.timestamp)), 0.0f,
                                     float(std::max<std::int64_t>(event->durationSeconds, 0)));
    // Halves go to the even neighbour.
    const double votes =
        double(event->startValue) + double(std::nearbyint(event->incrementPerSecond * elapsed)) + record.count;
    // The sum is made in double and clamped because converting a value beyond the range of int is
    // undefined.
    return int(std::clamp(votes, double(std::numeric_limits<int>::min()), double(std::numeric_limits<int>::max())));
}

TimeSpan VoteProvider::GetRemainingTime(const std::string& id) const
{
    const VoteEventData* const event = GetEvent(id);
    if (!event)
        return {};
    const std::int64_t duration = std::max<std::int64_t>(event->durationSeconds, 0);
    const VoteRecord* const record = GetRecord(id);
    // Without a record the clock has not begun, so the full duration remains. Unlike
    // GetCurrentVotes, this creates nothing.
    const std::int64_t elapsed = record ? Times::GetElapsed(_game.clock(), record->timestamp) : 0;
    // With a duration of 3600 and 4000 seconds gone, -400 becomes 0. A clock set back cannot show
    // more than 3600.
    return {double(std::clamp<std::int64_t>(duration - elapsed, 0, duration))};
}

// ---- Voting

void VoteProvider::Vote(const std::string& id, std::function<void()> onComplete)
{
    const VoteEventData* const event = GetEvent(id);
    const VoteRecord* const record = GetRecord(id);
    if (!event || !record)
        return;
    // A count of 0 marks the free vote as unused. From then on each vote goes through an advert.
    if (record->count <= 0)
    {
        AddVotes(id, event->simpleVoteValue);
        return onComplete();
    }
    // With no advert ready the call ends quietly: nothing is counted and onComplete does not run.
    if (!_advertsProvider->IsRewardedAvailable())
        return;
    // The vote counts also when the screen has gone meanwhile.
    _advertsProvider->ShowRewarded(_life, AdvertsPlacements::Vote(id, record->clicks + 1),
                                   [this, id, votes = event->rewardVoteValue, onComplete = std::move(onComplete)] {
                                       // Votes are added before the callback, so whoever is told
                                       // reads the new totals.
                                       AddVotes(id, votes);
                                       onComplete();
                                   });
}

void VoteProvider::AddVotes(const std::string& id, int votes)
{
    // A scene that began during the advert has loaded the record anew.
    VoteRecord* const known = GetRecord(id);
    VoteRecord& record = known ? *known : CreateRecord(id);
    // A free vote of 1 and one advert vote of 5 leave a count of 6 but 2 clicks.
    record.count += votes;
    ++record.clicks;
    _storage.Save();
}

// ---- The screen

void VoteProvider::Show(const VoteEventData& eventData, const std::string& placement)
{
    // A second call while a screen is open changes nothing and raises no show event.
    if (_presenter)
        return;
    _presenter = std::make_unique<VoteScreenPresenter>(*this, _game.world().Instantiate(_data.view));
    _presenter->OnScreenDisposeEvent.Add(this, &VoteProvider::Dispose);
    _presenter->OnVoteEvent.AddFor(
        _life, [this](const std::string& id, int votes, int clicks) { OnVoteMakeEvent.Raise(id, votes, clicks); });
    _presenter->OnCloseEvent.AddFor(
        _life, [this](const std::string& id, int votes, int clicks) { OnVoteCloseEvent.Raise(id, votes, clicks); });
    _presenter->Initialize(eventData);
    OnVoteShowEvent.Raise(eventData.id, placement);
}

} // namespace game
