/*
 * Shows a job's level, experience and progress. InitValues asks the handler for the current level
 * and sets the bar at once, while later updates bring their own model and let the bar run. Init
 * has to come first, as both InitValues and AddListeners go through the handler.
 */
#include "ui/widgets/leveling_widget.h"

#include "core/texts/strings.h"

namespace game
{

void LevelingWidget::InitValues()
{
    const LevelModel model = _masteringHandler->GetLevel(levelType);
    _slider->InitValue(model.Percent);
    Write(model);
}

void LevelingWidget::AddListeners()
{
    // The job is chosen at this moment; after a change of levelType the listeners have to be
    // removed and added again.
    _listeners.Add(_masteringHandler->OnLevelUpdated(levelType), this, &LevelingWidget::OnLevelUpdated);
}

void LevelingWidget::OnLevelUpdated(const LevelModel& model)
{
    _slider->SetValue(model.Percent);
    Write(model);
}

void LevelingWidget::Write(const LevelModel& model)
{
    _levelText->SetText(Strings::GetLevel(game(), model.Level));
    _xpText->SetText(Strings::GetXp(model.Xp, model.RequiredXp));
}

REFLECT(LevelingWidget, Component)
{
    FIELDS(LevelingWidget, levelType)
    type.Field("slider", &LevelingWidget::_slider);
    type.Field("levelText", &LevelingWidget::_levelText);
    type.Field("xpText", &LevelingWidget::_xpText);
}

} // namespace game
