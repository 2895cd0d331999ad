#pragma once

#include "core/configuration/config.h"
#include "core/time/worker.h"
#include "platform/base/map.h"
#include "player/detectors/detector_view.h"

#include <array>
#include <memory>
#include <vector>

namespace game
{

class PlayerHandler;

class PlayerDetectionSettings : public Asset
{
    REFLECTED(PlayerDetectionSettings)
public:
    /// Metres.
    float distance = 10;
};

using DetectorTypeSettings = Map<DetectorType, PlayerDetectionSettings*>;

class PlayerDetectorManagerData : public Asset
{
    REFLECTED(PlayerDetectorManagerData)
public:
    /// Of types without settings of their own.
    PlayerDetectionSettings* defaultSettings = nullptr;
    DetectorTypeSettings settings;
    WorkerSettings* detectionWorker = nullptr;
};

/// Measures how far the player is from everything that waits for him, walking or driving, so that nothing else does.
class PlayerFinderModule
{
public:
    PlayerFinderModule(Component& root, const PlayerDetectorManagerData& data, const PlayerHandler& playerHandler);
    void AddListeners() { _detection.Start(); }
    void RemoveListeners();

    void AddDetector(DetectorView& view);
    void RemoveDetector(const DetectorView& view);
    /// The remote configuration's, as far as it names the type.
    DetectorSetting GetSettings(DetectorType type) const;

private:
    using Detectors = std::vector<std::shared_ptr<IDetector>>;

    std::shared_ptr<IDetector> CreateDetector(DetectorView& view) const;
    void Detect();

    const PlayerDetectorManagerData& _data;
    const PlayerHandler& _playerHandler;
    Worker _detection;
    std::array<Detectors, std::size_t(DetectorType::Money) + 1> _detectors;
    /// Those that are told now: they come and go meanwhile.
    Detectors _told;
};

} // namespace game
