#pragma once

#include "platform/data/phrase.h"

#include <memory>
#include <string>

namespace game
{

class ITargetItem;
using TargetItemPtr = std::shared_ptr<const ITargetItem>;

/// What the player is to do next.
class ITargetItem
{
public:
    virtual ~ITargetItem() = default;
    /// By which its countdown finds it.
    virtual std::string GetId() const = 0;
    /// In the player's language.
    virtual Phrase GetTitle() const = 0;
    /// The next step on the way there; null for none.
    virtual TargetItemPtr GetNextSubmission() const = 0;
    virtual bool IsFailed() const = 0;
    virtual bool IsComplete() const = 0;
    /// Not for the player's eyes.
    virtual bool IsSilent() const = 0;
    virtual bool HasTimer() const = 0;
};

} // namespace game
