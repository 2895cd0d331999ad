#pragma once

#include "progression/quests/quest_tracker.h"

#include <vector>

namespace game
{

class BpDataProvider;
class BpProvider;
class DailyQuestMessage;
class DailyQuestsProvider;
class GiftPickupItem;

ENUMERATION(NotificationType, None, Quests, Levels)

/// Something that the player is to hear of when its turn comes.
class BaseNotificationPresenter
{
public:
    explicit BaseNotificationPresenter(std::string placement) : _placement(std::move(placement)) {}
    virtual ~BaseNotificationPresenter() = default;

    /// There is still a reason for it.
    virtual bool IsValid() const = 0;
    virtual NotificationType GetNotificationType() const = 0;
    virtual void Fill(DailyQuestMessage& message) const = 0;
    /// Opens the tab of the battle pass that it speaks of.
    void Open(BpProvider& provider) const;
    const std::string& GetPlacement() const { return _placement; }

private:
    std::string _placement;
};

/// The day has new quests.
class QuestsCreatedNotificationPresenter : public BaseNotificationPresenter
{
public:
    using BaseNotificationPresenter::BaseNotificationPresenter;
    bool IsValid() const override { return true; }
    NotificationType GetNotificationType() const override { return NotificationType::Quests; }
    void Fill(DailyQuestMessage& message) const override;
};

/// Quests are done and wait to be paid.
class TrackersNotificationPresenter : public BaseNotificationPresenter
{
public:
    TrackersNotificationPresenter(std::string placement, const DailyQuestsProvider& provider,
                                  std::vector<QuestTrackerPtr> trackers)
        : BaseNotificationPresenter(std::move(placement)), _provider(provider), _trackers(std::move(trackers))
    {
    }
    bool IsValid() const override;
    NotificationType GetNotificationType() const override { return NotificationType::Quests; }
    void Fill(DailyQuestMessage& message) const override;

private:
    const DailyQuestsProvider& _provider;
    std::vector<QuestTrackerPtr> _trackers;
};

/// Rewards of the battle pass wait.
class BattlePassNotificationPresenter : public BaseNotificationPresenter
{
public:
    BattlePassNotificationPresenter(std::string placement, const BpDataProvider& data);
    bool IsValid() const override;
    NotificationType GetNotificationType() const override { return NotificationType::Levels; }
    void Fill(DailyQuestMessage& message) const override;

private:
    const BpDataProvider& _data;
    /// The first few.
    std::vector<const GiftPickupItem*> _gifts;
};

} // namespace game
