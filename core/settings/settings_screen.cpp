#include "core/settings/settings_screen.h"

#include "core/configuration/config_provider.h"
#include "core/settings/settings_provider.h"
#include "core/texts/ln.h"
#include "platform/game.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{
namespace
{

/// The option that a widget shows; null when there are none.
template <class Option>
const Option* Chosen(const std::vector<Option>& options, const Handle<OptionsWidget>& widget)
{
    return options.empty() ? nullptr : &options[std::size_t(widget->GetIndex())];
}

} // namespace

void SettingsScreen::Init(SettingsProvider& provider, SettingsShowContext showContext, ConfigProvider& configProvider)
{
    _provider = &provider;
    _data = &provider.GetData();
    SetActive(_quitButton, showContext == SettingsShowContext::Gameplay && provider.HasMainMenu());
    InitStartValues();
    _show->SetStartState();
    configProvider.OnConfigUpdatedEvent.Add(this, &SettingsScreen::OnConfigUpdated);
}

void SettingsScreen::WhenEnabled()
{
    _listeners.Add(_qualityOptions->OnIndexChanged, this, &SettingsScreen::OnQuality);
    _listeners.Add(_fpsOptions->OnIndexChanged, this, &SettingsScreen::OnFPS);
    _listeners.Add(_languageOptions->OnIndexChanged, this, &SettingsScreen::OnLanguage);
    _listeners.Add(_shadowsOptions->OnIndexChanged, this, &SettingsScreen::OnShadows);
    _listeners.Add(_postprocessOptions->OnIndexChanged, this, &SettingsScreen::OnPostprocess);
    _listeners.Add(_sensitivitySlider->onValueChanged, this, &SettingsScreen::OnSensitivity);
    _listeners.Add(_quitButton->onClick, this, &SettingsScreen::OnQuit);
    _listeners.Add(_debuggerButton->onClick, this, &SettingsScreen::OnDebugger);
}

void SettingsScreen::WhenStarted() { StartRoutine(Showing()); }

Routine SettingsScreen::Showing()
{
    _isVisible = true;
    co_await NextFrame();
    _show->Run();
}

void SettingsScreen::InitStartValues()
{
    // The slider's range may move its value, which is then saved: first read what was.
    const float sensitivity = _provider->GetSensitivity();
    const int language = _data->GetLanguageOptionIndex(_provider->GetLanguage());
    const int shadows = _data->GetBoolOptionIndex(_provider->GetShadowsState());
    const int postprocess = _data->GetBoolOptionIndex(_provider->GetPostprocessState());
    const int fps = _data->GetFPSOptionIndex(_provider->GetFPS());
    _sensitivitySlider->SetWholeNumbers(true);
    _sensitivitySlider->SetRange(_data->sensitivity.min, _data->sensitivity.max);

    const auto set = [](const Handle<OptionsWidget>& widget, const auto& options, int index) {
        widget->SetCount(int(options.size()));
        if (!options.empty())
            widget->SetIndex(index);
    };
    set(_qualityOptions, _data->qualityOptions, _data->GetQualityOptionIndex(_provider->GetQuality()));
    set(_fpsOptions, _data->fpsOptions, fps);
    set(_languageOptions, _data->languageOptions, language);
    set(_shadowsOptions, _data->boolOptions, shadows);
    set(_postprocessOptions, _data->boolOptions, postprocess);
    OnConfigUpdated();
    _sensitivitySlider->SetValue(sensitivity);
    OnSensitivity(_sensitivitySlider->value());
}

void SettingsScreen::UpdateOutputsLanguage()
{
    WriteQuality();
    WriteFPS();
    WriteShadows();
    WritePostprocess();
}

void SettingsScreen::OnQuality(int index)
{
    _provider->SetQuality(_data->qualityOptions[std::size_t(index)].level);
    WriteQuality();
}

void SettingsScreen::OnFPS(int index)
{
    _provider->SetFPS(_data->fpsOptions[std::size_t(index)].fps);
    WriteFPS();
}

void SettingsScreen::OnLanguage(int index)
{
    const LanguageOption& option = _data->languageOptions[std::size_t(index)];
    _provider->SetLanguage(option.code);
    _languageTitle->SetText(Ln::Get(game(), option.title));
    _languageIcon->SetSprite(option.country);
    UpdateOutputsLanguage();
}

void SettingsScreen::OnShadows(int index)
{
    _provider->SetShadowsState(_data->boolOptions[std::size_t(index)].state);
    WriteShadows();
}

void SettingsScreen::OnPostprocess(int index)
{
    _provider->SetPostprocessState(_data->boolOptions[std::size_t(index)].state);
    WritePostprocess();
}

void SettingsScreen::OnSensitivity(float value)
{
    if (value != _provider->GetSensitivity())
        _provider->SetSensitivity(value);
    _sensitivityOutputText->SetText(std::to_string(RoundToInt(value)));
}

void SettingsScreen::WriteQuality()
{
    const QualityOption* const option = Chosen(_data->qualityOptions, _qualityOptions);
    if (!option)
        return;
    _qualityOutput.title->SetText(Ln::Get(game(), option->title));
    _qualityOutput.description->SetText(Ln::Get(game(), option->description));
}

void SettingsScreen::WriteFPS()
{
    const FPSOption* const option = Chosen(_data->fpsOptions, _fpsOptions);
    if (!option)
        return;
    _fpsOutput.title->SetText(std::to_string(option->fps));
    _fpsOutput.description->SetText(Ln::Get(game(), option->description));
}

void SettingsScreen::WriteShadows()
{
    if (const BoolOption* const option = Chosen(_data->boolOptions, _shadowsOptions))
        _shadowsOutputTitle->SetText(Ln::Get(game(), option->title));
}

void SettingsScreen::WritePostprocess()
{
    if (const BoolOption* const option = Chosen(_data->boolOptions, _postprocessOptions))
        _postprocessOutputTitle->SetText(Ln::Get(game(), option->title));
}

void SettingsScreen::OnQuit() { _provider->QuitToMainMenu(); }

void SettingsScreen::OnDebugger() { _provider->ShowDebugger(); }

void SettingsScreen::OnConfigUpdated() { _configVersion->SetText(GetVersionText()); }

std::string SettingsScreen::GetVersionText()
{
    return Format("ver. {0} ({1})", Process::version(), ConfigProvider::config()->Version);
}

void SettingsScreen::OnHideComplete()
{
    if (!_isVisible)
        return;
    _isVisible = false;
    _provider->ShowCloseSettingsInterstitial(life(), [this] {
        OnCloseEvent.Raise();
        object().Destroy();
    });
}

REFLECT_FIELDS(OptionWidgetOutput, title, description)

REFLECT(SettingsScreen, Component)
{
    type.Field("show", &SettingsScreen::_show);
    type.Field("sensitivitySlider", &SettingsScreen::_sensitivitySlider);
    type.Field("qualityOptions", &SettingsScreen::_qualityOptions);
    type.Field("fpsOptions", &SettingsScreen::_fpsOptions);
    type.Field("languageOptions", &SettingsScreen::_languageOptions);
    type.Field("shadowsOptions", &SettingsScreen::_shadowsOptions);
    type.Field("postprocessOptions", &SettingsScreen::_postprocessOptions);
    type.Field("qualityOutput", &SettingsScreen::_qualityOutput);
    type.Field("fpsOutput", &SettingsScreen::_fpsOutput);
    type.Field("sensitivityOutputText", &SettingsScreen::_sensitivityOutputText);
    type.Field("shadowsOutputTitle", &SettingsScreen::_shadowsOutputTitle);
    type.Field("postprocessOutputTitle", &SettingsScreen::_postprocessOutputTitle);
    type.Field("languageTitle", &SettingsScreen::_languageTitle);
    type.Field("languageIcon", &SettingsScreen::_languageIcon);
    type.Field("quitButton", &SettingsScreen::_quitButton);
    type.Field("debuggerButton", &SettingsScreen::_debuggerButton);
    type.Field("configVersion", &SettingsScreen::_configVersion);
    type.Operation("OnHideComplete", &SettingsScreen::OnHideComplete);
}

} // namespace game
