/*
 * Builds ribbons from the points of all visible lines anew for each picture, two triangles for
 * each stretch between neighbouring points, and draws them together in one go.
 */
#include "platform/painter/line_pass.h"

#include "platform/gl/switches.h"
#include "platform/painter/sight.h"

namespace platform
{

LinePass::LinePass(const std::filesystem::path& shaders, Brush& brush)
    : _brush(brush), _program(shaders, "line.vert", "line.frag")
{
}

void LinePass::Draw(const std::vector<LineRenderer*>& lines, const Sight& sight)
{
    _corners.clear();
    for (const LineRenderer* const line : lines)
    {
        if (!sight.Shows(line->object().layer()))
            continue;
        const std::size_t count = line->points.size();
        // Written as a sum because the count is unsigned: with no points, count - 1 would wrap
        // around. Inside the loop there are at least two, so the divisions below are never by 0.
        for (std::size_t i = 0; i + 1 < count; ++i)
        {
            const Vector3 a = line->points[i];
            const Vector3 b = line->points[i + 1];
            // At a right angle to both the stretch and the way to the eye, which turns the flat of
            // the ribbon to the camera.
            const Vector3 side = Normalized(Cross(b - a, sight.eye() - a)) * (line->width / 2);
            // Colours run by the number of the point, not by length: with 5 points the second
            // stretch goes from 1/4 to 2/4.
            const Color from = Lerp(line->from, line->to, float(i) / float(count - 1));
            const Color to = Lerp(line->from, line->to, float(i + 1) / float(count - 1));
            for (const Corner& corner : {Corner{a - side, from},
                                         {a + side, from},
                                         {b + side, to},
                                         {a - side, from},
                                         {b + side, to},
                                         {b - side, to}})
                _corners.push_back(corner);
        }
    }
    if (_corners.empty())
        return;
    _vertices.Fill(_corners);
    _program.Use();
    _program.Set("toClip", sight.toClip());
    const GlSwitch depthTest(GL_DEPTH_TEST);
    const GlOverlay overlay;
    _brush.Draw(_vertices);
}

} // namespace platform
