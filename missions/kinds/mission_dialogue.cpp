#include "missions/kinds/mission_dialogue.h"

#include "core/texts/ln.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_object.h"
#include "flow/machines/player_machine.h"
#include "missions/cast/mission_character_controller.h"
#include "missions/cast/missions_points.h"
#include "missions/chain/missions_handler.h"

namespace game
{

REFLECT(MissionDialogueData, AbstractMission) { FIELDS(MissionDialogueData, dialogue, iconType) }

REFLECT(MissionInventoryCountDialogueData, AbstractMission)
{
    FIELDS(MissionInventoryCountDialogueData, item, count, decrement, dialogueTitle, dialogue, characterMarker)
}

} // namespace game

namespace game::Missions
{

// ---- The talk

void MissionTalk::Offer()
{
    _isStarted = false;
    _tree = DialogueTree::CreateFromData(_data);
    _listeners.Clear();
    _listeners.Add(_tree->OnStartedEvent.Subscribe([this] { _isStarted = true; }));
    _listeners.Add(_tree->OnCompleteEvent.Subscribe([this] { OnCompleteEvent.Raise(); }));
    if (!_mission.failOnArrest)
        _listeners.Add(_context.playerMachine.prisonState().OnEnterStateEvent, this, &MissionTalk::Repeat);
    if (!_mission.failOnDeath)
        _listeners.Add(_context.playerMachine.hospitalState().OnEnterStateEvent, this, &MissionTalk::Repeat);
    _context.characters.SetCharacterDialogue(_mission.character, _tree, _iconType);
    _context.characters.PlayRole(_mission.character);
}

void MissionTalk::Repeat()
{
    if (!_isStarted)
        return;
    Withdraw();
    ReturnCharacter();
    Offer();
}

void MissionTalk::Withdraw()
{
    _listeners.Clear();
    if (std::exchange(_tree, nullptr))
        _context.characters.UnsetCharacterDialogue(_mission.character);
}

void MissionTalk::ReturnCharacter()
{
    _context.characters.ActivateCharacterBot(_mission.character, *_mission.meetingPointId, _mission.id);
}

// ---- Hear somebody out

MissionDialogue::MissionDialogue(const MissionContext& context, const MissionDialogueData& data)
    : AbstractMission(context, data), _talk(context, data, *data.dialogue, data.iconType)
{
}

void MissionDialogue::StartMission()
{
    if (context().missions.GetLastDialogId() == Data.id)
        return CompleteMission();
    listeners().Add(_talk.OnCompleteEvent, this, &MissionDialogue::OnTalkComplete);
    _talk.Offer();
    OnStartedEvent.Raise();
}

void MissionDialogue::OnTalkComplete()
{
    context().missions.SetLastDialogId(Data.id);
    CompleteMission();
}

// ---- Bring somebody something

MissionInventoryCountDialogue::MissionInventoryCountDialogue(const MissionContext& context,
                                                             const MissionInventoryCountDialogueData& data)
    : AbstractMission(context, data), _talk(context, data, *data.dialogue, MissionIconType::Exclamation)
{
}

Phrase MissionInventoryCountDialogue::GetTitle() const
{
    return _isDialogueStage ? Ln::Get(context().root.game(), Data.dialogueTitle)
                            : GetCountedTitle(_heldCount, Data.count);
}

void MissionInventoryCountDialogue::StartMission()
{
    const auto onSlot = [this](const InventorySlotPtr& slot, auto...) {
        if (&slot->item() == Data.item && !slot->IsTemporary())
            CheckCount();
    };
    InventoryObject& inventory = context().inventory;
    listeners().Add(inventory.OnCreated.Subscribe(onSlot));
    listeners().Add(inventory.OnRemoved.Subscribe(onSlot));
    listeners().Add(inventory.OnChanged.Subscribe(onSlot));
    listeners().Add(_talk.OnCompleteEvent, this, &MissionInventoryCountDialogue::OnTalkComplete);
    context().characters.PlayRole(Data.character);
    TargetOptions options = Data.characterMarker.ToOptions();
    options.Visible = false;
    GetTargets()->AddTarget(context().points.GetPoint(*Data.meetingPointId), options);
    OnStartedEvent.Raise();
    CheckCount();
}

void MissionInventoryCountDialogue::CheckCount()
{
    const InventorySlotPtr slot = context().inventory.GetSlot(*Data.item);
    const int held = slot ? slot->amount() : 0;
    const bool hasChanged = std::exchange(_heldCount, held) != held;
    // Where one of them lay there is nothing left to find.
    for (const WorldId* const id : Data.targets)
    {
        if (const Handle<Object>& found = context().points.GetPoint(*id); !TargetList::IsActive(found))
            GetTargets()->Hide(found);
    }
    const bool hasAll = held >= Data.count;
    if (std::exchange(_isDialogueStage, hasAll) == hasAll)
    {
        if (hasChanged && !hasAll)
            OnUpdatedEvent.Raise("check_inventory");
        return;
    }
    const Handle<Object>& place = context().points.GetPoint(*Data.meetingPointId);
    if (hasAll)
    {
        GetTargets()->Show(place);
        _talk.Offer();
        return OnUpdatedEvent.Raise("valid");
    }
    GetTargets()->Hide(place);
    _talk.Withdraw();
    _talk.ReturnCharacter();
    OnUpdatedEvent.Raise("not_valid");
}

void MissionInventoryCountDialogue::OnTalkComplete()
{
    CompleteMission();
    if (Data.decrement)
        context().inventory.AddItem(*Data.item, -Data.count);
}

} // namespace game::Missions
