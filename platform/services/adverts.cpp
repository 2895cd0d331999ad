/*
 * Plays an advertising service through on the game's clock. Load marks a unit as ready, Show uses
 * that mark up and fills _shown, and Update, Close or Finish pass the advert on to End. The
 * outcomes are posted to the dispatcher and reach the listeners as events.
 */
#include "platform/services/adverts.h"

#include "platform/game.h"

namespace platform
{

void Adverts::Later(std::function<void()> step) { _game.dispatcher().Post(std::move(step)); }

AdvertInfo Adverts::InfoOf(AdvertKind kind, const std::string& unit) const
{
    AdvertInfo info;
    info.unit = unit;
    info.format = kind == AdvertKind::Rewarded ? "REWARDED" : "INTER";
    info.network = "House";
    info.creativeId = "house";
    info.precision = "exact";
    return info;
}

void Adverts::Initialize()
{
    Record("initialize");
    // The switch is read when the step runs, so a change made after the call still counts. Load
    // treats its own switch the same way.
    Later([this] { OnInitialized.Raise(initializes); });
}

void Adverts::ShowConsentDialogue(std::function<void(std::optional<std::string>)> completion)
{
    Record("consent dialogue");
    Later([completion = std::move(completion)] { completion("there is none"); });
}

void Adverts::Load(AdvertKind kind, const std::string& unit)
{
    Record("load " + unit);
    Later([this, kind, unit] {
        if (!loads)
            return events(kind).OnLoadFailed.Raise(unit, AdvertError{204});
        // Set before the event is raised, so that a listener can call Show straight away.
        _loaded[unit] = true;
        events(kind).OnLoaded.Raise(unit, InfoOf(kind, unit));
    });
}

bool Adverts::IsLoaded(AdvertKind, const std::string& unit) const
{
    const auto found = _loaded.find(unit);
    return found != _loaded.end() && found->second;
}

void Adverts::Show(AdvertKind kind, const std::string& unit)
{
    Record("show " + unit);
    // Decided during the call, before the mark is cleared below. The mark goes even if the show
    // fails, so the unit has to be loaded again.
    const bool shows = IsLoaded(kind, unit) && displays && !_shown;
    _loaded[unit] = false;
    if (shows)
        _shown = Shown{kind, unit, _game.clock().unscaledTime()};
    Later([this, kind, unit, shows] {
        if (shows)
            events(kind).OnDisplayed.Raise(unit, InfoOf(kind, unit));
        else
            events(kind).OnDisplayFailed.Raise(unit, AdvertError{-23}, InfoOf(kind, unit));
    });
}

void Adverts::Close()
{
    // An advert shown at 10 and closed at 12 has run 2 of its 5 seconds and counts as incomplete.
    if (_shown)
        End(_game.clock().unscaledTime() - _shown->since >= Duration);
}

void Adverts::Finish()
{
    if (_shown)
        End(true);
}

void Adverts::End(bool complete)
{
    // The step runs after _shown has been emptied and perhaps filled again, so it needs its own
    // copy.
    const Shown ended = *_shown;
    _shown.reset();
    Later([this, ended, complete] {
        const AdvertInfo info = InfoOf(ended.kind, ended.unit);
        AdvertEvents& heard = events(ended.kind);
        // Revenue is raised for an advert closed early too; only the reward depends on
        // completeness.
        heard.OnRevenuePaid.Raise(ended.unit, info);
        if (complete && ended.kind == AdvertKind::Rewarded)
            heard.OnReceivedReward.Raise(ended.unit, AdvertReward{"reward", 1}, info);
        heard.OnHidden.Raise(ended.unit, info);
    });
}

void Adverts::Update()
{
    if (_shown && _game.clock().unscaledTime() - _shown->since >= Duration)
        End(true);
}

void Adverts::CreateBanner(const std::string& unit)
{
    Record("create banner " + unit);
    Later([this, unit] {
        // The kind only fills in the format, which the next line replaces.
        AdvertInfo info = InfoOf(AdvertKind::Interstitial, unit);
        info.format = "BANNER";
        banner.OnLoaded.Raise(unit, info);
    });
}

void Adverts::ShowBanner(const std::string& unit)
{
    Record("show banner " + unit);
    _bannerVisible = true;
}

void Adverts::HideBanner(const std::string& unit)
{
    Record("hide banner " + unit);
    // One flag serves all units, so hiding any of them clears it.
    _bannerVisible = false;
}

void Adverts::DestroyBanner(const std::string& unit)
{
    Record("destroy banner " + unit);
    _bannerVisible = false;
}

} // namespace platform
