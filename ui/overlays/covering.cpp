#include "ui/overlays/covering.h"

namespace game
{

Routine Covering(Handle<FadeScreen> cover)
{
    do
    {
        if (cover->phase() == FadePhase::Clear)
            cover->FadeIn();
        co_await NextFrame();
    } while (cover->phase() != FadePhase::Closed);
}

} // namespace game
