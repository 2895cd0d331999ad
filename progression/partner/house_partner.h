#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"
#include "platform/services/web.h"

#include <cstdint>
#include <string>

namespace game
{

class HamsterServiceData;

/// What the partner knows of this player.
struct HousePartnerRecord
{
    REFLECTED(HousePartnerRecord)
    /// To which the two counts belong.
    std::int64_t day = 0;
    /// Since the last code.
    int events = 0;
    int codes = 0;
    /// Given out and not redeemed yet.
    std::string code;
    /// When the player was seen to have it; 0 for not yet.
    std::int64_t copiedAt = 0;
};

/// Stands in for the partner's service of the web and never leaves the machine: a code for so many events, which counts as
/// redeemed a while after the player has copied it. Requests to its address end here.
class HousePartner
{
public:
    /// A domain that leads nowhere.
    static constexpr const char* Address = "https://partner.invalid/";
    /// Seconds that the player needs to redeem a code.
    static constexpr int RedeemingTime = 60;

    HousePartner(Game& game, const HamsterServiceData& data) : _game(game), _data(data) {}

    static bool Serves(const std::string& address) { return address.starts_with(Address); }
    WebAnswer Answer(const WebRequest& request);

private:
    static constexpr const char* Key = "house.partner";
    static constexpr const char* Token = "house_client";

    /// Events that the next code needs; 0 when the day's codes are given out.
    int GetRequiredEvents(const HousePartnerRecord& partner) const;
    std::string GiveCode(HousePartnerRecord& partner) const;
    HousePartnerRecord Load() const;

    Game& _game;
    const HamsterServiceData& _data;
};

} // namespace game
