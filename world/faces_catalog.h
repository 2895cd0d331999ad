#pragma once

#include "core/helpers/min_max_value.h"
#include "platform/picture/render.h"

#include <vector>

namespace game
{

ENUMERATION(FaceType, Guy, Girl, Universal)

struct FaceInfo
{
    REFLECTED(FaceInfo)
    FaceType faceType = FaceType::Universal;
    /// Eyes open.
    Material* faceMaterial = nullptr;
    Material* faceClosedEyesMaterial = nullptr;
    Material* faceRageMaterial = nullptr;
};

/// The faces that people may have, and how they blink and rage.
class FacesCatalog : public Asset
{
    REFLECTED(FacesCatalog)
public:
    std::vector<FaceInfo> list;
    /// Seconds for which the eyes are shut.
    MinMaxValue blinkSpeed;
    MinMaxValue blinkInterval;
    MinMaxValue rageDuration;
    MinMaxValue rageChance;

    /// One of the type, of all for `Universal`, but never the last of them. None without a face of the type.
    const FaceInfo* GetNpcFace(Random& random, FaceType type) const;
    float GetRageChance(Random& random) const { return rageChance.Random(random); }
};

} // namespace game
