#include "world/faces_catalog.h"

namespace game
{

const FaceInfo* FacesCatalog::GetNpcFace(Random& random, FaceType type) const
{
    const auto fits = [&](const FaceInfo& face) { return type == FaceType::Universal || face.faceType == type; };
    const int count = int(std::ranges::count_if(list, fits));
    if (count == 0)
        return nullptr;
    int chosen = random.Index(std::max(count - 1, 1));
    return &*std::ranges::find_if(list, [&](const FaceInfo& face) { return fits(face) && chosen-- == 0; });
}

REFLECT_FIELDS(FaceInfo, faceType, faceMaterial, faceClosedEyesMaterial, faceRageMaterial)

REFLECT(FacesCatalog, Asset) { FIELDS(FacesCatalog, list, blinkSpeed, blinkInterval, rageDuration, rageChance) }

} // namespace game
