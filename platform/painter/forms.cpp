/*
 * Makes and keeps the vertex buffers of each mesh, one for each level of detail, and its hiding
 * blocks. Everything is made when first asked for and found again by the mesh's formLife. A
 * coarser level shares the buffer of the finer one unless it saves enough triangles.
 */
#include "platform/painter/forms.h"

#include "platform/gl/linear.h"

namespace platform
{
namespace
{

/// Share of the triangles that a coarser form of a mesh may have.
constexpr float Worthwhile = 0.85f;

} // namespace

Forms::Form Forms::MakeForm(Triangles triangles)
{
    for (Vertex& vertex : triangles.vertices)
    {
        const Vector3 light = Linear(vertex.color);
        vertex.color = {light.x, light.y, light.z, vertex.color.a};
    }
    const auto form = std::make_shared<GlVertices>(&Vertex::position, &Vertex::normal, &Vertex::color, &Vertex::bone);
    form->Fill(triangles.vertices, triangles.indices, GL_STATIC_DRAW);
    return form;
}

const GlVertices& Forms::Of(const Mesh& mesh, int detailLevel)
{
    auto& forms = _models[mesh.formLife()].forms;
    Form& form = forms[std::size_t(detailLevel)];
    if (form)
        return *form;
    if (detailLevel == 0)
    {
        form = MakeForm({mesh.vertices(), mesh.indices()});
        return *form;
    }
    // Goes down to level 0 if need be, which fills the finer entry that is copied next.
    const GlVertices& finer = Of(mesh, detailLevel - 1);
    form = forms[std::size_t(detailLevel - 1)];
    // One that was dented has no parts.
    if (mesh.parts.empty())
        return *form;
    Triangles coarse = CoarseTriangles(mesh.parts, DetailLevels[std::size_t(detailLevel)]);
    // If the finer form has 3000 indices, the coarser one needs fewer than 2550 to get its own
    // buffer.
    if (float(coarse.indices.size()) < float(finer.count()) * Worthwhile)
        form = MakeForm(std::move(coarse));
    return *form;
}

const std::vector<Block>& Forms::BlocksOf(const Mesh& mesh)
{
    std::optional<std::vector<Block>>& blocks = _models[mesh.formLife()].blocks;
    if (!blocks)
        blocks = platform::BlocksOf(mesh);
    return *blocks;
}

} // namespace platform
