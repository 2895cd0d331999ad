#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

class DrawingAids;
class WorldExplorer;
class WorldSection;
class WorldSettings;
struct BoundsModel;
struct WorldActiveCell;

/// The direction in which a drawn bar is long: along x or along z.
ENUMERATION(LineOrientation, Horizontal, Vertical)

/// Draws how the city is cut, and what of it is loaded. Whoever runs an explorer of his own hands it over with its lists.
class TestWorldStreaming : public Component
{
    REFLECTED(TestWorldStreaming)
public:
    WorldSettings* worldSettings = nullptr;
    bool debug = false;

    const WorldExplorer* explorer = nullptr;
    std::vector<const WorldSection*> sections;
    std::vector<const WorldSection*> activeSections;
    std::vector<WorldActiveCell> activeCells;

    TestWorldStreaming();
    ~TestWorldStreaming() override;
    void AfterFrame() override;

    static void DrawBounds(DrawingAids& aids, const BoundsModel& bounds, Color color, float width);
    static void DrawLine(DrawingAids& aids, Vector3 start, Vector3 finish, LineOrientation orientation, Color color,
                         float width);
};

} // namespace game
