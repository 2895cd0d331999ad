/*
 * Dresses a figure by going through the values of FigurePart and finding for each the renderer
 * whose object bears its name.
 */
#include "player/figures/outfit.h"

#include <algorithm>

namespace game
{

void Outfit::PutOn(const Object& figure) const
{
    // Inactive ones count too, or parts that are hidden at the moment would keep their old look.
    const std::vector<Handle<MeshRenderer>> renderers = figure.FindAllDown<MeshRenderer>(Inactive::Included);
    for (const Constant& part : TypeOf<FigurePart>().constants)
    {
        const auto renderer = std::ranges::find_if(
            renderers, [&](const Handle<MeshRenderer>& other) { return other->object().name() == part.name; });
        if (renderer == renderers.end())
            continue;
        // The first garment for a part wins. A part without one has its renderer switched off,
        // which takes off the glasses, say, of the outfit before.
        const auto garment = std::ranges::find(garments, FigurePart(part.value), &Garment::part);
        if (garment != garments.end())
        {
            (*renderer)->mesh = (*garment)->mesh;
            (*renderer)->material = (*garment)->material;
            (*renderer)->Refresh();
        }
        (*renderer)->SetEnabled(garment != garments.end());
    }
}

REFLECT(Garment, Asset) { FIELDS(Garment, part, mesh, material) }

REFLECT_FIELDS(Outfit, garments)

REFLECT(Wardrobe, Asset) { FIELDS(Wardrobe, outfits) }

} // namespace game
