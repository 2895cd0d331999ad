#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"
#include "core/settings/settings_data.h"
#include "flow/event_machine.h"

#include <functional>
#include <string>

namespace game
{

class AdMediationProvider;
class AdvertsProvider;
class ConfigProvider;
class SceneProvider;
class SettingsScreen;
class TimeScaleProvider;

/// The player's own settings: keeps them, puts them into force and opens their screen.
class SettingsProvider
{
public:
    static constexpr const char* ButtonGoToMainMenu = "settings_go_to_main_menu";

    SettingsProvider(Game& game, Storage<SettingsStorage>& storage, SettingsData& data,
                     AdvertsProvider& advertsProvider, SceneProvider& sceneProvider, ConfigProvider& configProvider,
                     AdMediationProvider& adMediationProvider);
    /// Puts what was saved into force.
    void Initialize(TimeScaleProvider& timeScale, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    SettingsData& GetData() const { return _data; }
    int GetFPS() const { return _storage.GetData()->fps; }
    float GetSensitivity() const { return _storage.GetData()->sensitivity; }
    // Those in force, which may not be kept.
    int GetQuality() const;
    bool GetShadowsState() const;
    bool GetPostprocessState() const;
    /// The code of the language in force when the player has chosen none.
    std::string GetLanguage() const;

    // Kept at once.

    void SetQuality(int level);
    void SetFPS(int frameRate);
    void SetSensitivity(float sensitivity);
    void SetShadowsState(bool state);
    void SetPostprocessState(bool state);
    void SetLanguage(const std::string& code);

    // In force, but not kept.

    void ChangeQuality(int level);
    void ChangeFrameRate(int frameRate);
    void ChangeSensitivity(float sensitivity) { OnSensitivityChanged.Raise(sensitivity); }
    void ChangeShadowsState(bool state);
    void ChangePostprocessState(bool state);
    void ChangeLanguage(const std::string& code);
    float GetFixedTimeStepByFrameRate(int frameRate) const;
    SupportedLanguages GetLanguageByCode(const std::string& code) const;

    /// One at a time; the game stands still meanwhile.
    void ShowSettings(SettingsShowContext context);
    void HideSettings();
    void ShowCloseSettingsInterstitial(const Life& owner, std::function<void()> onComplete);
    bool HasMainMenu() const;
    void QuitToMainMenu();
    void ShowDebugger();

    Event<int> OnQualityChanged;
    Event<float> OnFrameRateChanged;
    Event<float> OnSensitivityChanged;
    Event<bool> OnShadowsStateChanged;
    Event<bool> OnPostprocessStateChanged;
    Event<SupportedLanguages> OnLanguageChanged;

private:
    /// Somebody has chosen how the picture is, and be it as weak as a new record says.
    bool IsChosen() const;
    /// Nobody has: whoever can draw better than the weakest machine does.
    void Choose();
    template <class T>
    void Keep(T SettingsStorage::* field, const T& value);
    template <class T>
    void KeepPicture(T SettingsStorage::* field, const T& value);

    Game& _game;
    Storage<SettingsStorage>& _storage;
    SettingsData& _data;
    AdvertsProvider& _advertsProvider;
    SceneProvider& _sceneProvider;
    ConfigProvider& _configProvider;
    AdMediationProvider& _adMediationProvider;
    EventMachine* _eventMachine = nullptr;
    TimeScaleProvider* _timeScale = nullptr;
    Handle<SettingsScreen> _settingsScreen;
    Subscriptions _listeners;
};

} // namespace game
