#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game
{

class GiftPickupItem;
class HamsterPromoScreen;
class HamsterWelcomeScreen;

/// The partner's promotion, whose codes are earned by useful actions in the game.
class HamsterServiceData : public Asset
{
    REFLECTED(HamsterServiceData)
public:
    bool active = true;
    /// Seconds until the welcome screen, without counted actions in a session, and between two counted ones.
    std::int64_t firstRunCooldown = 180;
    std::int64_t firstSessionTrackCooldown = 180;
    std::int64_t trackCooldown = 30;
    /// The partner's page that explains his codes.
    std::string instructionUrl;
    /// For each code of a day.
    std::vector<int> defaultActionsCount{5, 7, 9, 9};

    // ---- His service

    /// Tries his service for tests instead of the real one.
    bool isStaging = true;
    /// The game's own, as he gave them out. No real one belongs into the repository.
    std::string tokenStaging;
    std::string tokenProduction;
    std::string promoId;
    std::string urlProduction;
    std::string urlStaging;
    /// Put right behind the address.
    std::string methodLogin;
    std::string methodRegisterEvent;
    std::string methodCreateCode;
    int maxLoginGroupsTries = 5;
    /// In each group.
    int maxLoginTries = 10;
    int loginGroupAttemptsDelaySeconds = 30;
    int loginAttemptDelaySeconds = 1;
    int timeoutSeconds = 5;
    int redirectLimit = 30;

    // ---- Screens

    Handle<HamsterPromoScreen> promoViewTemplate;
    Handle<HamsterWelcomeScreen> welcomeViewTemplate;
    GiftPickupItem* welcomeGift = nullptr;

    const std::string& url() const { return isStaging ? urlStaging : urlProduction; }
    const std::string& token() const { return isStaging ? tokenStaging : tokenProduction; }
};

} // namespace game
