#pragma once

#include "platform/base/random.h"
#include "platform/scene/scene.h"

#include <vector>

namespace platform
{

class ParticleSystem;

/// What all effects of a game share. Moves the particles, shakes the picture and lights it up.
class Effects
{
public:
    explicit Effects(Game& game) : _game(game) {}

    /// Of the effects alone, so that smoke changes nothing in the game's own draws.
    Random& random() { return _random; }

    /// Moves the main camera about its place by up to so many metres. Shakes add up and fade.
    void Shake(float metres, float seconds);
    /// Lays a colour over the whole picture, which fades.
    void Flash(Color color, float seconds);
    /// Of all flashes now.
    Color flash() const;

    /// Those that play and are on.
    const std::vector<ParticleSystem*>& particles() const { return _particles; }

    // ---- The loop's side

    /// Puts the camera back to its place, from which the game moves it.
    void BeginFrame();
    /// After everything has moved.
    void Advance();

private:
    friend ParticleSystem;
    struct Fading
    {
        double begin;
        float seconds;
        /// Metres of a shake.
        float strength;
        /// Of a shake: where in its swing it begins.
        Vector3 phase;
        Color color;

        /// 1 at the beginning, 0 at the end.
        float Left(double time) const { return Clamp01(1 - float(time - begin) / seconds); }
    };

    Game& _game;
    Random _random;
    std::vector<ParticleSystem*> _particles;
    std::vector<Fading> _shakes;
    std::vector<Fading> _flashes;
    /// That was moved for the last picture, and where it belongs.
    Handle<Object> _shaken;
    Vector3 _rest;
};

} // namespace platform
