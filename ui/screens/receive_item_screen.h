#pragma once

#include "core/saving/result_records.h"
#include "core/time/time_scale_provider.h"
#include "flow/inventory/inventory_object.h"
#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

#include <deque>

namespace game
{

class AdvertsProvider;
class EventMachine;
class FadeScreen;
class InventoryMachine;

/// The card that shows what the player was given; the game stands still behind it.
class ReceiveItemScreen : public Component
{
    REFLECTED(ReceiveItemScreen)
public:
    static constexpr const char* WindowName = "receive_item";

    void Init(InventoryMachine& inventoryMachine, EventMachine& eventMachine, TimeScaleProvider& timeScale,
              AdvertsProvider& adverts);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }
    void WhenDestroyed() override { ReleasePause(); }

    /// Catches the touches around the card, from the first frame on.
    Handle<Object> shade;
    /// The card waits until nothing wipes over the game.
    Handle<FadeScreen> cover;
    Handle<Label> title;
    Handle<Label> rewardText;
    Handle<Image> rewardIcon;
    Handle<Button> continueButton;
    Handle<Button> claimButton;
    Handle<Button> claimBonusButton;
    Handle<Label> claimBonusText;
    Handle<AbstractRunnable> show;
    Handle<AbstractRunnable> hide;

private:
    struct Card
    {
        WordIDs caption = NoText;
        Phrase text;
        const Sprite* icon = nullptr;
        // Of loot.
        bool withBonus = false;
        int multiplier = 1;
        std::string bonusPlacement;
        std::function<void()> onComplete;
        std::function<void()> onCompleteWithBonus;
        std::function<void()> onUnseen;
    };
    void Show(Card card);
    void Open();
    /// The first of those that wait.
    void Present();
    void OnSlotCreated(const InventorySlotPtr& slot);
    void OnMissionItemPicked(ItemObject& item, int amount);
    void OnLootPresent(const LootData& loot);
    /// Whatever waits is given before the scene goes.
    void OnLeaving();
    void ReleasePause() { _pause.End(); }
    void Close();
    void CloseWithBonus();
    void Finish(bool withBonus);

    InventoryMachine* _inventoryMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    TimeScaleProvider* _timeScale = nullptr;
    AdvertsProvider* _adverts = nullptr;
    /// Of all cards together.
    TimePause _pause;
    /// The first is on the screen, or comes when the cover is gone.
    std::deque<Card> _cards;
    Subscriptions _listeners;
    Subscriptions _clicks;
};

} // namespace game
