#pragma once

#include "world/units/unit_settings.h"

namespace game
{

/// An inhabitant or a vehicle of the city. Its pool takes it out of the world and back into it, and never destroys it.
class IUnit
{
public:
    virtual ~IUnit() = default;
    /// Its scene object's, the same for its whole life.
    virtual int id() const = 0;
    virtual bool isSpawned() const = 0;
    /// Which of its stays in the world this is: by then it may serve somebody else than at the last look.
    int spawnNumber() const { return _spawnNumber; }
    /// Whether it takes orders. People get their mind some frames after they were made.
    virtual bool IsReady() const { return true; }
    virtual Vector3 position() const = 0;
    virtual Quaternion rotation() const = 0;
    virtual UnitSettings* Template() const = 0;
    /// Binds it to the object made for it.
    virtual void Init(Object& object) = 0;
    virtual void SetTemplate(UnitSettings& settings) = 0;
    /// While somebody needs it, no pool takes it back.
    virtual bool IsReleaseLocked() const = 0;
    virtual void Respawn(Vector3 position, Quaternion rotation) = 0;
    virtual void Release() = 0;
    /// False when somebody has destroyed its scene object: it can't come back.
    virtual bool Exists() const = 0;

    /// Its pool counts.
    void CountSpawn() { ++_spawnNumber; }

private:
    int _spawnNumber = 0;
};

} // namespace game
