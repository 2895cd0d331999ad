#pragma once

#include "core/names.h"

namespace game
{

class BaseQuestRule;
class GiftsProvider;
class MemesProvider;
class MissionsProvider;

/// Keeps quests away that nobody wants, or that nobody could finish any more.
class QuestTrackerValidator
{
public:
    QuestTrackerValidator(const GiftsProvider& giftsProvider, const MemesProvider& memesProvider,
                          const MissionsProvider& missionsProvider)
        : _giftsProvider(giftsProvider), _memesProvider(memesProvider), _missionsProvider(missionsProvider)
    {
    }
    bool IsValidQuest(const BaseQuestRule& rule, int targetCount) const;

private:
    const GiftsProvider& _giftsProvider;
    const MemesProvider& _memesProvider;
    const MissionsProvider& _missionsProvider;
};

} // namespace game
