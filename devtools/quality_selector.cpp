/*
 * Fills the drop-down beside it with the renderer's quality names, in their own order, and writes
 * the number of a newly chosen entry into the rendering settings.
 */
#include "devtools/quality_selector.h"

#include "platform/game.h"
#include "platform/interface/drop_down.h"
#include "platform/picture/render.h"

namespace game
{

void QualitySelector::WhenCreated()
{
    DropDown& dropDown = *object().Find<DropDown>();
    const auto& names = Rendering::QualityNames;
    dropDown.AddOptions(std::vector<std::string>(names.begin(), names.end()));
    dropDown.onValueChanged.AddFor(life(), [this](int level) { game().rendering().settings.quality = level; });
}

REFLECT(QualitySelector, Component) {}

} // namespace game
