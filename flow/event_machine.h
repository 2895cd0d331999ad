/*
 * Passes news from senders to listeners that do not know each other: a sender calls a Fire
 * operation, which raises the matching event with the arguments it was given. Most events are
 * members of the hub. Failure and success notices, mountain visits and the opening of the map run
 * through channels of an asset instead. Listeners reach the first three of these through the hub,
 * which hands out a silent event where a channel is unset, so they can subscribe without a check.
 */
#pragma once

#include "core/saving/result_records.h"
#include "core/word_ids.h"
#include "navigation/objective/target_item.h"
#include "platform/base/events.h"
#include "platform/data/channels.h"
#include "platform/data/phrase.h"

#include <cstdint>
#include <string>
#include <tuple>

namespace game
{

// Declarations are enough, since the hub passes these types only by pointer or reference. A
// listener that looks inside one needs its full header.
class BaseNotificationPresenter;
class FoodItem;
class ISkinData;
class ItemObject;
class NonConsumableObject;
class ProductItemData;
class UniteShopCategoryData;
struct PaymentInfo;

// Travels with OnSettingsShow, so that one listener can treat the two places differently.
ENUMERATION(SettingsShowContext, MainMenu, Gameplay)

/// Carries a notice for the player.
CHANNEL(NoticeChannel, Phrase)

/// The events that scene components raise and hear through assets.
class EventsSettings : public Asset
{
    REFLECTED(EventsSettings)
public:
    // Each channel may be null: firing it then does nothing, and hearing it through the hub yields
    // an event that stays silent.
    NoticeChannel* onFailNotifyEvent = nullptr;
    NoticeChannel* onSuccessNotifyEvent = nullptr;
    /// With the id of the place.
    TextChannel* onVisitMountain = nullptr;
    // The hub raises this one but gives no view of it, so a listener has to subscribe to the
    // channel itself.
    VoidChannel* onMapOpenEvent = nullptr;
};

// Passed by value through the event, so a listener can keep its own copy while a routine waits.
struct MessageBubbleData
{
    /// Above whom the bubble is shown.
    Handle<Object> Transform;
    /// Seconds.
    float Duration = 0;
};

struct PositionData
{
    Vector3 Position;
    Quaternion Rotation;
};

struct SkinCustomizationStartData
{
    // The namespace is needed because the member has the same name as its type; without it the
    // name would change its meaning within the struct.
    game::PositionData PositionData;
};

/// The game-wide event hub: screens, handlers, services and analytics hear of each other here and nowhere else. It lives
/// for the whole run, holds nothing and decides nothing. Only its own Fire… operations raise its events.
class EventMachine
{
    // Names the hub as owner of the event, so that its members can raise what others may only
    // hear.
    template <class... Payload>
    using HubEvent = OwnedEvent<EventMachine, Payload...>;
    using Text = std::string;

public:
    // Both are kept by reference and must outlive the hub. The channels are read from the settings
    // at each call, not copied here.
    EventMachine(Game& game, EventsSettings& settings) : _game(game), _settings(settings) {}

    // ---- Notices and messages

    EventView<Phrase>& OnFailNotify() { return Hear(_settings.onFailNotifyEvent); }
    // Looks up the phrase and hands it to the overload below, so both end in the same channel.
    void FireFailNotify(WordIDs text);
    void FireFailNotify(const Phrase& text);
    void FireNotEnoughMoney();
    EventView<Phrase>& OnSuccessNotify() { return Hear(_settings.onSuccessNotifyEvent); }
    void FireSuccessNotify(WordIDs text);
    void FireSuccessNotify(const Phrase& text);
    // Has no Fire operation here: the event is raised through the channel itself.
    EventView<Text>& OnMountainVisit() { return Hear(_settings.onVisitMountain); }
    void FireOpenMap();

    HubEvent<Phrase> OnQuickMessage;
    void FireQuickMessage(const Phrase& text) { OnQuickMessage.Raise(text); }
    HubEvent<Phrase, const Sprite*> OnQuickMessageWithIcon;
    void FireQuickMessageWithIcon(const Phrase& text, const Sprite* icon) { OnQuickMessageWithIcon.Raise(text, icon); }
    HubEvent<MessageBubbleData> OnMessageBubble;
    void FireMessageBubble(const Handle<Object>& transform, float duration)
    {
        // The braces fill MessageBubbleData in the order of its fields, so those must stay
        // transform first, duration second.
        OnMessageBubble.Raise({transform, duration});
    }
    HubEvent<Text> OnSimpleEvent;
    // One event serves all names, so a listener has to compare the name before it reacts.
    void FireSimpleEvent(const Text& eventName) { OnSimpleEvent.Raise(eventName); }

    // ---- Windows, menus and clicks

    HubEvent<Text> OnButtonClicked;
    // The title goes out unchanged, unlike that of FireControlClick.
    void FireButtonClick(const Text& title) { OnButtonClicked.Raise(title); }
    /// Arrives on the same event, told apart by its prefix.
    void FireControlClick(const Text& title);
    HubEvent<Text> OnMenuViewed;
    void FireMenuView(const Text& title) { OnMenuViewed.Raise(title); }
    HubEvent<Text> OnWindowShow;
    void FireWindowShow(const Text& name) { OnWindowShow.Raise(name); }
    HubEvent<Text> OnWindowClose;
    void FireWindowClose(const Text& name) { OnWindowClose.Raise(name); }
    HubEvent<SettingsShowContext> OnSettingsShow;
    void FireSettingsShow(SettingsShowContext context) { OnSettingsShow.Raise(context); }
    HubEvent<> OnGiftsShow;
    void FireGiftsShow() { OnGiftsShow.Raise(); }
    HubEvent<Text> OnDailyQuestsShow;
    void FireDailyQuestsShow(const Text& caller) { OnDailyQuestsShow.Raise(caller); }
    HubEvent<> OnMissionWidgetClicked;
    void FireMissionWidgetClicked() { OnMissionWidgetClicked.Raise(); }
    HubEvent<> OnSubmissionWidgetClicked;
    void FireSubmissionWidgetClicked() { OnSubmissionWidgetClicked.Raise(); }
    HubEvent<BaseNotificationPresenter*> OnNotificationShowed;
    // The pointer is passed on unchecked; a listener must not assume that it is set.
    void FireNotificationShowed(BaseNotificationPresenter* presenter) { OnNotificationShowed.Raise(presenter); }

    // ---- Shop, offers, rent and grants

    HubEvent<UniteShopCategoryData*, Text> OnShopShow;
    void FireShopShow(UniteShopCategoryData* category, const Text& source) { OnShopShow.Raise(category, source); }
    HubEvent<ProductItemData*, Text> OnShopProductShow;
    void FireShopProductShow(ProductItemData* product, const Text& source) { OnShopProductShow.Raise(product, source); }
    HubEvent<UniteShopCategoryData*> OnShopCategoryChanged;
    void FireShopCategoryChanged(UniteShopCategoryData* category) { OnShopCategoryChanged.Raise(category); }
    HubEvent<ProductItemData*> OnShopProductChanged;
    void FireShopProductChanged(ProductItemData* product) { OnShopProductChanged.Raise(product); }
    HubEvent<ProductItemData*, Text> OnShopOffer;
    // Shop and main menu offers carry the same payload and differ only in the event they arrive
    // on, so a listener for both has to subscribe twice.
    void FireShopOfferAction(ProductItemData* product, const Text& action) { OnShopOffer.Raise(product, action); }
    HubEvent<ProductItemData*, Text> OnMainMenuOffer;
    void FireMainMenuOfferAction(ProductItemData* product, const Text& action)
    {
        OnMainMenuOffer.Raise(product, action);
    }
    HubEvent<Text, Text> OnRentOfferAction;
    // Both arguments are text, so swapping them still compiles. The action comes first, the item
    // second.
    void FireRentOfferAction(const Text& action, const Text& item) { OnRentOfferAction.Raise(action, item); }
    HubEvent<Text> OnRentOfferExtended;
    void FireRentOfferExtended(const Text& item) { OnRentOfferExtended.Raise(item); }
    HubEvent<ISkinData*> OnSkinPurchased;
    void FireSkinPurchased(ISkinData* skinData) { OnSkinPurchased.Raise(skinData); }
    HubEvent<int> OnHealthPurchased;
    void FireHealthPurchased(int amount) { OnHealthPurchased.Raise(amount); }
    HubEvent<FoodItem*> OnFoodPurchased;
    void FireFoodPurchased(FoodItem* item) { OnFoodPurchased.Raise(item); }
    HubEvent<const PaymentInfo&> OnServicePayed;
    // Handed on by reference. A listener that needs the payment after its call returns has to copy
    // it.
    void FireServicePayed(const PaymentInfo& paymentInfo) { OnServicePayed.Raise(paymentInfo); }
    HubEvent<int> OnBattlePassLevelPurchaseEvent;
    void FireBattlePassLevelPurchase(int count) { OnBattlePassLevelPurchaseEvent.Raise(count); }
    HubEvent<> OnDiscountDiamondReceived;
    void FireDiscountDiamondReceived() { OnDiscountDiamondReceived.Raise(); }
    HubEvent<> OnDiscountTriggerActivated;
    void FireDiscountActivated() { OnDiscountTriggerActivated.Raise(); }

    // ---- Items, loot and meme cards

    HubEvent<ItemObject*, int> OnItemPicked;
    void FireItemPicked(ItemObject* item, int amount) { OnItemPicked.Raise(item, amount); }
    HubEvent<ItemObject*, int> OnMissionItemPicked;
    // Independent of FireItemPicked: neither raises the other's event, so a sender that wants both
    // heard must call both.
    void FireMissionItemPicked(ItemObject* item, int amount) { OnMissionItemPicked.Raise(item, amount); }
    HubEvent<const LootData&> OnLootPresent;
    // Also by reference, and valid for certain only during the call.
    void FireLootPresent(const LootData& data) { OnLootPresent.Raise(data); }
    HubEvent<NonConsumableObject*> OnMemeCardPicked;
    void FireMemeCardPicked(NonConsumableObject* card) { OnMemeCardPicked.Raise(card); }
    HubEvent<> OnMemeShowCollection;
    void FireMemeShowCollection() { OnMemeShowCollection.Raise(); }
    HubEvent<NonConsumableObject*> OnMemeShowCard;
    void FireMemeShowCard(NonConsumableObject* card) { OnMemeShowCard.Raise(card); }

    // ---- Phone camera and skin customisation

    HubEvent<> OnSelfieCameraToggle;
    void FireSelfieCameraToggle() { OnSelfieCameraToggle.Raise(); }
    HubEvent<float> OnSelfieCameraZoomChanged;
    void FireSelfieCameraZoom(float zoom) { OnSelfieCameraZoomChanged.Raise(zoom); }
    void FireSelfieCameraPhoto() { _onSelfieCameraPhoto.Raise(); }
    HubEvent<SkinCustomizationStartData> OnSkinCustomizationStarted;
    // The two skin customisation events are not paired by the hub; a start without a finish goes
    // unnoticed here.
    void FireSkinCustomizationStart(const SkinCustomizationStartData& data) { OnSkinCustomizationStarted.Raise(data); }
    HubEvent<> OnSkinCustomizationFinished;
    void FireSkinCustomizationFinish() { OnSkinCustomizationFinished.Raise(); }

    // ---- Jobs, objectives and timers

    HubEvent<const OrderCompleteData&> OnOrderComplete;
    void FireOrderComplete(const OrderCompleteData& data) { OnOrderComplete.Raise(data); }
    HubEvent<> OnOrderQuitRequested;
    // Raises the request only. The acceptance below is a separate call, and the hub does not check
    // that a request came before it.
    void FireOrderRequestQuit() { OnOrderQuitRequested.Raise(); }
    HubEvent<> OnOrderQuitAccepted;
    void FireOrderAcceptQuit() { OnOrderQuitAccepted.Raise(); }
    /// Null when there is nothing left to do.
    HubEvent<const TargetItemPtr&> OnTargetChanged;
    // Null is passed on like any target, so listeners must test it before use.
    void FireTargetChanged(const TargetItemPtr& target) { OnTargetChanged.Raise(target); }
    HubEvent<> OnTargetChooseDefault;
    void FireTargetChooseDefault() { OnTargetChooseDefault.Raise(); }
    HubEvent<Text, float> OnTargetTimerUpdated;
    // Remaining time is a float here and may hold fractions of a second, while the timer events
    // below carry whole seconds in 64 bits.
    void FireTargetTimerUpdated(const Text& id, float remainingSeconds)
    {
        OnTargetTimerUpdated.Raise(id, remainingSeconds);
    }
    HubEvent<Text, std::int64_t> OnTimerStarted;
    // The id ties the started, updated and stopped events of one timer together. The hub keeps no
    // list of timers, so it accepts these calls in any order and for any id.
    void FireTimerStarted(const Text& id, std::int64_t remainingSeconds) { OnTimerStarted.Raise(id, remainingSeconds); }
    HubEvent<Text, std::int64_t> OnTimerUpdated;
    void FireTimerUpdated(const Text& id, std::int64_t remainingSeconds) { OnTimerUpdated.Raise(id, remainingSeconds); }
    HubEvent<Text> OnTimerStopped;
    void FireTimerStopped(const Text& id) { OnTimerStopped.Raise(id); }
    HubEvent<Text, int> OnTimerCounterUpdated;
    void FireTimerCounterUpdated(const Text& id, int count) { OnTimerCounterUpdated.Raise(id, count); }
    /// With whether it had reached its maximum.
    HubEvent<Text, bool> OnTimerCounterRemoved;
    // The flag lets a listener tell a full counter from one taken away early, without remembering
    // the last count.
    void FireTimerCounterRemoved(const Text& id, bool isMax) { OnTimerCounterRemoved.Raise(id, isMax); }

    // ---- Prison, hospital, respawn and travel

    HubEvent<Text, int, int> OnImprisonment;
    // Price and balance are both int and would swap without an error: the price comes first.
    void FireImprisonment(const Text& place, int price, int balance) { OnImprisonment.Raise(place, price, balance); }
    HubEvent<Text, Text> OnExitOptionSelected;
    // Place first, then option; both are text, and the same order holds for the placement below.
    void FireExitOptionSelected(const Text& place, const Text& option) { OnExitOptionSelected.Raise(place, option); }
    HubEvent<Text, Text> OnExitPlacementSelected;
    void FireExitPlacementSelected(const Text& place, const Text& placement)
    {
        OnExitPlacementSelected.Raise(place, placement);
    }
    HubEvent<> OnImmortalityStarted;
    void FireImmortalityStarted() { OnImmortalityStarted.Raise(); }
    HubEvent<Vector3, Quaternion, Text> OnPlayerFastTravel;
    // Only announces the travel; moving the player is left to whoever listens.
    void FirePlayerFastTravel(Vector3 position, Quaternion rotation, const Text& placement)
    {
        OnPlayerFastTravel.Raise(position, rotation, placement);
    }
    HubEvent<Text> OnPlayerFastTravelVisible;
    void FirePlayerFastTravelVisible(const Text& placement) { OnPlayerFastTravelVisible.Raise(placement); }

    // ---- Progression notices

    HubEvent<> OnQuestsCreatedNotification;
    // Like the two reward notices below, it carries no data, so a listener has to fetch the
    // current state itself.
    void FireQuestsCreatedNotification() { OnQuestsCreatedNotification.Raise(); }
    HubEvent<> OnQuestsRewardsNotification;
    void FireQuestsRewardsNotification() { OnQuestsRewardsNotification.Raise(); }
    HubEvent<> OnBattlePassRewardsNotification;
    void FireBattlePassRewardsNotification() { OnBattlePassRewardsNotification.Raise(); }

private:
    // Gives listeners one kind of view whether or not the channel is set. Unset channels with the
    // same payload share one silent event.
    template <class Payload>
    EventView<Payload>& Hear(ChannelOf<Payload>* channel)
    {
        return channel ? channel->OnRaised() : std::get<Event<Payload>>(_unset);
    }

    Game& _game;
    EventsSettings& _settings;
    /// Stands for every channel that the data leaves unset.
    std::tuple<Event<Text>, Event<Phrase>> _unset;
    /// Raised for a photo; nobody outside hears it.
    HubEvent<> _onSelfieCameraPhoto;
};

} // namespace game
