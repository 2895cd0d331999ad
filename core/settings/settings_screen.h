#pragma once

#include "core/settings/options_widget.h"
#include "core/settings/settings_data.h"
#include "core/time/time_scale_provider.h"
#include "flow/event_machine.h"

namespace game
{

class AbstractRunnable;
class ConfigProvider;
class SettingsProvider;

struct OptionWidgetOutput
{
    REFLECTED(OptionWidgetOutput)
    Handle<Label> title;
    Handle<Label> description;
};

/// Where the player changes his settings. Each choice holds at once.
class SettingsScreen : public Component
{
    REFLECTED(SettingsScreen)
public:
    void Init(SettingsProvider& provider, SettingsShowContext showContext, ConfigProvider& configProvider);
    /// The game stands still behind the screen.
    void Hold(TimePause pause) { _pause = std::move(pause); }
    void ReleaseTime() { _pause.End(); }
    void InitStartValues();
    void UpdateOutputsLanguage();
    /// Closes the screen; its own controls call it.
    void OnHideComplete();
    static std::string GetVersionText();

    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }
    void WhenDestroyed() override { ReleaseTime(); }
    void WhenStarted() override;

    Event<> OnCloseEvent;

private:
    Routine Showing();
    void OnQuality(int index);
    void OnFPS(int index);
    void OnLanguage(int index);
    void OnShadows(int index);
    void OnPostprocess(int index);
    void OnSensitivity(float value);
    void OnQuit();
    void OnDebugger();
    void OnConfigUpdated();
    void WriteQuality();
    void WriteFPS();
    void WriteShadows();
    void WritePostprocess();

    Handle<AbstractRunnable> _show;
    Handle<Slider> _sensitivitySlider;
    Handle<OptionsWidget> _qualityOptions;
    Handle<OptionsWidget> _fpsOptions;
    Handle<OptionsWidget> _languageOptions;
    Handle<OptionsWidget> _shadowsOptions;
    Handle<OptionsWidget> _postprocessOptions;
    OptionWidgetOutput _qualityOutput;
    OptionWidgetOutput _fpsOutput;
    Handle<Label> _sensitivityOutputText;
    Handle<Label> _shadowsOutputTitle;
    Handle<Label> _postprocessOutputTitle;
    Handle<Label> _languageTitle;
    Handle<Image> _languageIcon;
    Handle<Button> _quitButton;
    Handle<Button> _debuggerButton;
    Handle<Label> _configVersion;

    SettingsProvider* _provider = nullptr;
    SettingsData* _data = nullptr;
    bool _isVisible = false;
    TimePause _pause;
    Subscriptions _listeners;
};

} // namespace game
