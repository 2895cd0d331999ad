#pragma once

#include "app/tools/play_script/recording.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "platform/painter/painter.h"
#include "platform/picture/window.h"

#include <filesystem>
#include <string>
#include <vector>

namespace game
{

/// Plays the game in place of somebody at keys and mouse, without a display. Seconds, metres and degrees.
class Script
{
public:
    struct Found
    {
        float distance;
        Handle<Object> object;
        /// Of a person that which walks, of others the object itself.
        Handle<Object> body;
    };

    explicit Script(const std::filesystem::path& folder);
    ~Script() { game.Close(); }

    void Start(bool withFilm);
    bool isStarted() const { return _isStarted; }
    /// Frames a second; 0 for uneven ones.
    void SetRate(double rate) { _rate = rate; }

    void Frame();
    void Run(double seconds);

    // ---- Hands

    /// "W+Shift".
    void Press(const std::string& keys, bool down);
    void Hold(const std::string& keys, double seconds);
    void Swipe(Vector2 from, Vector2 to, double seconds);
    void Turn(Vector2 degrees);
    void LookAt(Vector3 point);
    /// One frame of it. Returns the degrees that were missing.
    float TurnTowards(Vector3 point);
    /// The same towards the next corner of a way on foot, of which it takes those that he has reached.
    void TurnAlong(std::vector<Vector3>& way);
    /// In a straight line.
    void Go(Vector3 point, double seconds);
    /// Through doors and round corners, until only so many metres are missing.
    void Walk(Vector3 point, double seconds, float reach = 0.7f);

    // ---- Eyes

    /// Throws std::runtime_error while there is no city.
    GamePlayHandler& root();
    PlayerHandler& player() { return root().playerHandler(); }
    /// "still hunted", "arrested", "killed" or "free".
    const char* Fate();
    /// What films the city; throws std::runtime_error while a screen covers it.
    const Object& eyes();
    /// Of all whose names begin so, the nearest first.
    std::vector<Found> Find(const std::string& name);
    /// Throws std::runtime_error when there is none.
    Object& Nearest(const std::string& name);
    void TakePicture(const std::string& name);
    /// Of him, from a place so far around him.
    void TakePictureOfHim(const std::string& name, float around, float distance, float up);
    /// Of the city alone.
    void TakeView(const std::string& name, Vector3 place, Quaternion rotation);
    /// What he has heard since the last time. Returns how loud it was.
    std::string TakeSound(const std::string& name);

    Game game;

private:
    void Draw();
    void Write(const std::string& name) const;

    const std::filesystem::path _folder;
    Window _window{"", 64, 64, true};
    Painter _painter{std::string(ASSETS_FOLDER) + "/shaders"};
    Recording _heard;
    bool _isStarted = false;
    double _rate = 60;
    int _frames = 0;
};

} // namespace game
