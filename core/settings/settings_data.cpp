#include "core/settings/settings_data.h"

#include "core/settings/settings_screen.h"

#include <algorithm>

namespace game
{
namespace
{

template <class Option, class Value>
int IndexOf(const std::vector<Option>& options, Value Option::* field, const Value& value)
{
    const auto found = std::ranges::find(options, value, field);
    return found == options.end() ? -1 : int(found - options.begin());
}

} // namespace

int SettingsData::GetFPSOptionIndex(int frameRate) const { return IndexOf(fpsOptions, &FPSOption::fps, frameRate); }
int SettingsData::GetQualityOptionIndex(int level) const
{
    return IndexOf(qualityOptions, &QualityOption::level, level);
}
int SettingsData::GetBoolOptionIndex(bool state) const { return IndexOf(boolOptions, &BoolOption::state, state); }

int SettingsData::GetLanguageOptionIndex(const std::string& code) const
{
    return IndexOf(languageOptions, &LanguageOption::code, code);
}

int SettingsData::GetLanguageOptionIndex(SupportedLanguages language) const
{
    return IndexOf(languageOptions, &LanguageOption::language, language);
}

REFLECT_FIELDS(FPSOption, fps, fixedTimeStep, description)
REFLECT_FIELDS(QualityOption, level, title, description)
REFLECT_FIELDS(BoolOption, state, title)
REFLECT_FIELDS(LanguageOption, language, title, code, country)

REFLECT(SettingsData, Asset)
{
    FIELDS(SettingsData, screenTemplate, sensitivity, fpsOptions, qualityOptions, boolOptions, languageOptions,
           firebaseConfigWaitingTimeout)
}

} // namespace game
