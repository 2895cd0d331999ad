#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <string>

/// Saved records: field names are the names in the saved text; operations change the record in memory only.

namespace game
{

struct MissionsStorage
{
    REFLECTED(MissionsStorage)
    static constexpr int CurrentRevision = 2;

    int mission = 0;
    /// Of `mission`: 0 in records from before revisions existed.
    int revision = 0;
    std::string lastDialogId;

    /// Converts the numbers of older records, in memory, before it answers.
    int GetMission();
    void SetMission(int number);
    const std::string& GetLastDialogId() const { return lastDialogId; }
    void SetLastDialogId(const std::string& id) { lastDialogId = id; }
};

} // namespace game
