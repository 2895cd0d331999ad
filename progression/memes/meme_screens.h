#pragma once

#include "core/names.h"
#include "platform/interface/scroll_view.h"
#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

class EventMachine;
class MemesHintController;
class MemesProvider;
class NonConsumableObject;

/// Part of the photo cards' screen that comes and goes by itself.
class MemeSubScreen : public Component
{
    REFLECTED(MemeSubScreen)
public:
    /// From the moment it comes until it has gone.
    bool isOpen() const { return _isOpen; }
    /// At once, without a word.
    void Close();

    Event<> OnChangedEvent;

    Handle<Button> closeButton;
    Handle<AbstractRunnable> hide;

protected:
    void Open(AbstractRunnable& runnable);
    /// Once for each opening, whatever is pressed while it leaves.
    bool StartHiding();
    /// After its way out.
    virtual void OnClosed() {}
    void ListenToHide();

    Subscriptions _listeners;

private:
    void OnHideComplete();

    bool _isOpen = false;
    bool _isLeaving = false;
};

/// One card, large.
class MemeCard : public MemeSubScreen
{
    REFLECTED(MemeCard)
public:
    Handle<Image> image;
    Handle<Label> title;
    Handle<Label> description;
    Handle<Label> counter;
    /// For a find, and for a look at the collection.
    Handle<AbstractRunnable> show;
    Handle<AbstractRunnable> showExplorer;

    void Init(MemesProvider& provider) { _provider = &provider; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void Show(const NonConsumableObject& card);
    void ShowFromExplorer(const NonConsumableObject& card);
    void Prepare(const NonConsumableObject& card);
    void Hide();

    MemesProvider* _provider = nullptr;
};

/// A card in the list.
class MemeCardItem : public Component
{
    REFLECTED(MemeCardItem)
public:
    Handle<Label> orderText;
    Handle<Image> image;
    Handle<Label> titleText;
    /// Seen on what is not found yet.
    Handle<Object> lockedText;
    Handle<Button> viewButton;

    void Init(EventMachine& eventMachine, int order, NonConsumableObject& card, bool unlocked);

private:
    Subscription _click;
};

/// All cards, those that are found first.
class MemeCardsList : public MemeSubScreen
{
    REFLECTED(MemeCardsList)
public:
    Handle<ScrollView> scrollRect;
    Handle<Object> list;
    Handle<Button> hintButton;
    Handle<AbstractRunnable> show;
    Handle<AbstractRunnable> showSilent;

    void Init(MemesProvider& provider, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void PrepareView();
    void Hide();
    void OnClosed() override;

    MemesProvider* _provider = nullptr;
    EventMachine* _eventMachine = nullptr;
};

/// The photo cards: one of them, the list of all, or the one before the other.
class MemesScreen : public Component
{
    REFLECTED(MemesScreen)
public:
    Handle<Canvas> canvas;
    Handle<MemeCard> card;
    Handle<MemeCardsList> list;

    void Init(MemesProvider& provider, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners();
    void WhenDisabled() override;

private:
    void UpdateCanvas() { canvas->SetEnabled(card->isOpen() || list->isOpen()); }

    Subscriptions _listeners;
};

/// How long the hint to a card still lasts.
class MemeWidget : public Component
{
    REFLECTED(MemeWidget)
public:
    Handle<Object> memeTimer;
    Handle<Label> timerText;

    void Init(MemesHintController& hints) { _hints = &hints; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnHintTimeUpdated(float remainingSeconds);

    MemesHintController* _hints = nullptr;
    Subscriptions _listeners;
};

} // namespace game
