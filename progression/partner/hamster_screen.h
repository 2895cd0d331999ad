#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

namespace platform
{
class FeedbackPlayer;
}

namespace game
{

class EventMachine;
class HamsterServiceData;

/// What both screens of the partner's promotion have.
class HamsterScreen : public Component
{
    REFLECTED(HamsterScreen)
public:
    Handle<Button> closeButton;
    Handle<Button> helpIconButton;
    Handle<Button> helpLinkButton;
    Handle<FeedbackPlayer> clickFeedbacks;
    Handle<FeedbackPlayer> openFeedbacks;

    void WhenDestroyed() override { OnRemovedEvent.Raise(); }

    Event<> OnRemovedEvent;
};

/// Makes a screen when it opens and takes it away when it closes, at the latest with the scene that it stands in.
class HamsterScreenPresenter
{
public:
    HamsterScreenPresenter(Game& game, const HamsterServiceData& data, EventMachine& events)
        : _game(game), _data(data), _events(events)
    {
    }
    HamsterScreenPresenter(const HamsterScreenPresenter&) = delete;
    virtual ~HamsterScreenPresenter() { Dispose(); }

    bool IsVisible() const { return _isVisible; }
    void Show();
    void Hide();
    /// The game ends: the screen goes, and nobody hears of it.
    void Dispose();

    Event<> OnShowEvent;
    Event<> OnHideEvent;

protected:
    /// Makes the screen and fills it.
    virtual HamsterScreen& Create() = 0;
    /// It is not visible any more.
    virtual void Release() {}

    Game& game() const { return _game; }
    const HamsterServiceData& data() const { return _data; }
    EventMachine& events() const { return _events; }
    Subscriptions& clicks() { return _clicks; }

private:
    void OnHelpIconClicked();
    void OnHelpLinkClicked();
    void OnShowHelp();

    Game& _game;
    const HamsterServiceData& _data;
    EventMachine& _events;
    Handle<HamsterScreen> _screen;
    bool _isVisible = false;
    Subscriptions _clicks;
    OwnLife _life;
};

} // namespace game
