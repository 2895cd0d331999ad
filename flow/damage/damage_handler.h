#pragma once

#include "core/names.h"

namespace platform
{
struct Contact;
}

namespace game
{

/// Turns hits into damage.
class DamageHandler
{
public:
    /// How hard another body runs into somebody; 0 when it only is overtaken.
    static float GetCollisionDamageForce(const Contact& contact);
};

} // namespace game
