#pragma once

#include "core/names.h"

#include <memory>
#include <vector>

namespace platform
{
class Asset;
}

namespace game
{

class InventoryMachine;
class PlayerProvider;

/// Gives the player one kind of content.
class IGiftApply
{
public:
    virtual ~IGiftApply() = default;
    /// False for content of another kind. `instantShow`: a weapon goes right into the hands.
    virtual bool Apply(Asset* data, int count, bool instantShow) = 0;
};

/// Unlocks a piece of clothing and puts it on.
class SkinApplier : public IGiftApply
{
public:
    explicit SkinApplier(PlayerProvider& playerProvider) : _playerProvider(playerProvider) {}
    bool Apply(Asset* data, int count, bool instantShow) override;

private:
    PlayerProvider& _playerProvider;
};

/// Adds an item to what the player owns.
class InventoryApplier : public IGiftApply
{
public:
    explicit InventoryApplier(InventoryMachine& inventoryMachine) : _inventoryMachine(inventoryMachine) {}
    bool Apply(Asset* data, int count, bool instantShow) override;

private:
    InventoryMachine& _inventoryMachine;
};

/// Hands each line of a reward to whoever knows its kind.
class GiftsApplier
{
public:
    GiftsApplier(InventoryMachine& inventoryMachine, PlayerProvider& playerProvider);
    void Apply(Asset* data, int count, bool instantShow);

private:
    std::vector<std::unique_ptr<IGiftApply>> _appliers;
};

} // namespace game
