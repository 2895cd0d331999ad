/*
 * Answers the partner's requests on the machine itself, from a record kept as JSON in the
 * preferences. A log-in yields the fixed token, and each other request must bring it back in a
 * header. The record is then loaded, changed by an event or a request for a code, and saved again,
 * so nothing is held in memory between two requests.
 */
#include "progression/partner/house_partner.h"

#include "core/configuration/config_provider.h"
#include "core/texts/strings.h"
#include "core/time/times.h"
#include "platform/data/json.h"
#include "platform/game.h"
#include "platform/services/device.h"
#include "progression/partner/hamster_service_data.h"
#include "progression/partner/web_service.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>

namespace game
{

WebAnswer HousePartner::Answer(const WebRequest& request)
{
    // Cuts off the prefix, so the address must have passed Serves; substr would throw on a shorter
    // one.
    const std::string method = request.address.substr(std::string_view(Address).size());
    if (method == _data.methodLogin)
        return {WebService::SuccessCode, ToJson(ResponseLoginSuccess{Token})};
    const std::pair<std::string, std::string> authorization{WebService::HeaderAuthKey,
                                                            std::string(WebService::HeaderAuthType) + " " + Token};
    if (std::ranges::find(request.headers, authorization) == request.headers.end())
        return {WebService::AuthErrorCode, ""};

    HousePartnerRecord partner = Load();
    std::string answer;
    if (method == _data.methodRegisterEvent)
    {
        ++partner.events;
        const int required = GetRequiredEvents(partner);
        answer = ToJson(ResponseRegisterEventSuccess{required > 0 && partner.events >= required});
    }
    else
        answer = ToJson(ResponseCreateCodeSuccess{GiveCode(partner)});
    _game.preferences().SetText(Key, ToJson(partner));
    return {WebService::SuccessCode, std::move(answer)};
}

// Returns the same code until it is redeemed. Seen on the clipboard at second 1000, it is still
// returned at 1059; a request at 1060 clears it and gets the empty text, and only the one after
// that can earn the next.
std::string HousePartner::GiveCode(HousePartnerRecord& partner) const
{
    const std::int64_t now = Times::UtcNowDateTimeSeconds(_game.clock());
    if (partner.code.empty())
    {
        const int required = GetRequiredEvents(partner);
        if (required == 0 || partner.events < required)
            return "";
        std::string letters = Strings::GetRandomString(_game, 8);
        std::ranges::transform(letters, letters.begin(),
                               [](unsigned char letter) { return char(std::toupper(letter)); });
        partner.code = "CITY-" + letters;
        // Events that arrive while this code is out count towards the next one.
        partner.events = 0;
        ++partner.codes;
    }
    else if (partner.copiedAt == 0 && _game.device().clipboard() == partner.code)
        partner.copiedAt = now;
    // Either way: somebody may have set his clock back.
    else if (partner.copiedAt > 0 && std::abs(now - partner.copiedAt) >= RedeemingTime)
    {
        partner.code.clear();
        partner.copiedAt = 0;
    }
    return partner.code;
}

int HousePartner::GetRequiredEvents(const HousePartnerRecord& partner) const
{
    // What the player reads and what the partner wants come from the same place.
    const std::vector<int>& required = ConfigProvider::config()->HamsterConfig->actionsPerKey;
    // With {3, 5} the first code takes 3 events, the second 5, and a third gets 0, which callers
    // read as none left.
    return partner.codes >= 0 && partner.codes < int(required.size()) ? required[std::size_t(partner.codes)] : 0;
}

HousePartnerRecord HousePartner::Load() const
{
    HousePartnerRecord partner;
    try
    {
        if (_game.preferences().Has(Key))
            partner = FromJson<HousePartnerRecord>(_game.preferences().GetText(Key));
    }
    catch (const JsonError&)
    {
        // Who has changed the file begins anew.
    }
    // A new day resets both counts but keeps an unredeemed code. A fresh record has day 0 and
    // passes here too.
    if (const std::int64_t today = Times::UtcNowDateSeconds(_game.clock()); partner.day != today)
    {
        partner.day = today;
        partner.events = 0;
        partner.codes = 0;
    }
    return partner;
}

REFLECT_FIELDS(HousePartnerRecord, day, events, codes, code, copiedAt)

} // namespace game
