/*
 * Fills a debug panel and wires its controls. Sliders and toggles write straight into the lights,
 * the volume and the camera look; texts show player, segment and advert data; buttons call into
 * the services and the running city. WhenCreated takes the services from the container and sets
 * everything up once, WhenEnabled subscribes to segment and config changes, and Show refreshes the
 * statistics before it reveals the content. Without services the panel switches itself off, and
 * the later entry points return early.
 */
#include "devtools/debug_panel.h"

#include "core/configuration/config_provider.h"
#include "core/configuration/game_config_provider.h"
#include "core/configuration/segmentation_provider.h"
#include "core/saving/records.h"
#include "core/saving/save_machine.h"
#include "core/services/review_provider.h"
#include "core/start/provider_container.h"
#include "core/start/registration_provider.h"
#include "devtools/cheats.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "missions/chain/missions_handler.h"
#include "missions/missions_module.h"
#include "platform/game.h"
#include "platform/interface/scroll_view.h"
#include "platform/interface/text_input.h"
#include "platform/interface/widgets.h"
#include "platform/picture/postprocess.h"
#include "platform/services/device.h"
#include "player/view/camera_look.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/records.h"
#include "shop/products/iap_provider.h"
#include "world/atmosphere/day_night_cycle_handler.h"
#include "world/atmosphere/day_night_settings.h"
#include "world/city_module.h"

namespace game
{
namespace
{

/// Of the slider, for each stop of exposure.
constexpr float ExposureDivider = 10;

Color Grey(float value) { return {value, value, value, 1}; }

} // namespace

// ---- A slider

void DebugSettingsSlider::Init(const Life& life, float value, float divider)
{
    // The divider and the original text must both be in place before the first OnValueChanged,
    // which builds the label from them.
    _divider = divider;
    slider->SetValue(value);
    _originalText = label->text();
    // Read back from the slider, so that the label shows what it really holds, even if that
    // differs from the value passed in.
    OnValueChanged(slider->value());
    slider->onValueChanged.AddFor(life, [this](float changed) { OnValueChanged(changed); });
}

void DebugSettingsSlider::OnValueChanged(float value)
{
    // Built from the original text each time, or the numbers would pile up. With the text
    // "Exposure" and a divider of 10, a slider at 15 shows "Exposure (1.5)".
    label->SetText(Format("{0} ({1})", _originalText, value / _divider));
}

// ---- The panel

void DebugPanel::WhenCreated()
{
    _services = ProviderContainer::Instance.get();
    // A scene that is shown alone has nothing to look into.
    if (!_services)
        return object().SetActive(false);
    if (const GamePlayHandler* const root = GamePlayHandler::Instance.get())
    {
        // References set on the panel win, and only the empty ones are filled from the city.
        // Outside the city they may stay empty.
        const DayNightCycleBindings& atmosphere = root->city().dayNightCycleBindings;
        volume = volume ? volume : atmosphere.globalVolume;
        sunLight = sunLight ? sunLight : atmosphere.mainLight;
        backLight = backLight ? backLight : atmosphere.backLight;
    }
    content->SetActive(false);
    scrollRect->content().SetAnchoredPosition({});
    userIdInputField->SetText(_services->registrationProvider().GetId());
    // The camera look may be inactive at this moment, so the search takes in inactive objects too.
    // It may still find nothing, and then the sensitivity slider stays unwired.
    _cameraLook = game().world().Find<CameraLook>(Inactive::Included);
    // Sliders and toggles come after the lookups above, because they skip each light, volume or
    // camera look that is still null.
    InitSliders();
    InitToggles();
    ListenToControls();
    OnUpdateLanguage();
}

void DebugPanel::WhenEnabled()
{
    if (!_services)
        return;
    // The segment passed along is ignored: the handler reads the current one from the provider,
    // the same way as Show does.
    _listeners.Add(_services->segmentationProvider().OnSegmentChangedEvent.Subscribe(
        [this](const std::string&) { OnUpdateCurrentSegment(); }));
    _listeners.Add(_services->configProvider().OnConfigUpdatedEvent, this, &DebugPanel::PopulateAdvertsStats);
}

void DebugPanel::Show()
{
    if (!_services)
        return;
    // The user statistics are read only here, so they stand still while the panel is open. The
    // segment and advert texts also follow their events.
    PopulateUserStats();
    PopulateSegmentStats();
    PopulateAdvertsStats();
    content->SetActive(true);
}

// ---- Light and view

void DebugPanel::InitSliders()
{
    // The slider gets its start value before the change callback is attached, so opening the panel
    // does not write back into the scene. The callback receives the raw slider value: the divider
    // serves the label only, and a setting that is scaled must divide for itself.
    const auto init = [this](DebugSettingsSlider& setting, float value, float divider, auto change) {
        setting.Init(life(), value, divider);
        setting.slider->onValueChanged.AddFor(life(), change);
    };
    if (sunLight)
    {
        init(sunLightIntensity, sunLight->intensity, 1, [this](float value) { sunLight->intensity = value; });
        // Only the red channel gives the start value, and the first move makes the light grey. A
        // colour of 1, 0.9, 0.7 starts at 1 and, moved to 0.8, becomes 0.8 in all three channels,
        // so its tint is lost.
        init(sunLightWhiteness, sunLight->color.r, 1, [this](float value) { sunLight->color = Grey(value); });
    }
    if (backLight)
    {
        init(backLightIntensity, backLight->intensity, 1, [this](float value) { backLight->intensity = value; });
        init(backLightWhiteness, backLight->color.r, 1, [this](float value) { backLight->color = Grey(value); });
    }
    if (volume)
    {
        ColorAdjustments& colors = volume->colorAdjustments;
        init(contrast, colors.contrast, 1, [this](float value) { volume->colorAdjustments.contrast = value; });
        init(exposure, colors.postExposure, ExposureDivider,
             [this](float value) { volume->colorAdjustments.postExposure = value / ExposureDivider; });
    }
    if (_cameraLook)
        init(sensitivity, _cameraLook->sensitivity, 1, [this](float value) { _cameraLook->sensitivity = value; });
}

void DebugPanel::InitToggles()
{
    const auto init = [this](const Handle<Toggle>& toggle, bool isOn, auto change) {
        // As with the sliders, the present state is set before the listener is added, so it
        // triggers no change.
        toggle->SetOn(isOn);
        toggle->onValueChanged.AddFor(life(), change);
    };
    if (sunLight)
        init(sunToggle, sunLight->enabled(), [this](bool isOn) { sunLight->SetEnabled(isOn); });
    if (backLight)
        init(backToggle, backLight->enabled(), [this](bool isOn) { backLight->SetEnabled(isOn); });
    if (volume)
    {
        // These two switch whether the volume overrides the effect at all. The values set by the
        // sliders stay as they are and count again when the override is back on.
        init(exposureToggle, volume->overridesExposure, [this](bool isOn) { volume->overridesExposure = isOn; });
        init(contrastToggle, volume->overridesContrast, [this](bool isOn) { volume->overridesContrast = isOn; });
    }
}

// ---- Statistics

void DebugPanel::PopulateUserStats()
{
    const RegistrationProvider& player = _services->registrationProvider();
    const AdvertsStorage& adverts = *_services->saveMachine().advertsStorage().GetData();
    statsText->SetText(Format("day: {0}\n", player.GetDayCalendar()) + Format("session: {0}\n", player.GetSessions()) +
                       Format("playtime: {0} min\n", player.GetPlayTimeMinutes()) +
                       Format("rw_completed: {0}\n", adverts.rewardedComplete) +
                       Format("rw_paid: {0}\n", adverts.rewardedPaid));
}

void DebugPanel::PopulateSegmentStats()
{
    const SegmentationProvider& segments = _services->segmentationProvider();
    const SegmentationData& data = *_services->saveMachine().segmentationStorage().GetData();
    const SegmentRemoteData rules = segments.GetConfigSettings();
    const auto date = [](std::int64_t time) { return ToText(Clock::ToUtc(time)); };
    // Two switches are shown: the first line asks the provider, the last one gives the flag in its
    // config settings, and they need not agree.
    segmentationStats->SetText(
        Format("Enabled: {0}\n", segments.IsEnabled()) + "Segment: " + segments.GetCurrentSegment() + "\n" +
        Format("Use timers: {0}\n", rules.useTimers) +
        Format("Timer banner disabled before UTC date: {0}\n", date(data.dateBannerActivation)) +
        Format("Timer inter disabled before UTC date: {0}\n", date(data.dateInterstitialActivation)) +
        Format("Segment enabled: {0}", rules.enabled));
}

void DebugPanel::PopulateAdvertsStats() { advertsStats->SetText(_services->gameConfigProvider().AdStats()); }

void DebugPanel::OnUpdateCurrentSegment()
{
    PopulateSegmentStats();
    PopulateAdvertsStats();
}

void DebugPanel::OnUpdateLanguage() { currentLanguageText->SetText(game().localisation().languageName()); }

// ---- Cheats

void DebugPanel::ListenToControls()
{
    // For handlers that can do without the city. They are still safe only with services, which
    // WhenCreated has checked before it wires anything.
    const auto listen = [this](const Handle<Button>& button, auto operation) {
        button->onClick.AddFor(life(), [this, operation] { (this->*operation)(); });
    };
    // The city is looked for on each click and not once at wiring, since it may come or go while
    // the panel lives. Handlers wired this way use GamePlayHandler::Instance without a check of
    // their own.
    const auto listenInCity = [this](const Handle<Button>& button, auto operation) {
        button->onClick.AddFor(life(), [this, operation] {
            if (GamePlayHandler::Instance)
                (this->*operation)();
        });
    };
    listenInCity(wantedLevelUpButton, &DebugPanel::OnWantedLevelUp);
    listenInCity(dailyQuestsCheckupButton, &DebugPanel::OnDailyQuestsCheckup);
    listenInCity(dailyQuestsCheckupAllButton, &DebugPanel::OnDailyQuestsAll);
    listenInCity(dailyQuestsRestoreButton, &DebugPanel::OnDailyQuestsRestore);
    listenInCity(dailyQuestsExpireTimerButton, &DebugPanel::OnDailyQuestsExpireTimer);
    // This handler and the next need only the services, and they look for an active quest
    // themselves, so they are wired without the city check.
    listen(dailyQuestsIncrementFirstButton, &DebugPanel::OnDailyQuestsIncrementFirst);
    listen(dailyQuestsCompleteFirstButton, &DebugPanel::OnDailyQuestsCompleteFirst);
    listenInCity(dailyQuestsCompleteAllButton, &DebugPanel::OnDailyQuestsCompleteAll);
    listenInCity(dailyQuestsNextLevelButton, &DebugPanel::OnDailyQuestsNextLevel);
    listenInCity(battlePassWipeDataButton, &DebugPanel::OnBattlePassWipe);
    listenInCity(missionComplete, &DebugPanel::OnMissionComplete);
    listenInCity(missionFail, &DebugPanel::OnMissionFail);
}

void DebugPanel::OnRestart() { game().scenes().Reload(); }

void DebugPanel::OnAddMoney()
{
    // Text that does not parse as a whole number adds nothing. A negative number is passed on to
    // the inventory as it stands.
    if (const std::optional<int> amount = ParseInt(moneyInputField->text()))
        inventorySettings->inventory->AddItem(*inventorySettings->moneyItem, *amount);
}

void DebugPanel::OnCopyUserId() { game().device().CopyText(userIdInputField->text()); }

void DebugPanel::OnNextLanguage()
{
    // The language changes first, because the label reads the name of the current one.
    game().localisation().Next();
    OnUpdateLanguage();
}

void DebugPanel::OnPreviousLanguage()
{
    game().localisation().Previous();
    OnUpdateLanguage();
}

void DebugPanel::OnRateUs() { StartRoutine(_services->reviewProvider().Show()); }

void DebugPanel::OnUnlockBp()
{
    const BpSeasonData* const season = _services->battlePassProvider().GetDataProvider().GetActiveSeason();
    // The last level is taken from the season, so without an active season or without levels there
    // is nothing to unlock.
    if (!season || season->levels.empty())
        return;
    Storage<BattlePassStorage>& storage = _services->saveMachine().battlePassStorage();
    std::vector<BattlePassSeasonStorage>& seasons = storage.GetData()->seasons;
    // The loop below only raises records that exist, so an empty list first gets one for the
    // active season.
    if (seasons.empty())
        seasons.push_back({.id = season->id});
    for (BattlePassSeasonStorage& record : seasons)
    {
        // Records of other seasons keep their level.
        if (record.id == season->id)
            record.level = season->lastLevel();
    }
    _services->inventoryMachine().AddItem(*inventorySettings->noAdsItem, 1);
    // The levels were changed in place through the reference above, so the save has to come after
    // the loop to take them in.
    storage.Save();
    // A season without a product has nothing to buy and is done with the level and the item.
    if (season->product)
        _services->iapProvider().Purchase(*season->product, false);
}

void DebugPanel::OnSaveGame()
{
    // Registered by name below and not wired through listenInCity, so it has to look for the city
    // itself.
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->Save();
}

void DebugPanel::OnClearGame()
{
    if (!GamePlayHandler::Instance)
        return;
    // The city is cleared while it still runs and only then left, without a save in between. The
    // same check as in OnSaveGame stands above, for the same reason.
    GamePlayHandler::Instance->Clear();
    GamePlayHandler::Instance->LeaveUnsaved();
}

void DebugPanel::OnBattlePassWipe()
{
    // The battle pass and the quests are wiped together, and both before the city is left.
    _services->saveMachine().battlePassStorage().Clear();
    _services->saveMachine().questsStorage().Clear();
    GamePlayHandler::Instance->LeaveUnsaved();
}

// Relies on the check in listenInCity; a new caller must make sure of the instance first. Without
// a star the first click starts the wanted state, and later ones add a star each.
void DebugPanel::OnWantedLevelUp() { RaiseWantedLevel(GamePlayHandler::Instance->machine()); }
void DebugPanel::OnDailyQuestsCheckup() { _services->dailyQuestsProvider().CreateCheckupBundle(false); }
void DebugPanel::OnDailyQuestsAll() { _services->dailyQuestsProvider().CreateCheckupBundle(true); }
void DebugPanel::OnDailyQuestsRestore() { _services->dailyQuestsProvider().RestoreAfterCheckup(); }
void DebugPanel::OnDailyQuestsExpireTimer() { _services->dailyQuestsProvider().Expire(); }
void DebugPanel::OnDailyQuestsNextLevel() { _services->dailyQuestsProvider().NextLevel(); }

void DebugPanel::OnDailyQuestsIncrementFirst()
{
    // With no active quest the pointer is empty and the click does nothing.
    if (const QuestTrackerPtr quest = _services->dailyQuestsProvider().GetFirstActiveQuest())
        quest->TriggerIncrement();
}

void DebugPanel::OnDailyQuestsCompleteFirst()
{
    // Ends the whole quest at once, where the handler above only moves it on by an increment.
    if (const QuestTrackerPtr quest = _services->dailyQuestsProvider().GetFirstActiveQuest())
        quest->Skip();
}

void DebugPanel::OnDailyQuestsCompleteAll()
{
    // The last one may bring a new day.
    const std::vector<QuestTrackerPtr> quests = _services->dailyQuestsProvider().GetTrackers();
    // The local vector holds its own pointers, so the walk stays valid even if the provider
    // replaces its list halfway.
    for (const QuestTrackerPtr& quest : quests)
        quest->Skip();
}

void DebugPanel::OnMissionComplete() { GamePlayHandler::Instance->missions().missionsHandler().FireMissionComplete(); }

void DebugPanel::OnMissionFail() { GamePlayHandler::Instance->missions().missionsHandler().FireMissionFail(); }

REFLECT_FIELDS(DebugSettingsSlider, slider, label)

REFLECT(DebugPanel, Component)
{
    // The volume and the two lights are optional because WhenCreated can take them from the city;
    // the fields listed as required have no such fallback.
    FIELDS(DebugPanel, scrollRect, content, sunLightIntensity, sunLightWhiteness, backLightIntensity,
           backLightWhiteness, contrast, exposure, sensitivity, sunToggle, backToggle, exposureToggle, contrastToggle)
    OPTIONAL_FIELDS(DebugPanel, volume, sunLight, backLight)
    FIELDS(DebugPanel, inventorySettings, moneyInputField, currentLanguageText, statsText, segmentationStats,
           advertsStats, userIdInputField, wantedLevelUpButton, dailyQuestsCheckupButton, dailyQuestsCheckupAllButton,
           dailyQuestsRestoreButton, dailyQuestsExpireTimerButton, dailyQuestsIncrementFirstButton,
           dailyQuestsCompleteFirstButton, dailyQuestsCompleteAllButton, dailyQuestsNextLevelButton,
           battlePassWipeDataButton, missionComplete, missionFail)
    type.Operation("Show", &DebugPanel::Show);
    // Handlers that are reached by name are registered here, while the quest, mission,
    // wanted-level and wipe buttons are wired in ListenToControls. A method moved from there to
    // here loses the city check and needs its own.
    type.Operation("OnRestart", &DebugPanel::OnRestart);
    type.Operation("OnAddMoney", &DebugPanel::OnAddMoney);
    type.Operation("OnCopyUserId", &DebugPanel::OnCopyUserId);
    type.Operation("OnNextLanguage", &DebugPanel::OnNextLanguage);
    type.Operation("OnPreviousLanguage", &DebugPanel::OnPreviousLanguage);
    type.Operation("OnRateUs", &DebugPanel::OnRateUs);
    type.Operation("OnUnlockBp", &DebugPanel::OnUnlockBp);
    type.Operation("OnSaveGame", &DebugPanel::OnSaveGame);
    type.Operation("OnClearGame", &DebugPanel::OnClearGame);
}

} // namespace game
