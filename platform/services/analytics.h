#pragma once

#include "platform/base/events.h"

#include <cstdint>
#include <exception>
#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace platform
{

/// What the main service is started with.
struct AnalyticsSettings
{
    std::string apiKey;
    bool crashReporting = true;
    bool nativeCrashReporting = true;
    /// Seconds in the background after which a new session begins.
    int sessionTimeout = 10;
    bool dataSending = true;
    bool revenueAutoTracking = true;
};

enum class AdvertRevenueType
{
    Rewarded,
    Interstitial,
    Banner,
};

/// What an advert has earned, for the main service.
struct AdvertRevenue
{
    double amount = 0;
    std::string currency;
    std::string precision;
    std::string network;
    AdvertRevenueType type = AdvertRevenueType::Banner;
    std::string unit;
    std::string placement;
    /// Names and values, in the order in which they are sent.
    std::vector<std::pair<std::string, std::string>> payload;
};

/// A parameter as the second service takes it.
using AnalyticsParameter = std::pair<std::string, std::variant<std::int64_t, double, std::string>>;

/// Stands in for two analytics services: it passes what it is told to who listens here, keeps none of it and sends nothing
/// out.
class Analytics
{
public:
    // ---- The main service

    void SetProfileId(const std::string& id) { _profileId = id; }
    /// Throws without a key.
    void Activate(const AnalyticsSettings& settings);
    bool isActivated() const { return _isActivated; }
    /// With one JSON object of parameters.
    void ReportEvent(const std::string& name, const std::string& parameters) { OnEvent.Raise(name, parameters); }
    /// Sends at once what waits; nothing ever waits here.
    void SendEventsBuffer() { OnBufferSent.Raise(); }
    void ReportAdRevenue(const AdvertRevenue& revenue) { OnAdRevenue.Raise(revenue); }
    /// What another service has found out about where the player comes from.
    void ReportExternalAttribution(const std::string& conversionData) { OnAttribution.Raise(conversionData); }
    void ReportUnhandledException(const std::exception_ptr& exception);

    // ---- The second service

    /// The name under which it knows a paid advert.
    static constexpr const char* EventAdImpression = "ad_impression";
    void SetUserId(const std::string& id) { _userId = id; }
    void SetCollectionEnabled(bool enabled) { _isCollecting = enabled; }
    /// False while collection is off: the event is dropped.
    bool LogEvent(const std::string& name, const std::vector<AnalyticsParameter>& parameters);

    // ---- For tests and tools

    Event<const std::string&, const std::string&> OnEvent;
    Event<> OnBufferSent;
    Event<const AdvertRevenue&> OnAdRevenue;
    Event<const std::string&> OnAttribution;
    Event<const std::string&, const std::vector<AnalyticsParameter>&> OnSecondEvent;
    const std::string& profileId() const { return _profileId; }
    const std::string& userId() const { return _userId; }
    bool isCollecting() const { return _isCollecting; }
    const std::vector<std::string>& unhandledExceptions() const { return _unhandledExceptions; }

private:
    std::string _profileId;
    std::string _userId;
    bool _isActivated = false;
    bool _isCollecting = true;
    std::vector<std::string> _unhandledExceptions;
};

} // namespace platform
