/*
 * Queues cards for received items and shows them one at a time while a single time pause holds the
 * game. Loot, temporary slots and picked mission items enter through Show; Open starts the first
 * card once the cover is clear, and Finish removes it and either presents the next or ends the
 * pause. When the scene is left or the game closes, waiting cards are dropped and their onUnseen
 * callbacks run instead. Init must precede AddListeners.
 */
#include "ui/screens/receive_item_screen.h"

#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/start/provider_container.h"
#include "core/start/scene_provider.h"
#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/game.h"
#include "ui/overlays/fade_screen.h"

namespace game
{

void ReceiveItemScreen::Init(InventoryMachine& inventoryMachine, EventMachine& eventMachine,
                             TimeScaleProvider& timeScale, AdvertsProvider& adverts)
{
    _inventoryMachine = &inventoryMachine;
    _eventMachine = &eventMachine;
    _timeScale = &timeScale;
    _adverts = &adverts;
}

void ReceiveItemScreen::AddListeners()
{
    _listeners.Add(_eventMachine->OnLootPresent, this, &ReceiveItemScreen::OnLootPresent);
    _listeners.Add(ProviderContainer::Instance->sceneProvider().OnLeavingEvent, this, &ReceiveItemScreen::OnLeaving);
    _listeners.Add(game().OnClosing, this, &ReceiveItemScreen::OnLeaving);
    // The phase itself is ignored, since Open checks the cover again. This brings up cards that
    // were queued while the cover was not clear.
    _listeners.Add(cover->OnPhaseChanged.Subscribe([this](FadePhase) { Open(); }));
    // With the setting off, loot cards still work, as their listeners are already added; slots and
    // picked items are no longer announced.
    if (!ConfigProvider::config()->ShowReceiveItemScreen)
        return;
    _listeners.Add(_inventoryMachine->state().OnCreatedEvent, this, &ReceiveItemScreen::OnSlotCreated);
    _listeners.Add(_eventMachine->OnMissionItemPicked.Subscribe(
        [this](ItemObject* item, int amount) { OnMissionItemPicked(*item, amount); }));
    // Rounds for a weapon that is not in his hands would change nothing on his screen.
    _listeners.Add(_eventMachine->OnItemPicked.Subscribe([this](ItemObject* item, int amount) {
        if (item->type == ItemType::Ammunition)
            OnMissionItemPicked(*item, amount);
    }));
}

void ReceiveItemScreen::WhenEnabled()
{
    _clicks.Add(continueButton->onClick, this, &ReceiveItemScreen::Close);
    _clicks.Add(claimButton->onClick, this, &ReceiveItemScreen::Close);
    _clicks.Add(claimBonusButton->onClick, this, &ReceiveItemScreen::CloseWithBonus);
}

void ReceiveItemScreen::Show(Card card)
{
    // Behind the loader nobody could close the card.
    if (ProviderContainer::Instance->sceneProvider().isLoading())
    {
        if (card.onUnseen)
            card.onUnseen();
        return;
    }
    // If a card is already up, Open returns at once because the pause is held, and the new card
    // waits for Finish to reach it.
    _cards.push_back(std::move(card));
    Open();
}

void ReceiveItemScreen::Open()
{
    if (_cards.empty() || _pause || cover->phase() != FadePhase::Clear)
        return;
    // Holding the pause also marks the screen as open, which keeps a second Open from presenting
    // the same card again.
    _pause = TimePause(*_timeScale);
    SetActive(shade, true);
    Present();
}

void ReceiveItemScreen::OnLeaving()
{
    ReleasePause();
    // The queue is emptied before the callbacks run, so a second call, say closing after leaving,
    // reports no card twice, and a callback that touches the queue cannot disturb this loop.
    for (const Card& card : std::exchange(_cards, {}))
    {
        if (card.onUnseen)
            card.onUnseen();
    }
}

void ReceiveItemScreen::Present()
{
    // Needs a non-empty queue; Open and Finish both check that before they call.
    const Card& card = _cards.front();
    title->SetText(Ln::Get(game(), card.caption));
    rewardText->SetText(card.text);
    rewardIcon->SetSprite(card.icon);
    // A card without a bonus has one button; with a bonus the player chooses between the plain
    // claim and the multiplied one.
    SetActive(continueButton, !card.withBonus);
    SetActive(claimButton, card.withBonus);
    SetActive(claimBonusButton, card.withBonus);
    claimBonusText->SetText(Strings::TakeX(game(), card.multiplier));
    show->Run();
    _eventMachine->FireWindowShow(WindowName);
}

void ReceiveItemScreen::OnSlotCreated(const InventorySlotPtr& slot)
{
    const ItemObject& item = slot->item();
    const bool isWeapon = dynamic_cast<const WeaponObject*>(&item);
    // Permanent slots and temporary items of other kinds get no card. A temporary weapon is
    // captioned as rented, a temporary vehicle as simply received.
    if (slot->IsTemporary() && (isWeapon || dynamic_cast<const VehicleObject*>(&item)))
        Show({isWeapon ? WordIDs::inventory_item_weapon_rent : WordIDs::inventory_item_got,
              item.GetNameTranslation(game()), item.itemIcon});
}

void ReceiveItemScreen::OnMissionItemPicked(ItemObject& item, int amount)
{
    // Stackable items only give a quick message with the amount, so picking them up does not stop
    // the game.
    if (item.stackable)
        _eventMachine->FireQuickMessageWithIcon(Strings::GetGain(amount, item.GetNameTranslation(game())),
                                                item.itemIcon);
    else
        Show({WordIDs::inventory_item_got, item.GetNameTranslation(game()), item.itemIcon});
}

void ReceiveItemScreen::OnLootPresent(const LootData& loot)
{
    // Filled by position, so the order must match the fields of Card.
    Show({WordIDs::inventory_item_got, loot.Title, loot.Icon, loot.HasBonus, loot.Multiplier, loot.Placement,
          loot.OnComplete, loot.OnCompleteWithBonus, loot.OnUnseen});
}

void ReceiveItemScreen::Close() { Finish(false); }

void ReceiveItemScreen::CloseWithBonus()
{
    if (_cards.empty())
        return;
    // The card stays at the front during the advert and is finished only from the callback. If
    // leaving has emptied the queue by then, Finish does nothing.
    _adverts->ShowRewarded(life(), _cards.front().bonusPlacement, [this] { Finish(true); });
}

void ReceiveItemScreen::Finish(bool withBonus)
{
    // A second press while the card leaves.
    if (_cards.empty())
        return;
    const Card card = std::move(_cards.front());
    _cards.pop_front();
    _eventMachine->FireWindowClose(WindowName);
    if (!_cards.empty())
    {
        // Goes past Open, which would refuse while the pause is held. With two cards queued,
        // closing the first shows the second under the same pause.
        Present();
    }
    else
    {
        ReleasePause();
        SetActive(shade, false);
        hide->Run();
    }
    // Runs last, when the queue and pause are settled, so a callback may cause a new card to be
    // shown.
    if (const std::function<void()>& complete = withBonus ? card.onCompleteWithBonus : card.onComplete)
        complete();
}

REFLECT(ReceiveItemScreen, Component)
{
    FIELDS(ReceiveItemScreen, cover, title, rewardText, rewardIcon, continueButton, claimButton, claimBonusButton,
           claimBonusText, shade, show, hide)
}

} // namespace game
