#pragma once

#include "platform/base/text.h"
#include "progression/vote/vote_service_data.h"

#include <functional>
#include <memory>

namespace game
{

class AdvertsProvider;
class SessionTimerProvider;
template <class T>
class Storage;
struct VoteRecord;
class VoteScreenPresenter;
struct VoteStorage;

/// Lets the player vote for ideas: once for nothing, then for adverts. What the others vote follows from the time.
class VoteProvider
{
public:
    VoteProvider(Game& game, SessionTimerProvider& timer, const VoteServiceData& data, Storage<VoteStorage>& storage);
    ~VoteProvider();
    void Initialize(AdvertsProvider& advertsProvider) { _advertsProvider = &advertsProvider; }
    /// Closes the screen.
    void Dispose();

    SessionTimerProvider& Timer() const { return _timer; }

    /// Nothing while a screen is open.
    void Show(const VoteEventData& eventData, const std::string& placement);

    /// `onComplete` runs when the vote counts, at once or after an advert.
    void Vote(const std::string& id, std::function<void()> onComplete);
    /// Of all players, this one included. Asking for the first time begins the event for him.
    int GetCurrentVotes(const std::string& id);
    TimeSpan GetRemainingTime(const std::string& id) const;
    int GetPlayerVotes(const std::string& id) const;
    /// How often he voted.
    int GetPlayerClicks(const std::string& id) const;

    // None for an id that nobody knows.

    const VoteEventData* GetEvent(const std::string& id) const;
    VoteRecord* GetRecord(const std::string& id) const;
    VoteRecord& CreateRecord(const std::string& id);

    Event<std::string, std::string> OnVoteShowEvent;
    /// With the player's votes, and how often he voted.
    Event<std::string, int, int> OnVoteMakeEvent;
    Event<std::string, int, int> OnVoteCloseEvent;

private:
    void AddVotes(const std::string& id, int votes);

    Game& _game;
    SessionTimerProvider& _timer;
    const VoteServiceData& _data;
    Storage<VoteStorage>& _storage;
    const Map<std::string, VoteEventData*> _events;
    AdvertsProvider* _advertsProvider = nullptr;
    std::unique_ptr<VoteScreenPresenter> _presenter;
    OwnLife _life;
};

} // namespace game
