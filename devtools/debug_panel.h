#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

#include <string>

namespace platform
{
class Button;
class Label;
class Light;
class ScrollView;
class Slider;
class TextInput;
class Toggle;
class Volume;
} // namespace platform

namespace game
{

class CameraLook;
class InventorySettings;
class ProviderContainer;

/// A slider whose label tells its value.
class DebugSettingsSlider
{
    REFLECTED(DebugSettingsSlider)
public:
    Handle<Slider> slider;
    Handle<Label> label;

    /// The label shows the value divided.
    void Init(const Life& life, float value, float divider);

private:
    void OnValueChanged(float value);

    /// Of the label, as authored.
    std::string _originalText;
    float _divider = 1;
};

/// The developers' panel: how the player is sorted, cheats, and the city's light. It works on the city that it is added to.
class DebugPanel : public Component
{
    REFLECTED(DebugPanel)
public:
    Handle<ScrollView> scrollRect;
    /// Hidden until Show.
    Handle<Object> content;
    // Those of the city, unless the scene names others.

    Handle<Volume> volume;
    Handle<Light> sunLight;
    Handle<Light> backLight;

    DebugSettingsSlider sunLightIntensity;
    DebugSettingsSlider sunLightWhiteness;
    DebugSettingsSlider backLightIntensity;
    DebugSettingsSlider backLightWhiteness;
    DebugSettingsSlider contrast;
    DebugSettingsSlider exposure;
    DebugSettingsSlider sensitivity;
    Handle<Toggle> sunToggle;
    Handle<Toggle> backToggle;
    Handle<Toggle> exposureToggle;
    Handle<Toggle> contrastToggle;

    InventorySettings* inventorySettings = nullptr;
    Handle<TextInput> moneyInputField;
    Handle<Label> currentLanguageText;
    Handle<Label> statsText;
    Handle<Label> segmentationStats;
    Handle<Label> advertsStats;
    Handle<TextInput> userIdInputField;
    Handle<Button> wantedLevelUpButton;
    Handle<Button> dailyQuestsCheckupButton;
    Handle<Button> dailyQuestsCheckupAllButton;
    Handle<Button> dailyQuestsRestoreButton;
    Handle<Button> dailyQuestsExpireTimerButton;
    Handle<Button> dailyQuestsIncrementFirstButton;
    Handle<Button> dailyQuestsCompleteFirstButton;
    Handle<Button> dailyQuestsCompleteAllButton;
    Handle<Button> dailyQuestsNextLevelButton;
    Handle<Button> battlePassWipeDataButton;
    Handle<Button> missionComplete;
    Handle<Button> missionFail;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

    void Show();

    // For the panel's layout.

    void OnRestart();
    void OnAddMoney();
    void OnCopyUserId();
    void OnNextLanguage();
    void OnPreviousLanguage();
    void OnRateUs();
    void OnUnlockBp();
    void OnSaveGame();
    void OnClearGame();

private:
    void InitSliders();
    void InitToggles();
    void ListenToControls();
    void PopulateUserStats();
    void PopulateSegmentStats();
    void PopulateAdvertsStats();
    void OnUpdateLanguage();
    void OnUpdateCurrentSegment();

    // Only in the city.

    void OnWantedLevelUp();
    void OnDailyQuestsCheckup();
    void OnDailyQuestsAll();
    void OnDailyQuestsRestore();
    void OnDailyQuestsExpireTimer();
    void OnDailyQuestsCompleteAll();
    void OnDailyQuestsNextLevel();
    void OnBattlePassWipe();
    void OnMissionComplete();
    void OnMissionFail();

    void OnDailyQuestsIncrementFirst();
    void OnDailyQuestsCompleteFirst();

    ProviderContainer* _services = nullptr;
    Handle<CameraLook> _cameraLook;
    Subscriptions _listeners;
};

} // namespace game
