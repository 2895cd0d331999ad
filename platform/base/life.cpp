/*
 * Starts a life with one reference and the next id, counted from 1.
 */
#include "platform/base/life.h"

namespace platform
{

Life Life::Begin()
{
    static int lastId = 0;
    Life life;
    life._record = new Record{1, ++lastId, true};
    return life;
}

} // namespace platform
