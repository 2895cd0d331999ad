#pragma once

#include "core/word_ids.h"
#include "flow/damage/pool_handler.h"
#include "platform/interface/ui_effects.h"
#include "ui/overlays/running_effects.h"
#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/popups.h"

namespace platform
{
class FeedbackPlayer;
}

namespace game
{

class EventMachine;
class GameMachine;
class MemeInfo;
class MissionsHandler;
class PaycheckHandler;
class PlayerMachine;
class SaveMachine;
struct MissionReward;

/// A red light that comes and goes over everything.
struct WantedEffect
{
    REFLECTED(WantedEffect)
    Handle<Image> image;
    Handle<Gradient> gradient;
    Handle<FeedbackPlayer> feedbacks;
    float startDelay = 0;
    float alphaDuration = 0.35f;
    float alphaDelay = 0.1f;
    float startAngle = 0;
    float finishAngle = 360;
    int repeatCount = 2;
    float maxAlpha = 0.3f;
};

/// Something that moves in, stays for a while and moves out again, while it rocks and its colours turn.
struct BannerEffect
{
    REFLECTED(BannerEffect)
    Handle<Element> banner;
    /// What rocks; the banner itself when unset.
    Handle<Element> rocks;
    Handle<Gradient> gradient;
    Handle<FeedbackPlayer> feedbacks;
    float inDuration = 0.5f;
    float holdDuration = 2;
    float outDuration = 0.4f;
    // Degrees, and seconds from one to the other.
    float minRotation = -5;
    float maxRotation = 5;
    float rotationDuration = 3;
    Ease rotationEase = Ease::InOut;
    float minGradientRotation = 0;
    float maxGradientRotation = 360;
    float gradientRotationDuration = 3;
};

/// An edge of the screen from which a picture looks in.
struct MemeEffectPosition
{
    REFLECTED(MemeEffectPosition)
    Vector2 InPosition;
    /// Outside.
    Vector2 OutPosition;
    /// Along the edge it comes somewhere else each time: up and down, or to both sides.
    bool IsVerticalAxis = false;
    float MaxAxisOffset = 0;
    float MinAxisOffset = 0;
};

/// A short text that grows out of one place and shrinks away in another.
struct NotifyEffect
{
    REFLECTED(NotifyEffect)
    Handle<Element> inStartPosition;
    Handle<Element> inFinishPosition;
    Handle<Element> outFinishPosition;
    float inDuration = 0.25f;
    float holdDuration = 1.6f;
    float outDuration = 0.25f;
    float inStartSize = 0.2f;
    float inFinishSize = 1;
    float outFinishSize = 0.1f;
};

/// The overlay on which short effects play over the game: alarms, banners, marks and messages.
class EffectsScreen : public Component
{
    REFLECTED(EffectsScreen)
public:
    void Init(GameMachine& gameMachine, PlayerMachine& playerMachine, SaveMachine& saveMachine,
              EventMachine& eventMachine, MissionsHandler& missionsHandler, PaycheckHandler& paycheckHandler);
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

    // By hand, for what others show on the canvas. A second call of DisableCanvas changes nothing.

    void EnableCanvas();
    void DisableCanvas();

    /// The call comes a little before the banner leaves.
    void BustedEffect(std::function<void()> onComplete = {});
    void KilledEffect(std::function<void()> onComplete = {});
    /// Takes the banner away at once; its call does not come any more.
    void StopFailedEffect() { _failed.Stop(); }

    /// Nothing while another picture is shown.
    void OnMemeEffect(MemeInfo* meme);

    /// Pays what the mission that closes has earned: once for each closing.
    void OnMissionClosingPayReward();

private:
    void Listen();
    void Restart(RoutineHandle& running, Routine effect);
    /// From its beginning, also while it runs.
    static void Restart(AbstractRunnable& runnable);
    void FollowRunnable(AbstractRunnable& runnable);

    void OnWanted() { Restart(_alarm, Alarm()); }
    void OnWantedLevelUpdated(int level);
    void OnVanished() { Restart(_vanishedRun, Vanish()); }
    void OnSaveAll() { Restart(_saved, Saved()); }
    void OnAutoSave();
    void OnFailNotify(const Phrase& text);
    void OnSuccessNotify(const Phrase& text);
    void OnQuickMessage(const Phrase& text);
    void OnQuickMessageWithIcon(const Phrase& text, const Sprite* icon);
    void OnDiscountDiamondReceived() { Restart(*_discountRunnable); }
    void OnDiscountShown();
    void OnPresentProperty() { Restart(*_showPropertyPurchased); }
    void OnMissionClosing(int index, const MissionReward& reward);
    void OnMissionFailed() { Restart(*_missionFailedShow); }

    Routine Alarm();
    Routine Vanish();
    Routine Fail(WordIDs text, const Sprite* picture, std::function<void()> onComplete);
    Routine Saved();
    Routine ShowMeme(const Sprite* picture);
    Routine Notify(PoolHandler<PopupText>& pool, Handle<PopupText> original, Handle<FeedbackPlayer> feedbacks,
                   Phrase text);
    Routine ShowQuickMessage(Handle<QuickMessageText> original, const Sprite* icon, Phrase text);
    /// The parts that all banners have in common.
    void Rock(RunningEffect& effect, const BannerEffect& banner) const;

    Handle<Object> _safeAreaTransform;
    WantedEffect _wanted;
    Handle<FeedbackPlayer> _starCollectedFeedbacks;

    BannerEffect _vanished;
    Handle<Label> _vanishedSubtitle;
    std::vector<WordIDs> _vanishedSubtitlesStrings;
    float _vanishedShakeDuration = 0.8f;
    /// Share of the screen's height.
    float _vanishedShakeIntensity = 0.01f;

    BannerEffect _busted;
    Handle<Image> _bustedMemeImage;
    Handle<Label> _bustedLabel;
    WordIDs _bustedText = NoText;
    WordIDs _killedText = NoText;
    const Sprite* _bustedSprite = nullptr;
    const Sprite* _killedSprite = nullptr;

    Handle<Image> _memeImage;
    std::vector<MemeEffectPosition> _memePositions;
    float _memeEffectInDuration = 0.5f;
    float _memeHoldDuration = 2;
    float _memeEffectOutDuration = 0.4f;

    BannerEffect _savedMark;
    /// Its tick, which springs up.
    Handle<Element> _savedCheck;
    Handle<Element> _savedStartPosition;
    Handle<Element> _savedFinishPosition;
    float _savedMinCheckSize = 0.3f;
    float _savedMaxCheckSize = 1;
    float _savedCheckSizingDuration = 1;

    NotifyEffect _notify;
    Handle<PopupText> _successPopup;
    Handle<PopupText> _failPopup;
    Handle<FeedbackPlayer> _successFeedbacks;
    Handle<FeedbackPlayer> _failFeedbacks;

    Handle<Object> _quickMessagesContainer;
    Handle<QuickMessageText> _quickMessagesIconTemplate;
    Handle<QuickMessageText> _quickMessagesTextTemplate;
    float _quickMessagesLifeTime = 3;
    float _quickMessagesHideTime = 0.3f;

    Handle<AbstractRunnable> _discountRunnable;
    Handle<AbstractRunnable> _showPropertyPurchased;
    Handle<AbstractRunnable> _missionClosingRewardShow;
    Handle<Label> _missionClosingRewardAmount;
    /// Beside money.
    Handle<Object> _missionClosingRewardIcon;
    Handle<AbstractRunnable> _missionFailedShow;
    Handle<AbstractRunnable> _autoSaveTrigger;

    GameMachine* _gameMachine = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    SaveMachine* _saveMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    MissionsHandler* _missionsHandler = nullptr;
    PaycheckHandler* _paycheckHandler = nullptr;

    std::shared_ptr<RunningEffects> _effects;
    int _heldByHand = 0;
    PoolHandler<PopupText> _successPool;
    PoolHandler<PopupText> _failPool;
    PoolHandler<QuickMessageText> _iconMessagePool;
    PoolHandler<QuickMessageText> _textMessagePool;
    // Of the moving banners, before any has moved.
    Vector2 _vanishedStart;
    Vector2 _bustedStart;
    int _missionIndex = 0;
    int _missionReward = 0;
    RoutineHandle _alarm;
    RoutineHandle _vanishedRun;
    RoutineHandle _failed;
    RoutineHandle _saved;
    RoutineHandle _meme;
    Subscriptions _listeners;
};

} // namespace game
