#include "core/settings_data.h"

namespace game
{

REFLECT(SettingsData, Asset)
{
    FIELDS(SettingsData, firebaseConfigWaitingTimeout)
}

} // namespace game
