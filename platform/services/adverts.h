#pragma once

#include "platform/base/events.h"

#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

namespace platform
{

class Game;

/// What an advert tells of itself.
struct AdvertInfo
{
    std::string unit;
    std::string format;
    std::string network;
    std::string networkPlacement;
    std::string placement;
    std::string creativeId;
    /// Dollars.
    double revenue = 0;
    std::string precision;
    std::string dspName;
};

struct AdvertError
{
    int code = 0;
};

struct AdvertReward
{
    std::string label;
    int amount = 0;
};

enum class AdvertKind
{
    Interstitial,
    Rewarded,
};

/// The callbacks of full-screen adverts of one kind. Each shown advert ends in exactly one of hidden or display
/// failed; revenue and reward come before.
struct AdvertEvents
{
    Event<std::string, AdvertInfo> OnLoaded;
    Event<std::string, AdvertError> OnLoadFailed;
    Event<std::string, AdvertInfo> OnDisplayed;
    Event<std::string, AdvertInfo> OnClicked;
    Event<std::string, AdvertInfo> OnHidden;
    Event<std::string, AdvertError, AdvertInfo> OnDisplayFailed;
    Event<std::string, AdvertInfo> OnRevenuePaid;
    /// Rewarded adverts only.
    Event<std::string, AdvertReward, AdvertInfo> OnReceivedReward;
};

struct BannerEvents
{
    Event<std::string, AdvertInfo> OnClicked;
    Event<std::string, AdvertInfo> OnRevenuePaid;
    Event<std::string, AdvertInfo> OnExpanded;
    Event<std::string, AdvertInfo> OnCollapsed;
    Event<std::string, AdvertInfo> OnLoaded;
};

/// Stands in for an advertising service: it shows house adverts, sends nothing out and records its calls. No callback
/// runs inside the call that caused it.
class Adverts
{
public:
    /// How long a house advert stays (unscaled seconds).
    static constexpr float Duration = 5;

    explicit Adverts(Game& game) : _game(game) {}

    // ---- Start

    /// Tells whether the start went well.
    Event<bool> OnInitialized;
    void SetUserId(const std::string& id) { Record("user " + id); }
    void Initialize();
    void SetExtraParameter(const std::string& key, const std::string& value) { Record(key + "=" + value); }

    std::optional<bool> consentAnswer;
    /// The error's text, or nothing.
    void ShowConsentDialogue(std::function<void(std::optional<std::string>)> completion);
    /// Two letters, as in "DE".
    std::string countryCode = "US";

    // ---- Full-screen adverts

    AdvertEvents& events(AdvertKind kind) { return _events[std::size_t(kind)]; }
    void Load(AdvertKind kind, const std::string& unit);
    bool IsLoaded(AdvertKind kind, const std::string& unit) const;
    /// Uses the loaded advert up. Without one it ends in "display failed".
    void Show(AdvertKind kind, const std::string& unit);

    struct Shown
    {
        AdvertKind kind;
        std::string unit;
        /// Unscaled time at which it appeared.
        float since;
    };
    /// The advert that covers the screen now, for the picture.
    const std::optional<Shown>& shown() const { return _shown; }
    /// The player's cross: before the end a rewarded advert gives no reward.
    void Close();

    // ---- Banner

    BannerEvents banner;
    void CreateBanner(const std::string& unit);
    void ShowBanner(const std::string& unit);
    void HideBanner(const std::string& unit);
    void DestroyBanner(const std::string& unit);
    void StartBannerRefresh(const std::string& unit) { Record("refresh " + unit); }
    void StopBannerRefresh(const std::string& unit) { Record("no refresh " + unit); }
    /// In density-independent units, for a width in the same.
    float AdaptiveBannerHeight(float /*width*/) const { return 50; }
    /// Pixels for each of these units.
    float screenDensity = 1;
    bool bannerVisible() const { return _bannerVisible; }

    // ---- For tests

    bool initializes = true;
    bool loads = true;
    bool displays = true;
    /// Ends a shown advert at its full length without waiting.
    void Finish();
    const std::vector<std::string>& calls() const { return _calls; }

    /// The loop's side.
    void Update();

private:
    void Record(std::string call) { _calls.push_back(std::move(call)); }
    void Later(std::function<void()> step);
    AdvertInfo InfoOf(AdvertKind kind, const std::string& unit) const;
    void End(bool complete);

    Game& _game;
    AdvertEvents _events[2];
    std::unordered_map<std::string, bool> _loaded;
    std::optional<Shown> _shown;
    bool _bannerVisible = false;
    std::vector<std::string> _calls;
};

} // namespace platform
