/*
 * Names the effects and defines the event that asks for one over a channel, so that who asks need
 * not know who plays it.
 */
#pragma once

#include "core/names.h"
#include "platform/data/channels.h"

namespace game
{

// None takes -1, so the names after it count from 0, and one inserted in the middle shifts all
// that follow.
ENUMERATION(EffectName, None = -1, YellowWood, WhiteWood, YellowTree, BrownTree, BrownMetal, PunchHit, BulletHit,
            ThrowBody, WoodDoorOpen, WoodDoorClose, CarHorn, GoofyHit, WindowGlass, MetallicDoorOpen, MetallicDoorClose,
            BigExplosion, BulletBodyImpact, BulletConcreteImpact, BulletGrassImpact, BulletMetalImpact, ActionEat,
            ActionDrink, ActionToilet, ActionMicrowaveRing, MoneyExplosion, Whoosh, Pop, VehicleSparks,
            HealingExplosion, ActionLaundry, GrenadeExplosion, RocketExplosion, TrackCheckpoint, SoundPowerUp, SoundZap,
            TankTurret, MarauderRocket, MarauderMachineGun, ZombieCapsuleExplosion, IceExplosion, IceBlast,
            GiftCollectEffect)

/// A request to play an effect somewhere.
struct EffectEvent
{
    REFLECTED(EffectEvent)
    EffectName effectName = EffectName::None;
    Vector3 position;
    Quaternion rotation;
};

CHANNEL(EffectEventEvent, EffectEvent)

} // namespace game
