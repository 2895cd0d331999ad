#include "missions/records.h"

#include <algorithm>

namespace game
{

int MissionsStorage::GetMission()
{
    /// No story is as long. An edited record must not overflow whoever counts on from it.
    constexpr int FarBeyondTheEnd = 1'000'000;
    mission = std::clamp(mission, 0, FarBeyondTheEnd);
    if (revision == 0 && mission > 0)
    {
        // Missions that were taken out of the chain before the first revision.
        struct Shift
        {
            int last;
            int by;
        };
        constexpr Shift Shifts[] = {{3, -3}, {5, -4}, {10, -5}, {13, -6}, {16, -7}, {19, -8}};
        for (const Shift& shift : Shifts)
        {
            if (mission <= shift.last)
            {
                mission = std::max(mission + shift.by, 0);
                break;
            }
        }
        revision = 1;
    }
    if (revision == 1 && mission >= 1)
    {
        mission += 2;
        revision = CurrentRevision;
    }
    return mission;
}

void MissionsStorage::SetMission(int number)
{
    mission = number;
    revision = CurrentRevision;
}

REFLECT_FIELDS(MissionsStorage, mission, revision, lastDialogId)

} // namespace game
