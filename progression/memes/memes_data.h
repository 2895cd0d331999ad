#pragma once

#include "core/time/worker.h"
#include "flow/inventory/items.h"

#include <vector>

namespace game
{

class MemeCardItem;

namespace Scriptables
{

/// The photo cards that lie in the city, and what they bring.
class MemesData : public Asset
{
    REFLECTED(MemesData)
public:
    WorkerSettings* hintWorker = nullptr;
    /// All of them, in the order of the collection.
    std::vector<NonConsumableObject*> cards;
    /// For missions: no hint leads there, and they are not shown when they are found.
    std::vector<NonConsumableObject*> cardsExcludedFromHinting;
    Handle<MemeCardItem> listItem;
    /// Metres of the circle in which the card lies.
    float hintRadius = 20;
    /// Seconds.
    float hintDuration = 60;
    /// How far from the card the circle's middle may lie, as a share of the radius.
    float hintMaxOffset = 0.8f;
    /// Money for a card that is found for the first time.
    int earnPerMeme = 100;
};

} // namespace Scriptables
} // namespace game
