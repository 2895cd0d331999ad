#pragma once

#include "platform/gl/buffers.h"
#include "platform/painter/brush.h"
#include "platform/painter/forms.h"
#include "platform/painter/sight.h"

#include <vector>

namespace platform
{

class GlProgram;

/// Equal things, drawn in one call.
struct Group
{
    const Mesh* mesh;
    const GlVertices* form;
    const Material* material;
    bool inFront;
    /// Too far away for anybody to see what it mirrors.
    bool isDull;
    /// Of each thing.
    int bones;
    /// Number of the first pose.
    int first;
    int count = 0;
};

/// What a camera or a light sees of all things.
class Groups
{
public:
    static constexpr float Unseen = -1;

    /// In a shadow all materials are equal.
    Groups(Forms& forms, Brush& brush, bool isShadow) : _forms(forms), _brush(brush), _isShadow(isShadow) {}

    /// Anew. `pixelAt` tells how many metres a pixel covers at a place, or that it is Unseen.
    template <class PixelAt>
    void Collect(const Rendering& rendering, const Sight& sight, PixelAt pixelAt)
    {
        _groups.clear();
        _poses.clear();
        for (const int number : rendering.batchesByMesh())
        {
            const Batch& batch = rendering.batches()[std::size_t(number)];
            if (!batch.mesh || !batch.material || batch.shadows == (_isShadow ? ShadowMode::Off : ShadowMode::Only))
                continue;
            _levels.clear();
            for (const Batch::Place& place : batch.places)
            {
                // What lies before everything is hidden by nothing.
                const float pixel = !sight.Shows(place.layer)     ? Unseen
                                    : batch.inFront && !_isShadow ? 0
                                                                  : pixelAt(place);
                _levels.push_back(pixel < 0 ? NoLevel
                                            : LevelAt(pixel, batch.poses[_levels.size() * std::size_t(batch.bones)]));
            }
            Add(batch);
        }
        _poseList.Fill(_poses);
    }

    auto begin() { return _groups.begin(); }
    auto end() { return _groups.end(); }
    const Batch::Pose& FirstPose(const Group& group) const { return _poses[std::size_t(group.first)]; }

    /// Before the first group is drawn with it.
    void ApplyTo(const GlProgram& program) const;
    /// With a program that is in use.
    void Draw(const Group& group, const GlProgram& program) const;

private:
    static constexpr int NoLevel = -1;
    static int LevelAt(float pixel, const Batch::Pose& pose);
    /// Its places that have a level.
    void Add(const Batch& batch);

    Forms& _forms;
    Brush& _brush;
    const bool _isShadow;
    std::vector<Group> _groups;
    std::vector<Batch::Pose> _poses;
    /// By which shaders read them.
    GlList _poseList{GL_RGBA32F};
    /// Of detail, for the places of the batch that is looked at.
    std::vector<int> _levels;
};

} // namespace platform
