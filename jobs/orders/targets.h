#pragma once

#include "core/texts/ln.h"
#include "jobs/orders/orders.h"
#include "navigation/objective/target_item.h"

namespace platform
{
class MapEntity;
}

namespace game
{

class TargetList;

/// What the player of a job waits or looks for between two orders.
class MiniGameStateTarget : public ITargetItem
{
public:
    MiniGameStateTarget(Game& game, std::string id, WordIDs title, bool hasTimeForStory = true)
        : _game(game), _id(std::move(id)), _title(title), _hasTimeForStory(hasTimeForStory)
    {
    }

    /// The goal of the story stands below it.
    bool hasTimeForStory() const { return _hasTimeForStory; }

    std::string GetId() const override { return _id; }
    Phrase GetTitle() const override { return Ln::Get(_game, _title); }
    TargetItemPtr GetNextSubmission() const override { return nullptr; }
    bool IsFailed() const override { return false; }
    bool IsComplete() const override { return false; }
    bool IsSilent() const override { return false; }
    bool HasTimer() const override { return false; }

private:
    Game& _game;
    std::string _id;
    WordIDs _title;
    bool _hasTimeForStory;
};

/// What the player has to do for an order, or how it has ended.
class MiniGameOrderTarget : public ITargetItem
{
public:
    MiniGameOrderTarget(Game& game, std::shared_ptr<const JobOrder> order, WordIDs hint)
        : _game(game), _order(std::move(order)), _hint(hint)
    {
    }

    std::string GetId() const override { return _order->Id; }
    Phrase GetTitle() const override { return Ln::Get(_game, _hint); }
    TargetItemPtr GetNextSubmission() const override { return nullptr; }
    bool IsFailed() const override { return _order->Status == OrderStatus::Failed; }
    bool IsComplete() const override { return _order->Status == OrderStatus::Completed; }
    bool IsSilent() const override { return false; }
    bool HasTimer() const override { return true; }

private:
    Game& _game;
    std::shared_ptr<const JobOrder> _order;
    WordIDs _hint;
};
using MiniGameKitchenOrderTarget = MiniGameOrderTarget;

/// For the navigator: where the order leads. The icon takes the place of the usual one on the map.
std::shared_ptr<TargetList> MakeOrderTargets(const Order& order, float radius, const Handle<MapEntity>& icon);

} // namespace game
