#pragma once

#include "core/names.h"
#include "platform/base/math.h"

#include <vector>

namespace game
{

class Cutmul
{
public:
    /// Points of the curve that leaves towards p1 and arrives from there, both ends among them.
    static std::vector<Vector3> SmoothCorner(Vector3 p0, Vector3 p1, Vector3 p2, int subdivisions);
};

} // namespace game
