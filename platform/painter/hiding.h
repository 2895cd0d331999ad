#pragma once

#include "platform/picture/render.h"

#include <array>
#include <span>
#include <vector>

namespace platform
{

class Camera;

/// A box that nobody sees through.
struct Block
{
    Vector3 center;
    /// From there to the middle of three sides.
    std::array<Vector3, 3> halves;
};

/// Those among the parts of a mesh that are thick enough to hide something.
std::vector<Block> BlocksOf(const Mesh& mesh);

/// What houses hide from a camera. The processor draws their walls as a small picture of distances; whatever lies behind
/// it as a whole needs no drawing.
class Hiding
{
public:
    /// More of them across: gaps between houses are narrow and high.
    static constexpr int Width = 640;
    static constexpr int Height = 180;

    /// Anew, with the view of this camera. From one without perspective nothing is hidden: it draws a map.
    void Begin(const Camera& camera);
    void Add(const Block& block, const Batch::Pose& pose);
    /// The pixels among which a ball is seen.
    struct Area
    {
        int left;
        int bottom;
        /// The first ones beyond it.
        int right;
        int top;
    };
    Area AreaOf(Vector3 center, float radius) const;
    /// Whether nothing is seen of the ball.
    bool Hides(Vector3 center, float radius) const;
    /// Around the pixels where nothing hides the sky.
    Area SkyArea() const;
    /// The same for a wide level below the camera, such as the sea.
    Area LevelArea(float height) const;

private:
    /// One side of a block, by its corners in the view; `plane` times a point on it is 1.
    void DrawSide(std::span<Vector3> corners, Vector3 plane);
    /// Around the pixels where something is seen that has this nearness and lies on `plane`.
    Area OpenArea(Vector3 plane) const;

    Matrix4 _toView;
    /// Pixels for each metre across, one metre ahead.
    Vector2 _scale;
    float _nearPlane = 0;
    bool _isMap = false;
    /// 1 / metres ahead, from the lowest row up; 0 where nothing hides.
    std::vector<float> _nearness;
    /// Where the side that is drawn begins and ends in each row.
    std::array<std::pair<float, float>, Height> _spans;
};

} // namespace platform
