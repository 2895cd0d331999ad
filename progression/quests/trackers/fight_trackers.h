#pragma once

#include "progression/quests/quest_tracker.h"
#include "world/units/unit_settings.h"

namespace game
{

class Destructible;
class IRoleVictim;
class ItemObject;
class WorldId;

/// Victims of one kind, or killed in one way.
class QuestKillerRule : public BaseQuestRule
{
    REFLECTED(QuestKillerRule)
public:
    UnitType unitType = UnitType::Civilian;
    bool useUnitType = false;
    UnitCategory unitCategory = UnitCategory::Human;
    bool useUnitCategory = false;
    /// At the wheel.
    bool useVehicle = false;
    /// In his hands; null for any.
    ItemObject* weapon = nullptr;
    /// Comes out of hiding for the quest, which leads there; whom it counts the other conditions say. May be null.
    WorldId* group = nullptr;
};

class QuestKillerTracker : public BaseQuestTracker<QuestKillerRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    Phrase GetTitle() const override;
    const Sprite* GetExtraIcon() const override;
    bool HasTarget() const override { return rule().weapon || rule().useVehicle || rule().group; }
    bool HasTargetContext() const override;

protected:
    void Track() override;
    void Guide() override;

private:
    void OnVictim(const IRoleVictim& victim);

    Handle<Object> _groupTransform;
};

/// Things of one kind that break, or that are broken in one way.
class QuestDestroyRule : public BaseQuestRule
{
    REFLECTED(QuestDestroyRule)
public:
    /// As their TagsBinder has it.
    std::string destructibleTag;
    /// At the wheel.
    bool useVehicle = false;
    /// In his hands; null for any.
    ItemObject* weapon = nullptr;
};

class QuestDestroyTracker : public BaseQuestTracker<QuestDestroyRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;
    Phrase GetTitle() const override;
    const Sprite* GetExtraIcon() const override;
    bool HasTarget() const override { return true; }

protected:
    void Track() override;
    void Guide() override;

private:
    void OnObjectDestroyed(const Handle<Object>& actor, Destructible& destroyed);
    /// Leads to the nearest of them.
    void Search();

    std::shared_ptr<TargetList> _itemsTargetList;
};

} // namespace game
