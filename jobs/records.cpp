#include "jobs/records.h"

namespace game
{

REFLECT_FIELDS(CollectorStorage, record)

} // namespace game
