#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

/// How the graph of roads and pavements is laid.
class PathSettings : public Asset
{
    REFLECTED(PathSettings)
public:
    /// What a road node costs on a pavement path (m).
    static constexpr int DefaultPenalty = 300;

    // Scene tags of the kinds of node objects, and their numbers in the graph.
    std::string roadTagName = "NodeRoad";
    std::string pavementTagName = "NodePavement";
    std::string zebraTagName = "NodeZebra";
    int roadTagIndex = 1;
    int pavementTagIndex = 2;
    int zebraTagIndex = 3;
    /// From a road node to the pavement nodes made beside it.
    float pavementOffset = 10;
    /// From the middle of a road to the middle of each lane (m).
    float laneOffset = 1.7f;
    /// So many metres more are driven rather than turning off; four times as many rather than turning round.
    float turnCost = 25;
};

/// How somebody keeps to his lane.
struct WaypointSettings
{
    /// 0 to 1.
    float WaypointDeviationChance = 0;
    float WaypointDeviation = 0;
    float SimpleRoadHalfWidth = 0;
};

} // namespace game
