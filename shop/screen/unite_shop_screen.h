#pragma once

#include "platform/effects/feedback.h"
#include "shop/screen/unite_pages.h"
#include "ui/widgets/item_amount_text_observer.h"

namespace game
{

/// Answers the player's hands, wherever products are shown.
class IInteractionFeedbacks
{
public:
    virtual ~IInteractionFeedbacks() = default;
    virtual void PlayClickFeedback() = 0;
    virtual void PlayPurchaseFeedback() = 0;
};

/// Hears who turns the model on the stage. Movements are in units of the interface.
class UniteSwipeController : public Component, public PointerListener
{
    REFLECTED(UniteSwipeController)
public:
    Event<> OnPointerDownEvent;
    Event<> OnPointerUpEvent;
    Event<Vector2> OnPointerDeltaEvent;

    void OnPointerDown(const Pointer&) override;
    void OnPointerDrag(const Pointer& pointer) override;
    void OnPointerUp(const Pointer&) override { Finish(); }
    bool Follows(Vector2) const override { return true; }
    /// Lets go of it.
    void WhenDisabled() override { Finish(); }

private:
    void Finish();

    bool _isPointerDown = false;
};

/// The whole shop. What its pages show comes from their presenters.
class UniteShopScreen : public Component, public IInteractionFeedbacks
{
    REFLECTED(UniteShopScreen)
public:
    /// Takes the strip of the top categories.
    Handle<Object> categories;
    Handle<UniteOffersScreen> offers;
    Handle<UniteCatalogScreen> catalog;
    Handle<UniteSkinsScreen> skins;
    Handle<UniteSpecialsScreen> specials;
    Handle<UnitePurchasesScreen> purchases;
    Handle<UniteLowBalanceMessage> lowBalanceWidget;
    Handle<Button> closeButton;
    Handle<AbstractRunnable> showRunnable;
    /// Leaves the screen switched off.
    Handle<AbstractRunnable> hideRunnable;
    /// Everything but the stage.
    Handle<Element> contentPanel;
    Handle<UniteSwipeController> swipeController;
    std::vector<Handle<ItemAmountTextObserver>> amountObservers;
    Handle<FeedbackPlayer> clickFeedback;
    Handle<FeedbackPlayer> purchaseFeedback;
    Handle<FeedbackPlayer> deficitFeedback;
    Handle<FeedbackPlayer> confirmFeedback;

    void PlayClickFeedback() override { clickFeedback->Play(); }
    void PlayPurchaseFeedback() override { purchaseFeedback->Play(); }
    void PlayDeficitFeedback() { deficitFeedback->Play(); }
    void PlayConfirmFeedback() { confirmFeedback->Play(); }

    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }
    void WhenDestroyed() override { OnObjectDestroyedEvent.Raise(); }
    Event<> OnCloseEvent;
    Event<> OnObjectDestroyedEvent;

private:
    Subscriptions _clicks;
};

} // namespace game
