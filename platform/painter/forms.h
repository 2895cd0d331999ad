#pragma once

#include "platform/gl/vertices.h"
#include "platform/painter/by_life.h"
#include "platform/painter/detail.h"
#include "platform/painter/hiding.h"

#include <array>
#include <memory>
#include <optional>

namespace platform
{

/// Meshes as they are drawn, from near and from far.
class Forms
{
public:
    /// With the fields of Vertex; empty where nothing of the mesh is seen any more.
    const GlVertices& Of(const Mesh& mesh, int detailLevel);
    /// What of it hides other things.
    const std::vector<Block>& BlocksOf(const Mesh& mesh);
    void FreeUnused() { _models.FreeUnused(); }

private:
    using Form = std::shared_ptr<const GlVertices>;
    /// What was asked for so far.
    struct Model
    {
        /// Levels that look nearly the same are one.
        std::array<Form, DetailLevels.size()> forms;
        std::optional<std::vector<Block>> blocks;
    };
    static Form MakeForm(Triangles triangles);

    ByLife<Model> _models;
};

} // namespace platform
