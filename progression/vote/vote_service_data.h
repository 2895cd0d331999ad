#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/data/assets.h"

#include <cstdint>
#include <string>
#include <vector>

namespace platform
{
class AudioClip;
class Sprite;
} // namespace platform

namespace game
{

class VoteScreenView;

/// An idea that the players vote for.
class VoteEventData : public Asset
{
    REFLECTED(VoteEventData)
public:
    /// The key of its saved record, and its name in reports.
    std::string id;
    WordIDs title = NoText;
    WordIDs description = NoText;
    WordIDs typeCaption = NoText;
    /// From the player's first look at it.
    std::int64_t durationSeconds = 0;
    /// Votes of all players: at the first look, each second from then on, and wanted.
    int startValue = 0;
    float incrementPerSecond = 0;
    int totalValue = 0;
    Sprite* background = nullptr;
    Sprite* icon = nullptr;
    /// What the player's vote counts: the free one, and each for an advert.
    int simpleVoteValue = 1;
    int rewardVoteValue = 5;
    AudioClip* splashClip = nullptr;
};

class VoteServiceData : public Asset
{
    REFLECTED(VoteServiceData)
public:
    std::vector<VoteEventData*> events;
    VoteEventData* zombieEvent = nullptr;
    Handle<VoteScreenView> view;
};

} // namespace game
