#pragma once

#include "core/names.h"
#include "platform/base/math.h"

#include <algorithm>

namespace game
{

/// For how long (s) somebody has not got on.
class Standstill
{
public:
    /// Once a frame.
    void Count(float deltaTime, Vector3 position)
    {
        /// Who gets on by less has only moved up in a queue (m).
        constexpr float QueueStep = 12;
        if (Distance(position, _place) > QueueStep)
            Restart(position);
        _time += deltaTime;
    }
    void Restart(Vector3 position)
    {
        _place = position;
        _time = 0;
    }
    /// Counts on from there if it has lasted longer.
    void Shorten(float time) { _time = std::min(_time, time); }

    float time() const { return _time; }

private:
    /// Where he was when he last got on.
    Vector3 _place;
    float _time = 0;
};

} // namespace game
