#pragma once

#include "flow/scenarios/dialogue.h"
#include "missions/cast/mission_item_pools.h"
#include "missions/chain/mission_run.h"

namespace game
{

// Both name the character who speaks.

class MissionDialogueData : public AbstractMission
{
    REFLECTED(MissionDialogueData)
public:
    DialogueTreeData* dialogue = nullptr;
    /// Over him while he has something to say.
    MissionIconType iconType = MissionIconType::Exclamation;
};

class MissionInventoryCountDialogueData : public AbstractMission
{
    REFLECTED(MissionInventoryCountDialogueData)
public:
    ItemObject* item = nullptr;
    int count = 1;
    /// He takes them.
    bool decrement = false;
    /// While the player has all of them.
    WordIDs dialogueTitle = NoText;
    DialogueTreeData* dialogue = nullptr;
    MarkerSettings characterMarker;
};

} // namespace game

namespace game::Missions
{

/// What the character of a mission has to say. Whoever goes to prison or hospital in the middle of it hears it anew,
/// unless that fails the mission.
class MissionTalk
{
public:
    MissionTalk(const MissionContext& context, const game::AbstractMission& mission, const DialogueTreeData& dialogue,
                MissionIconType iconType)
        : _context(context), _mission(mission), _data(dialogue), _iconType(iconType)
    {
    }

    void Offer();
    void Withdraw();
    /// Sends him back to where the mission wants him.
    void ReturnCharacter();
    Event<> OnCompleteEvent;

private:
    void Repeat();

    const MissionContext& _context;
    const game::AbstractMission& _mission;
    const DialogueTreeData& _data;
    const MissionIconType _iconType;
    std::shared_ptr<DialogueTree> _tree;
    bool _isStarted = false;
    Subscriptions _listeners;
};

/// Hear somebody out. What was heard last is not said again when the mission has to be repeated.
class MissionDialogue : public AbstractMission<MissionDialogueData>
{
public:
    MissionDialogue(const MissionContext& context, const MissionDialogueData& data);
    bool IsDialogue() const override { return true; }

private:
    void StartMission() override;
    void EndMission() override { _talk.Withdraw(); }
    void OnTalkComplete();

    MissionTalk _talk;
};

/// Bring somebody so many of an item.
class MissionInventoryCountDialogue : public AbstractMission<MissionInventoryCountDialogueData>
{
public:
    MissionInventoryCountDialogue(const MissionContext& context, const MissionInventoryCountDialogueData& data);
    Phrase GetTitle() const override;

private:
    void StartMission() override;
    void EndMission() override { _talk.Withdraw(); }
    void CheckCount();
    void OnTalkComplete();

    MissionTalk _talk;
    int _heldCount = 0;
    /// The player has all, and has to hear him out.
    bool _isDialogueStage = false;
};

} // namespace game::Missions
