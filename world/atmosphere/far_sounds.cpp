#include "world/atmosphere/far_sounds.h"

#include "platform/game.h"
#include "platform/picture/camera.h"

#include <algorithm>

namespace game
{

Routine FarSounds::Sounding()
{
    while (true)
    {
        co_await Seconds(pause.Random(_random));
        const Camera* const camera = game().screen().mainCamera();
        const auto isHeard = [](const Handle<AudioSource>& hum) { return hum->volume > 0; };
        if (!camera || std::ranges::none_of(hums, isHeard))
            continue;
        const Vector3 way = AngleAxis(_random.Float(0, 360), Vector3::Up) * Vector3::Forward;
        object().SetPosition(camera->object().position() + way * distance.Random(_random));
        source->PlayOnce(clips[std::size_t(_random.Index(int(clips.size())))]);
    }
}

REFLECT(FarSounds, Component) { FIELDS(FarSounds, source, clips, hums, pause, distance) }

} // namespace game
