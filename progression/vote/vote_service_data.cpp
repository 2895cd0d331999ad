/*
 * Registers the fields of the vote assets for reflection, with splashClip kept apart as optional,
 * which is why the screen tests it before playing.
 */
#include "progression/vote/vote_service_data.h"

#include "platform/picture/sprite.h"
#include "platform/sound/audio.h"
#include "progression/vote/vote_screen.h"

namespace game
{

REFLECT(VoteEventData, Asset)
{
    FIELDS(VoteEventData, id, title, description, typeCaption, durationSeconds, startValue, incrementPerSecond,
           totalValue, background, icon, simpleVoteValue, rewardVoteValue)
    OPTIONAL_FIELDS(VoteEventData, splashClip)
}

REFLECT(VoteServiceData, Asset) { FIELDS(VoteServiceData, events, zombieEvent, view) }

} // namespace game
