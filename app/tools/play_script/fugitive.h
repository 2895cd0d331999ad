#pragma once

#include "app/tools/play_script/driver.h"

#include <vector>

namespace game
{

/// Gets away from the police as somebody does who sees them on the small map: he runs or drives to where they are not,
/// round corners and never past them.
class Fugitive
{
public:
    explicit Fugitive(Script& script);

    /// Until nobody hunts him any more. Prints how it ended.
    void Flee(double seconds);

private:
    void Run();
    void Drive();
    void LookForPolice();
    void PlanRun();
    void PlanDrive();
    /// How many metres lie between him and the nearest of them on a way, if they run as fast as he does to cut it off.
    float Lead(Vector3 from, const std::vector<Vector3>& way) const;

    Script& _script;
    Driver _driver;
    std::vector<Vector3> _police;
    std::vector<Vector3> _way;
    Vector3 _start;
    double _nextPlan = 0;
    bool _isDriving = false;
};

} // namespace game
