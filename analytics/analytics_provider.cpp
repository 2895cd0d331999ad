/*
 * Adds the state of the run and the player to events and passes them to one or both analytics
 * services while collection is allowed. Initialize must come before AddListeners and before a
 * change of consent, since both read _services, which is filled only there. The experiment
 * subscription lasts from construction to Dispose; those in _reports last from AddListeners to
 * RemoveListeners. Consent is kept in _collect, which gates LogEvent here and is also copied to
 * the platform's own switches.
 */
#include "analytics/analytics_provider.h"

#include "analytics/appmetrica_analytics_provider.h"
#include "analytics/firebase_analytics_provider.h"
#include "core/adverts/consent_provider.h"
#include "core/configuration/ab_experiment_provider.h"
#include "core/configuration/config_provider.h"
#include "core/configuration/segmentation_provider.h"
#include "core/start/firebase_module.h"
#include "core/start/registration_provider.h"
#include "core/time/session_timer_provider.h"
#include "flow/inventory/items.h"
#include "flow/player_handler.h"
#include "platform/base/text.h"
#include "platform/game.h"
#include "platform/services/analytics.h"
#include "platform/services/crash.h"
#include "player/observers/player_location_observer.h"
#include "vehicles/vehicle.h"
#include "world/units/unit_data.h"

namespace game
{

AnalyticsProvider::AnalyticsProvider(Game& game, RegistrationProvider& registrationProvider,
                                     AbExperimentProvider& abExperimentProvider,
                                     const SegmentationProvider& segmentationProvider)
    : _game(game), _registrationProvider(registrationProvider), _segmentationProvider(segmentationProvider),
      _abVariant(game), _reports(game)
{
    // This may fire before Initialize. _collect is still false then, so LogEvent returns before it
    // touches the empty _services, and that variant is not reported.
    _abVariant.Add(abExperimentProvider.OnAbVariantUpdatedEvent,
                   [this](const std::string& variant) { LogEvent("ab_segment", "title", variant); });
}

void AnalyticsProvider::Initialize(const AnalyticsServices& services)
{
    // Must be filled first, since SetState reads it.
    _services.emplace(services);
    SetState(services.consentProvider.AllowDataCollection());
    // If Firebase was not ready just now, SetState only stored the choice. This applies whatever
    // _collect holds by the time it is ready, including a later change of consent.
    services.firebaseModule.OnReady([this] { SetServicesState(); });
}

void AnalyticsProvider::AddListeners()
{
    _reports.Add(_services->consentProvider.OnConsentUpdated,
                 [this] { SetState(_services->consentProvider.AllowDataCollection()); });
    ReportAdverts();
    ReportShop();
    ReportScreens();
    ReportPartner();
    ReportMilestones();
    ReportBattlePass();
    ReportDailyQuests();
    ReportDiscount();
}

// ---- Consent

void AnalyticsProvider::SetState(bool collect)
{
    // Takes effect for LogEvent at once, even if the platform's switches have to wait for
    // Firebase.
    _collect = collect;
    if (_services->firebaseModule.IsReady() && _services->firebaseModule.IsAvailable())
        SetServicesState();
}

void AnalyticsProvider::SetServicesState()
{
    _game.analytics().SetCollectionEnabled(_collect);
    _game.crash().SetUncaughtAsFatal(_collect);
    _game.crash().SetCollectionEnabled(_collect);
}

// ---- Events

void AnalyticsProvider::LogEvent(Reports::Event event, bool fb)
{
    // Without consent an event is dropped, not kept for later.
    if (!_collect)
        return;
    // The event was taken by value, so the caller's own copy stays as it was. The state is read at
    // the moment of logging, not of sending, which matters for events that wait in the first
    // service's queue.
    event.ExtraParams = GetExtraParams();
    _services->appMetricaAnalyticsProvider.LogEvent(event);
    if (fb)
        _services->firebaseAnalyticsProvider.LogEvent(event);
}

void AnalyticsProvider::LogFirebase(const Reports::Event& event)
{
    // Goes out as it stands: _collect is not asked and ExtraParams are not filled in.
    _services->firebaseAnalyticsProvider.LogEvent(event);
}

Reports::EventExtraParams AnalyticsProvider::GetExtraParams() const
{
    // Fills the player's base part; the fields of the run keep their defaults until set below.
    Reports::EventExtraParams params{GetPlayerParams()};
    params.DaysSinceReg = _registrationProvider.GetDay();
    params.DaysSinceRegCalendar = _registrationProvider.GetDayCalendar();
    params.AbVariant = ConfigProvider::config()->AbVariant;
    params.Segment = _segmentationProvider.GetCurrentSegment();
    params.PlaytimeMinutes = _registrationProvider.GetPlayTimeMinutes();
    params.SessionMinutes = _services->sessionTimerProvider.GetMinutes();
    params.SessionTime = Reports::ToTens(_game.clock().unscaledTime());
    params.SessionNum = _registrationProvider.GetSessions();
    // Without a handler the list of parameters leaves out the player's part altogether, so the
    // placeholders from GetPlayerParams are not sent.
    params.HasPlayerInfo = _playerHandler != nullptr;
    return params;
}

Reports::EventPlayerParams AnalyticsProvider::GetPlayerParams() const
{
    // Names that stay when there is no weapon or vehicle. Sector and Position stay empty when
    // there is no moving body.
    Reports::EventPlayerParams params{.Weapon = "none", .Vehicle = "none"};
    if (!_playerHandler)
        return params;
    params.IsDriver = _playerHandler->IsDriver();
    if (const Handle<IEnterableVehicle>& vehicle = _playerHandler->GetCurrentVehicle())
    {
        const Handle<UnitData> unit = vehicle->GetVehicleGo().Find<UnitData>();
        // A vehicle without unit data or settings is reported as "none", even though the player is
        // in it.
        if (unit && unit->settings)
            params.Vehicle = unit->settings->assetName();
    }
    if (const WeaponObject* const weapon = _playerHandler->GetCurrentWeapon())
        params.Weapon = NameOf(weapon->itemNameID);
    if (const Handle<Object>& body = _playerHandler->GetMovingTransform())
    {
        const PlayerLocationData& location = PlayerLocationObserver::GetLocation(*body);
        // Grid cell 3, 7 becomes "3x7".
        params.Sector = Format("{0}x{1}", location.GridX, location.GridY);
        params.Position = Format("{0}x{1}", location.PositionX, location.PositionY);
    }
    return params;
}

} // namespace game
