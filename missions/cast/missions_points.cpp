/*
 * Finds places by their ids in a map that Init builds, so Init has to come before the first
 * GetPoint.
 */
#include "missions/cast/missions_points.h"

#include "core/helpers/extractor.h"
#include "platform/base/text.h"

#include <stdexcept>

namespace game
{

void MissionsPoints::Init(const Object& container) { _points = Extractor::GetWorldIdBindersTransforms(container); }

const Handle<Object>& MissionsPoints::GetPoint(const WorldId& id) const
{
    // The map's keys are pointers to ids; the const_cast only fits the key's type.
    if (const Handle<Object>* const point = _points.Find(const_cast<WorldId*>(&id)))
        return *point;
    throw std::invalid_argument(Format("Invalid point {0}", id.id));
}

} // namespace game
