#pragma once

#include "flow/inventory/items.h"

#include <memory>
#include <typeindex>
#include <vector>

namespace game
{

/// Makes a model fit for the stage.
class IPrepare
{
public:
    virtual ~IPrepare() = default;
    virtual void Prepare(Object& instance) const = 0;
};

/// Only the stage's camera sees it.
class BasePrepare : public IPrepare
{
public:
    void Prepare(Object& instance) const override;
};

class WeaponPrepare : public BasePrepare
{
};

class SkinPrepare : public BasePrepare
{
};

/// It stands there whole, and is not for rent.
class VehiclePrepare : public BasePrepare
{
public:
    void Prepare(Object& instance) const override;
};

/// Knows what each kind of item needs. Kinds that derive from one of these need nothing.
class PreviewPrepare
{
public:
    PreviewPrepare();

    void Prepare(const ItemObject& item, Object& instance) const { Prepare(typeid(item), instance); }
    template <class T>
    void Prepare(Object& instance) const
    {
        Prepare(typeid(T), instance);
    }

private:
    void Prepare(std::type_index kind, Object& instance) const;

    std::vector<std::pair<std::type_index, std::unique_ptr<IPrepare>>> _preparers;
};

} // namespace game
