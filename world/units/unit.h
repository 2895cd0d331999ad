#pragma once

#include "world/units/unit_settings.h"

namespace game
{

struct Outfit;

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
    /// Metres from there to the unit or to the way on which it goes to and fro, whichever is nearer.
    virtual float GetDistance(Vector3 place) const { return Distance(position(), place); }
    virtual UnitSettings* Template() const = 0;
    /// Null for who has no choice, and for vehicles.
    const Outfit* outfit() const { return _outfit; }
    void Wear(const Outfit& outfit)
    {
        _outfit = &outfit;
        Dress();
    }
    /// For who takes another's place.
    void WearSameAs(const IUnit& other)
    {
        if (other._outfit)
            Wear(*other._outfit);
    }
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

protected:
    /// Puts the outfit on its figure.
    virtual void Dress() {}

private:
    int _spawnNumber = 0;
    const Outfit* _outfit = nullptr;
};

} // namespace game
