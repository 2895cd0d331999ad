#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

class DamageManagerData;
class EffectsManagerData;
class FpsSfxManagerData;
class InventorySettings;
class PlayerManagerData;
class SaveSettings;

/// The root of the settings of a gameplay scene.
class GameManagerData : public Asset
{
    REFLECTED(GameManagerData)
public:
    InventorySettings* inventorySettings = nullptr;
    EffectsManagerData* effectsManagerData = nullptr;
    DamageManagerData* damageManagerData = nullptr;
    FpsSfxManagerData* fpsSfxManagerData = nullptr;
    PlayerManagerData* playerManagerData = nullptr;
    SaveSettings* saveSettings = nullptr;

    /// The game has one set of controls, those of a phone.
    bool IsMobile() const { return true; }
};

} // namespace game
