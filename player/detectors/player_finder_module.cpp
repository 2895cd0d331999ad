/*
 * Keeps one list of detectors for each DetectorType and, whenever the worker calls Detect, tells
 * the active ones whether the player is within their type's distance. AddDetector wraps a view in
 * the detector that suits it, and RemoveDetector finds it again by that view. The detectors
 * themselves remember what they were last told, so the same news may be repeated at each pass.
 */
#include "player/detectors/player_finder_module.h"

#include "core/configuration/config_provider.h"
#include "flow/player_handler.h"
#include "player/detectors/face_blinking.h"
#include "player/detectors/hint.h"
#include "player/detectors/money_auto_pick.h"

#include <algorithm>

namespace game
{

PlayerFinderModule::PlayerFinderModule(Component& root, const PlayerDetectorManagerData& data,
                                       const PlayerHandler& playerHandler)
    : _data(data), _playerHandler(playerHandler), _detection(root, *data.detectionWorker)
{
    _detection.SetProcessCallback([this] { Detect(); });
}

void PlayerFinderModule::RemoveListeners()
{
    _detection.Stop();
    for (Detectors& detectors : _detectors)
        detectors.clear();
}

std::shared_ptr<IDetector> PlayerFinderModule::CreateDetector(DetectorView& view) const
{
    switch (view.GetDetectorType())
    {
    // The casts are unchecked: a view must return the type that belongs to its class.
    case DetectorType::Hint: return std::make_shared<HintDetector>(static_cast<Hint&>(view));
    case DetectorType::Face: return std::make_shared<FaceBlinkingDetector>(static_cast<FaceBlinking&>(view));
    case DetectorType::Money:
        return std::make_shared<MoneyAutoPickDetector>(static_cast<MoneyAutoPick&>(view), _playerHandler);
    }
    return {};
}

void PlayerFinderModule::AddDetector(DetectorView& view)
{
    if (std::shared_ptr<IDetector> detector = CreateDetector(view))
        _detectors[std::size_t(view.GetDetectorType())].push_back(std::move(detector));
}

void PlayerFinderModule::RemoveDetector(const DetectorView& view)
{
    Detectors& detectors = _detectors[std::size_t(view.GetDetectorType())];
    // The projection goes through the shared pointer, so views are compared by address. Only the
    // first match is removed; a view should be added once.
    const auto found = std::ranges::find(detectors, &view, &IDetector::GetView);
    if (found != detectors.end())
        detectors.erase(found);
}

DetectorSetting PlayerFinderModule::GetSettings(DetectorType type) const
{
    // The remote list is indexed by the type's number and must keep the order of DetectorType.
    // With two entries it serves Hint and Face, while Money falls back to the asset.
    const std::vector<DetectorSetting>& remote = ConfigProvider::config()->DetectionConfig->detectors;
    if (std::size_t(type) < remote.size())
        return remote[std::size_t(type)];
    return {_data.settings.Get(type, _data.defaultSettings)->distance};
}

void PlayerFinderModule::Detect()
{
    const Handle<Object>& player = _playerHandler.GetMovingTransform();
    // Without a player nobody is told anything, and the detectors keep their state.
    if (!player)
        return;
    const Vector3 position = player->position();
    for (std::size_t type = 0; type < _detectors.size(); ++type)
    {
        const float distance = GetSettings(DetectorType(type)).distance;
        // A copy, because being told may add or remove detectors and so upset a loop over the list
        // itself. It also keeps a removed detector alive until its turn is over.
        _told = _detectors[type];
        for (const std::shared_ptr<IDetector>& detector : _told)
        {
            if (!detector->IsActive())
                continue;
            if (Distance(position, detector->GetPosition()) > distance)
                detector->PlayerMissed();
            else
                detector->PlayerDetected();
        }
    }
    // Otherwise detectors removed meanwhile would be held until the next pass.
    _told.clear();
}

REFLECT(PlayerDetectionSettings, Asset) { FIELDS(PlayerDetectionSettings, distance) }
REFLECT(PlayerDetectorManagerData, Asset)
{
    FIELDS(PlayerDetectorManagerData, defaultSettings, settings, detectionWorker)
}

} // namespace game
