#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

namespace game
{

ENUMERATION(TabName, Rewards, Quests)

/// One tab of the battle pass, from the time at which the player comes to it until he leaves it.
class ITabPresenter
{
public:
    virtual ~ITabPresenter() = default;
    virtual void Create() = 0;
    virtual void Dispose() = 0;
};

} // namespace game
