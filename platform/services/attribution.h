#pragma once

#include "platform/base/events.h"
#include "platform/base/life.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace platform
{

class Game;

/// Names and values, in the order in which they are sent.
using ServiceTexts = std::vector<std::pair<std::string, std::string>>;

/// Dollars or others that an advert has earned.
struct AttributedRevenue
{
    /// Which showed the advert, and which chose it.
    std::string network;
    std::string mediation;
    std::string currency;
    double amount = 0;
};

/// Stands in for a service that knows which advert has brought a player: it sends nothing out, and found every player by
/// himself.
class Attribution
{
public:
    using Callback = std::function<void(const std::string& conversionData)>;

    explicit Attribution(Game& game) : _game(game) {}

    void SetDebug(bool /*debug*/) {}
    void Initialize(const std::string& /*devKey*/, const std::string& /*appId*/, Callback onConversionData)
    {
        _onConversionData = std::move(onConversionData);
    }
    void SetAdditionalData(ServiceTexts data) { _additionalData = std::move(data); }
    void SetCustomerUserId(const std::string& id) { _userId = id; }
    /// The callback runs on a later frame.
    void Start();
    void LogAdRevenue(const AttributedRevenue& revenue, const ServiceTexts& parameters)
    {
        OnAdRevenue.Raise(revenue, parameters);
    }

    // ---- For tests

    bool starts = true;
    Event<const AttributedRevenue&, const ServiceTexts&> OnAdRevenue;
    const ServiceTexts& additionalData() const { return _additionalData; }
    const std::string& userId() const { return _userId; }

private:
    Game& _game;
    Callback _onConversionData;
    ServiceTexts _additionalData;
    std::string _userId;
    OwnLife _life;
};

} // namespace platform
