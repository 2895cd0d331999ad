/*
 * Draws a game's world and interface into an off-screen picture, which Show puts on the window and
 * Capture reads back. Draw sizes the picture and updates the batches; DrawWorld then gathers the
 * visible places for the view and both shadows into one list of rows, uploads it once, and draws
 * shadows, meshes, sky and lines in that order. The last three go into _smooth, are resolved into
 * _light and finished into _picture, over which the interface is laid. The steps share OpenGL's
 * state, so what one switches on has to be switched off again.
 */
#include "platform/graphics/painter.h"

#include "platform/camera.h"
#include "platform/game.h"

#include <algorithm>
#include <cstddef>

namespace platform
{
namespace
{

/// Metres around the point ahead of the camera that each shadow covers, the sharp one first.
constexpr float ShadowReach[] = {28, 170};
/// Of the sun's depth range: things this high above still throw their shadow into the picture.
constexpr float ShadowHeight = 250;
constexpr int RowsOfPlace = 3;

// The camera of highest priority; among equals the first one wins. Null without cameras.
const Camera* FindCamera(const Game& game)
{
    const Camera* best = nullptr;
    for (const Camera* const camera : const_cast<Game&>(game).screen().cameras())
    {
        if (!best || camera->priority > best->priority)
            best = camera;
    }
    return best;
}

// The vertex array and the buffer must be bound already: OpenGL notes both the layout and the
// buffer bound to GL_ARRAY_BUFFER at this moment.
void Attribute(GLuint place, int size, GLenum type, bool normalized, std::size_t stride, std::size_t offset)
{
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, size, type, normalized, GLsizei(stride), reinterpret_cast<const void*>(offset));
}

template <class T>
void Fill(GLenum kind, const GlBuffer& buffer, const std::vector<T>& data, GLenum use = GL_STREAM_DRAW)
{
    glBindBuffer(kind, buffer);
    glBufferData(kind, GLsizeiptr(data.size() * sizeof(T)), data.data(), use);
}

Vector3 Linear(Color color, float factor)
{
    return Vector3{std::pow(color.r, 2.2f), std::pow(color.g, 2.2f), std::pow(color.b, 2.2f)} * factor;
}

} // namespace

Painter::Painter(const std::filesystem::path& shaders)
    : _worldProgram(shaders, "world.vert", "world.frag"), _shadowProgram(shaders, "world.vert", "shadow.frag"),
      _skyProgram(shaders, "screen.vert", "sky.frag"), _lineProgram(shaders, "line.vert", "line.frag"),
      _finishProgram(shaders, "screen.vert", "finish.frag"),
      _interfaceProgram(shaders, "interface.vert", "interface.frag"), _copyProgram(shaders, "screen.vert", "copy.frag")
{
}

// Uploads a mesh when it is first asked for and finds it by its address afterwards, without
// another look at its contents.
Painter::Shape& Painter::ShapeOf(const Mesh& mesh)
{
    Shape& shape = _shapes[&mesh];
    if (shape.array)
        return shape;
    shape.array = MakeGlArray();
    shape.vertices = MakeGlBuffer();
    shape.indices = MakeGlBuffer();
    shape.indexCount = int(mesh.indices().size());
    glBindVertexArray(shape.array);
    Fill(GL_ARRAY_BUFFER, shape.vertices, mesh.vertices(), GL_STATIC_DRAW);
    Attribute(0, 3, GL_FLOAT, false, sizeof(Vertex), offsetof(Vertex, position));
    Attribute(1, 3, GL_FLOAT, false, sizeof(Vertex), offsetof(Vertex, normal));
    Attribute(2, 4, GL_FLOAT, false, sizeof(Vertex), offsetof(Vertex, color));
    // The index buffer is remembered by the vertex array, which must still be bound here.
    Fill(GL_ELEMENT_ARRAY_BUFFER, shape.indices, mesh.indices(), GL_STATIC_DRAW);
    // These inputs move on once per copy. Where they start differs by group, so DrawGroups points
    // them.
    for (GLuint row = 0; row < RowsOfPlace; ++row)
        glVertexAttribDivisor(3 + row, 1);
    return shape;
}

// Appends the rows of the places that pass to _rows and notes for each batch which stretch is its
// own. It does not clear _rows, so the groups of the view and of both shadows count from the same
// beginning. Groups point at the batches, which must stay until they are drawn.
template <class Sees>
void Painter::Collect(const Rendering& rendering, Groups& groups, int layers, Sees sees, bool forShadow)
{
    groups.clear();
    for (const Batch& batch : rendering.batches())
    {
        if (!batch.mesh || !batch.material || batch.shadows == (forShadow ? ShadowMode::Off : ShadowMode::Only))
            continue;
        const int first = int(_rows.size()) / RowsOfPlace;
        for (const Batch::Place& place : batch.places)
        {
            if ((layers >> place.layer & 1) && sees(place))
                _rows.insert(_rows.end(), std::begin(place.rows), std::end(place.rows));
        }
        // With 12 rows before and 18 after, the group starts at place 4 and has 2; a batch of
        // which nothing is seen gets no group.
        if (const int count = int(_rows.size()) / RowsOfPlace - first)
            groups.push_back({&batch, first, count});
    }
}

// One instanced call for each group. The program must be in use and _rowBuffer filled; shadows
// pass null, and then no material is set.
void Painter::DrawGroups(const Groups& groups, const GlProgram* materials)
{
    glBindBuffer(GL_ARRAY_BUFFER, _rowBuffer);
    for (const Group& group : groups)
    {
        const Shape& shape = ShapeOf(*group.batch->mesh);
        if (materials)
        {
            const Material& material = *group.batch->material;
            materials->Set("surface", int(material.surface));
            materials->Set("color", material.color);
            materials->Set("detail", material.detail);
            materials->Set("scale", std::max(material.scale, 0.01f));
            materials->Set("gloss", material.gloss);
        }
        glBindVertexArray(shape.array);
        // ShapeOf may have bound a mesh's own vertices in its place.
        glBindBuffer(GL_ARRAY_BUFFER, _rowBuffer);
        const std::size_t size = RowsOfPlace * sizeof(Vector4);
        // OpenGL 3.3 cannot start at a later copy, so the inputs are moved instead: for a group
        // that starts at place 4, with 48 bytes each, row 1 begins at 4 * 48 + 16 = 208.
        for (GLuint row = 0; row < RowsOfPlace; ++row)
            Attribute(3 + row, 4, GL_FLOAT, false, size, std::size_t(group.first) * size + row * sizeof(Vector4));
        glDrawElementsInstanced(GL_TRIANGLES, shape.indexCount, GL_UNSIGNED_INT, nullptr, group.count);
        ++_drawCalls;
    }
}

// Sets up a box along the sun's rays around the point. The target must have its size already, as
// the step comes from its width: 56 metres over 2048 pixels make steps of about 0.027.
void Painter::PlaceShadow(Shadow& shadow, Vector3 point, const Sun& sun, float half)
{
    const Quaternion rotation = sun.object().rotation();
    // Whole steps of a shadow's pixel, or its edges would crawl while the camera moves.
    const float step = half * 2 / float(shadow.target.width());
    Vector3 local = Inverse(rotation) * point;
    local.x = std::floor(local.x / step) * step;
    local.y = std::floor(local.y / step) * step;
    // The eye stands back by ShadowHeight and the range is twice that, so the point lies in the
    // middle.
    const Vector3 eye = rotation * (local - Vector3::Forward * ShadowHeight);
    shadow.toClip = Matrix4::Orthographic(half, half, 0, ShadowHeight * 2) *
                    InverseAffine(Matrix4::Trs(eye, rotation, Vector3::One));
}

void Painter::DrawWorld(Game& game, const Camera& camera)
{
    static const Sky DefaultSky;
    Rendering& rendering = game.rendering();
    const Sun* const sun = rendering.sun();
    const Sky& sky = rendering.sky() ? *rendering.sky() : DefaultSky;
    const bool hasShadows = sun && rendering.settings.shadows;
    const Vector3 eye = camera.object().position();

    _rows.clear();
    const std::array<Plane, 6> planes = camera.FrustumPlanes();
    Collect(
        rendering, _seen, camera.layerMask,
        [&](const Batch::Place& place) {
            return std::ranges::all_of(planes, [&](const Plane& plane) {
                // Spheres that cross a plane stay: with a radius of 2, a centre 1.5 behind it
                // still counts.
                return plane.DistanceTo(place.center) > -place.radius;
            });
        },
        false);
    if (hasShadows)
    {
        const int size = rendering.settings.quality == 0 ? 1024 : 2048;
        for (int i = 0; i < 2; ++i)
        {
            Shadow& shadow = _shadows[i];
            const float half = ShadowReach[i];
            shadow.target.Resize(size, size, GL_DEPTH_COMPONENT24, 1);
            PlaceShadow(shadow, eye + camera.object().forward() * half * 0.8f, *sun, half);
            Collect(
                rendering, shadow.groups, camera.layerMask,
                [&](const Batch::Place& place) {
                    const Vector3 at = TransformPoint(shadow.toClip, place.center);
                    // In clip space the half width is 1, so a radius of 14 metres widens the
                    // border by 0.5 where half is 28.
                    const float reach = 1 + place.radius / half;
                    // Small things far away throw shadows that nobody sees.
                    return std::abs(at.x) < reach && std::abs(at.y) < reach && (i == 0 || place.radius > 0.8f);
                },
                true);
        }
    }
    // After the last Collect and before the first DrawGroups: all groups point into this one
    // buffer.
    Fill(GL_ARRAY_BUFFER, _rowBuffer, _rows);

    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    if (hasShadows)
    {
        _shadowProgram.Use();
        glEnable(GL_POLYGON_OFFSET_FILL);
        // Pushes the depths away from the sun a little, or lit surfaces would speckle with their
        // own shadow.
        glPolygonOffset(2.5f, 4);
        for (const Shadow& shadow : _shadows)
        {
            shadow.target.Use();
            glClear(GL_DEPTH_BUFFER_BIT);
            _shadowProgram.Set("toClip", shadow.toClip);
            DrawGroups(shadow.groups, nullptr);
        }
        glDisable(GL_POLYGON_OFFSET_FILL);
    }

    const int samples = rendering.settings.quality == 0 ? 1 : 4;
    _smooth.Resize(_picture.width(), _picture.height(), GL_RGBA16F, samples);
    _light.Resize(_picture.width(), _picture.height(), GL_RGBA16F, 1);
    _smooth.Use();
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);

    const Matrix4 toClip = camera.projection() * camera.toView();
    const float time = game.clock().time();
    _worldProgram.Use();
    _worldProgram.Set("toClip", toClip);
    _worldProgram.Set("eye", eye);
    _worldProgram.Set("toSun", sun ? -sun->object().forward() : Vector3::Up);
    _worldProgram.Set("sunLight", sun ? Linear(sun->color, sun->intensity) : Vector3::Zero);
    _worldProgram.Set("zenith", sky.zenith);
    _worldProgram.Set("horizon", sky.horizon);
    _worldProgram.Set("ground", sky.ground);
    _worldProgram.Set("ambient", sky.ambient);
    _worldProgram.Set("hazeDistance", sky.hazeDistance);
    _worldProgram.Set("time", time);
    _worldProgram.Set("shadows", int(hasShadows));
    for (int i = 0; i < 2; ++i)
    {
        _worldProgram.Set(i == 0 ? "toShadow0" : "toShadow1", _shadows[i].toClip);
        _worldProgram.Set(i == 0 ? "shadowMap0" : "shadowMap1", i);
        glActiveTexture(GL_TEXTURE0 + GLenum(i));
        glBindTexture(GL_TEXTURE_2D, _shadows[i].target.texture());
    }
    glActiveTexture(GL_TEXTURE0);
    DrawGroups(_seen, &_worldProgram);
    // The sky needs the depths of the meshes, and the lines blend with what is behind them, so
    // they come last.
    DrawSky(camera, sun, sky, time);
    DrawLines(rendering.lines(), camera, toClip);

    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    _smooth.ResolveTo(_light);
    _picture.Use();
    _finishProgram.Use();
    _finishProgram.Set("effects", int(rendering.settings.postProcessing));
    glBindTexture(GL_TEXTURE_2D, _light.texture());
    // The core profile draws nothing without a vertex array, even when no input is read from it.
    glBindVertexArray(_empty);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    ++_drawCalls;
}

void Painter::DrawSky(const Camera& camera, const Sun* sun, const Sky& sky, float time)
{
    // Half the height of the view at distance 1: a field of 60 degrees gives 0.577, and at an
    // aspect of 16 to 9 a half width of 1.026.
    const float height = std::tan(camera.fieldOfView * DegreesToRadians / 2);
    _skyProgram.Use();
    _skyProgram.Set("forward", camera.object().forward());
    _skyProgram.Set("right", camera.object().right());
    _skyProgram.Set("up", camera.object().up());
    _skyProgram.Set("spread", Vector2{height * camera.aspect(), height});
    _skyProgram.Set("toSun", sun ? -sun->object().forward() : Vector3::Up);
    _skyProgram.Set("sunLight", sun ? Linear(sun->color, sun->intensity) : Vector3::Zero);
    _skyProgram.Set("zenith", sky.zenith);
    _skyProgram.Set("horizon", sky.horizon);
    _skyProgram.Set("ground", sky.ground);
    _skyProgram.Set("time", time);
    // Last, so that only the pixels that nothing covers are worked out.
    glDepthFunc(GL_LEQUAL);
    // Culling is still on, and this triangle counts as wound the other way from the meshes.
    glFrontFace(GL_CCW);
    glBindVertexArray(_empty);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glFrontFace(GL_CW);
    glDepthFunc(GL_LESS);
    ++_drawCalls;
}

// Turns each piece between two points into a flat ribbon of two triangles that faces the camera.
void Painter::DrawLines(const std::vector<LineRenderer*>& lines, const Camera& camera, const Matrix4& toClip)
{
    _lineVertices.clear();
    const Vector3 eye = camera.object().position();
    for (const LineRenderer* const line : lines)
    {
        const std::size_t count = line->points.size();
        // Written as a sum because count - 1 would wrap around for a line without points. With
        // fewer than two points nothing is drawn, nor divided by zero below.
        for (std::size_t i = 0; i + 1 < count; ++i)
        {
            const Vector3 a = line->points[i];
            const Vector3 b = line->points[i + 1];
            // At right angles to both the piece and the line of sight, half the width to each
            // side.
            const Vector3 side = Normalized(Cross(b - a, eye - a)) * (line->width / 2);
            const Color from = Lerp(line->from, line->to, float(i) / float(count - 1));
            const Color to = Lerp(line->from, line->to, float(i + 1) / float(count - 1));
            for (const LineVertex& vertex :
                 {LineVertex{a - side, from}, {a + side, from}, {b + side, to}, {a - side, from}, {b + side, to},
                  {b - side, to}})
                _lineVertices.push_back(vertex);
        }
    }
    if (_lineVertices.empty())
        return;
    _lineProgram.Use();
    _lineProgram.Set("toClip", toClip);
    // The interface uses the same array with another layout, so the inputs are described anew
    // every time.
    glBindVertexArray(_streamArray);
    Fill(GL_ARRAY_BUFFER, _streamVertices, _lineVertices);
    Attribute(0, 3, GL_FLOAT, false, sizeof(LineVertex), offsetof(LineVertex, position));
    Attribute(1, 4, GL_FLOAT, false, sizeof(LineVertex), offsetof(LineVertex, color));
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    // Lines are tested against depth but do not write it. This has to be undone, as glClear leaves
    // depths alone while the mask is off.
    glDepthMask(GL_FALSE);
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(_lineVertices.size()));
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    ++_drawCalls;
}

// Finds the texture by the picture's address and uploads again when its pixels lie elsewhere.
// Pixels altered in place are not noticed, so a new image needs a new buffer.
GLuint Painter::TextureOf(const Picture& picture)
{
    auto& [pixels, texture] = _photographs[&picture];
    if (pixels == picture.pixels.data())
        return texture;
    pixels = picture.pixels.data();
    GLuint name = 0;
    glGenTextures(1, &name);
    texture = GlTexture(name);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, picture.width, picture.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    return texture;
}

// Lays the interface over whichever target is bound, which is _picture both after DrawWorld and
// without a camera. A changed atlas is uploaded first, even if there is nothing to draw.
void Painter::DrawInterface(const UiDrawing& drawing, const UiAtlas& atlas)
{
    if (atlas.version != _atlasVersion)
    {
        GLuint name = 0;
        glGenTextures(1, &name);
        _atlas = GlTexture(name);
        _atlasVersion = atlas.version;
        glBindTexture(GL_TEXTURE_2D, _atlas);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, atlas.width, atlas.height, 0, GL_RED, GL_UNSIGNED_BYTE,
                     atlas.coverage.data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    }
    if (drawing.commands.empty())
        return;
    _interfaceProgram.Use();
    _interfaceProgram.Set("size", Vector2{float(_picture.width()), float(_picture.height())});
    glBindVertexArray(_streamArray);
    Fill(GL_ARRAY_BUFFER, _streamVertices, drawing.vertices);
    Fill(GL_ELEMENT_ARRAY_BUFFER, _streamIndices, drawing.indices);
    Attribute(0, 2, GL_FLOAT, false, sizeof(UiVertex), offsetof(UiVertex, position));
    Attribute(1, 2, GL_FLOAT, false, sizeof(UiVertex), offsetof(UiVertex, uv));
    Attribute(2, 4, GL_UNSIGNED_BYTE, true, sizeof(UiVertex), offsetof(UiVertex, color));
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    for (const UiCommand& command : drawing.commands)
    {
        if (command.indexCount == 0)
            continue;
        _interfaceProgram.Set("isPicture", int(command.picture != nullptr));
        glBindTexture(GL_TEXTURE_2D, command.picture ? TextureOf(*command.picture) : GLuint(_atlas));
        glScissor(int(command.clip.x), int(command.clip.y), int(command.clip.width), int(command.clip.height));
        // The offset is in bytes: a first index of 6 starts at 24.
        glDrawElements(GL_TRIANGLES, command.indexCount, GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(std::size_t(command.firstIndex) * sizeof(std::uint32_t)));
        ++_drawCalls;
    }
    // Left on, it would cut off the next glClear as well.
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
}

// Resize comes first because DrawWorld and the interface take their size from _picture, and Update
// before any batch is collected.
void Painter::Draw(Game& game, const UiDrawing& interface, const UiAtlas& atlas)
{
    _drawCalls = 0;
    _picture.Resize(game.screen().width(), game.screen().height(), GL_RGBA8, 1);
    game.rendering().Update(game.world());
    if (const Camera* const camera = FindCamera(game))
    {
        DrawWorld(game, *camera);
    }
    else
    {
        _picture.Use();
        glClear(GL_COLOR_BUFFER_BIT);
    }
    DrawInterface(interface, atlas);
}

// Shows what the last Draw left, without drawing it anew, so it can be repeated. The shader reads
// texture unit 0, where samplers start when nobody sets them.
void Painter::Show(int width, int height) const
{
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, width, height);
    _copyProgram.Use();
    glBindTexture(GL_TEXTURE_2D, _picture.texture());
    glBindVertexArray(_empty);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

// Reads the last picture back as RGBA bytes, top row first. glReadPixels waits until drawing is
// done.
Picture Painter::Capture() const
{
    Picture picture{_picture.width(), _picture.height(), {}};
    const std::size_t row = std::size_t(picture.width) * 4;
    std::vector<std::uint8_t> rows(row * std::size_t(picture.height));
    _picture.Use();
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    // OpenGL's lowest row comes first.
    picture.pixels.reserve(rows.size());
    for (int y = picture.height - 1; y >= 0; --y)
    {
        const auto begin = rows.begin() + std::ptrdiff_t(row) * y;
        picture.pixels.insert(picture.pixels.end(), begin, begin + std::ptrdiff_t(row));
    }
    return picture;
}

} // namespace platform
