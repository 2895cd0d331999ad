#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/interface/widgets.h"

namespace game
{

class EventMachine;
class PaycheckHandler;
class PlayerHandler;
class PlayerMachine;

/// What one of the two cases shows: the hospital after a death, the prison after an arrest.
struct RespawnCase
{
    REFLECTED(RespawnCase)
    Handle<Label> respawnActionText;
    Handle<Label> respawnButtonText;
    Handle<Image> respawnIcon;
    /// The way on, with how long it is left to choose.
    Handle<Object> option;
    Handle<Slider> progress;
    Handle<Button> button;
};

/// Offers the player, who lies there or is being led away, to get up on the spot for an advert.
class RespawnScreen : public Component
{
    REFLECTED(RespawnScreen)
public:
    static constexpr const char* ButtonHospital = "hospital";
    static constexpr const char* ButtonPrison = "prison";
    /// Seconds in which the bar fills.
    static constexpr float HoldDuration = 6;

    void Init(PaycheckHandler& paycheckHandler, PlayerMachine& playerMachine, EventMachine& eventMachine,
              PlayerHandler& playerHandler);
    void ShowScreen(bool isPrison);
    void HideScreen();
    /// The bar is not full yet.
    bool IsChoosing() const { return _autoAcceptTween.running(); }
    void WhenEnabled() override;
    void WhenDisabled() override { _clicks.Clear(); }

    /// He wants to get up here.
    bool IsRespawnClicked() const { return _isRespawnClicked; }
    /// And has watched the advert to its end.
    bool IsRewardShowed() const { return _isRewardShowed; }

    /// He goes on to the hospital, or to prison if true.
    Event<bool> OnVariationButtonClicked;
    Event<> OnRewardShowed;

private:
    void OnRespawn();
    void OnGoOn();
    void OnCancelled();
    void OnRewarded();
    const char* place() const { return _isPrison ? ButtonPrison : ButtonHospital; }

    Handle<Canvas> _canvas;
    Handle<Button> _respawnButton;
    RespawnCase _hospital;
    RespawnCase _prison;

    PaycheckHandler* _paycheckHandler = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    bool _isPrison = false;
    bool _isRespawnClicked = false;
    bool _isRewardShowed = false;
    Tween _autoAcceptTween;
    Subscriptions _clicks;
};

} // namespace game
