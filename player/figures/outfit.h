#pragma once

#include "core/names.h"
#include "platform/picture/render.h"

#include <vector>

namespace game
{

/// What of a figure an outfit changes, by the names of the objects that show it.
ENUMERATION(FigurePart, Skin, Hair, Glasses, Shirt, Trousers, Shoes)

class Garment : public Asset
{
    REFLECTED(Garment)
public:
    FigurePart part = FigurePart::Skin;
    Mesh* mesh = nullptr;
    Material* material = nullptr;
};

/// How somebody looks, from head to toe.
struct Outfit
{
    REFLECTED(Outfit)
    std::vector<Garment*> garments;

    /// Takes off what the figure wore before.
    void PutOn(const Object& figure) const;
};

/// What people of one kind may look like.
class Wardrobe : public Asset
{
    REFLECTED(Wardrobe)
public:
    std::vector<Outfit> outfits;
};

} // namespace game
