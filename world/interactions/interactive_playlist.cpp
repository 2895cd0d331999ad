/*
 * Plays a list's sounds in an endless round, waiting out the length of each before the next. The
 * index outlives the routine: Stop moves it on, so the next Play begins with the following sound.
 */
#include "world/interactions/interactive_playlist.h"

#include "world/sounds_catalog.h"

namespace game
{

void InteractivePlaylist::Play()
{
    if (!playlist || !playlist->HasSounds())
        return;
    // Ends a running round first, or two would play over each other.
    _playing.Stop();
    _playing = StartRoutine(Playing());
}

void InteractivePlaylist::Stop()
{
    ++_index;
    _playing.Stop();
}

Routine InteractivePlaylist::Playing()
{
    for (;; ++_index)
    {
        // Wraps the growing index: with three sounds, 4 plays the second.
        const SoundInfo& sound = *playlist->sounds[std::size_t(_index) % playlist->sounds.size()];
        player->PlayOnce(sound.audioClip);
        co_await Seconds(sound.length);
    }
}

REFLECT(InteractivePlaylist, Component) { FIELDS(InteractivePlaylist, playlist, player) }

} // namespace game
