/*
 * Declares the link from the adverts' paid event to the revenue report, which works between
 * AddListeners and RemoveListeners.
 */
#pragma once

#include "analytics/watching.h"

namespace game
{

class AdvertsProvider;
class RegistrationProvider;
class SegmentationProvider;
struct AdEvent;

/// Reports to the main analytics service what each advert has earned.
class AppmetricaProvider
{
public:
    explicit AppmetricaProvider(Game& game) : _game(game), _reports(game) {}
    void Initialize(AdvertsProvider& advertProvider, const RegistrationProvider& registrationProvider,
                    const SegmentationProvider& segmentationProvider);
    void AddListeners();
    void RemoveListeners() { _reports.Clear(); }

private:
    void OnAdPaid(const AdEvent& advert);

    Game& _game;
    // Null until Initialize, as are the two below. None is owned, so each must outlive the
    // subscription in _reports.
    AdvertsProvider* _advertProvider = nullptr;
    const RegistrationProvider* _registrationProvider = nullptr;
    const SegmentationProvider* _segmentationProvider = nullptr;
    Watching _reports;
};

} // namespace game
