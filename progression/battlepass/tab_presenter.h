#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <string>

namespace game
{

ENUMERATION(TabName, Rewards, Quests)

/// One tab of the battle pass, from the time at which the player comes to it until he leaves it.
class ITabPresenter
{
public:
    virtual ~ITabPresenter() = default;
    virtual TabName GetName() const = 0;
    /// From where it was opened last.
    virtual const std::string& GetPlacement() const = 0;
    virtual bool IsPresented() const = 0;
    /// Nothing when it is presented already.
    virtual void Create(const std::string& placement) = 0;
    /// Nothing when it is not presented.
    virtual void Dispose() = 0;
};

} // namespace game
