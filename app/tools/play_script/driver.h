#pragma once

#include "app/tools/play_script/script.h"

#include <span>
#include <string>
#include <vector>

namespace game
{

/// Drives with the keys as somebody does who knows the city and is in a hurry: on the right, past who is in his way, and
/// as fast as the bends allow.
class Driver
{
public:
    /// Who is in no hurry drives only at a share of the speed that he could.
    explicit Driver(Script& script, float haste = 1);
    ~Driver();

    /// Along the roads, and from there over open ground when the goal lies off them.
    void PlanWay(Vector3 goal);
    /// In a straight line, but round those places.
    void PlanStraightWay(Vector3 goal, std::span<const Vector3> avoided = {});
    /// One frame of it. Who does not stop at the end comes by at the speed that he has.
    void Frame(bool stopsAtEnd);
    /// Brakes until the vehicle stands.
    void Stop();
    /// Metres of the way that are left.
    float Left() const;
    /// Far off the way.
    bool IsLost() const;
    bool IsDriving() const { return bool(_script.player().GetCurrentVehicle()); }

private:
    /// In place of the key that this hand held.
    void Hold(std::string& held, const std::string& key);
    Object& car() const { return *_script.player().GetMovingTransform(); }
    /// Along the vehicle, in metres a second.
    float Speed() const;
    /// A point of the way, so far beside it.
    Vector3 At(std::size_t point, float aside) const;
    /// So many metres round a place.
    void LeadRound(Vector3 place, float berth);
    void Advance();
    void LookForOthers();
    /// At which he still can stop behind them, so far beside the way.
    float SafeSpeed(float aside, float speed) const;
    void ChooseLane(float speed, float wish);
    /// That the bends ahead allow.
    float BendSpeed(bool stopsAtEnd) const;
    /// Share of the wheel, right positive.
    float Steering(float speed) const;
    /// Out of where the vehicle is wedged.
    bool BacksOut(float speed);
    /// While the way lies behind him.
    void TurnRound();
    /// The key that brings the wheel nearest to that, or none.
    const char* WheelKey(float wish) const;
    void PutOnWheels();

    /// As he sees them from the way: metres and metres a second, right and ahead positive.
    struct Other
    {
        float away;
        float aside;
        float speed;
        float speedAside;
        // From its middle.
        float length;
        float width;
    };

    Script& _script;
    const float _haste;
    std::string _pedal;
    std::string _turn;
    /// A metre apart.
    std::vector<Vector3> _way;
    std::size_t _next = 0;
    std::vector<Other> _others;
    bool _isRoad = false;
    /// Metres to the right of the way.
    float _aside = 0;
    float _safeSpeed = INFINITY;
    /// To which side he turns round, right positive; 0 while he doesn't.
    float _turnsTo = 0;
    // Script time.
    double _nextLook = 0;
    double _stoodSince = 0;
    double _onWheels = 0;
    double _backsUntil = 0;
};

} // namespace game
