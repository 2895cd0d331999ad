/*
 * Bundles references to the services that the shop's pages use; it owns none of them, so they must
 * outlive the bundle and the pages that keep it.
 */
#pragma once

namespace game
{

class CountersProvider;
class EventMachine;
class InventoryMachine;
class PlayerProvider;
class PreviewProvider;
class SessionTimerProvider;
class ShopProvider;
class TimerProvider;

/// With whom the pages of the shop work.
struct ShopServices
{
    ShopProvider& shopProvider;
    PlayerProvider& playerProvider;
    PreviewProvider& previewProvider;
    InventoryMachine& inventoryMachine;
    EventMachine& eventMachine;
    TimerProvider& timerProvider;
    CountersProvider& countersProvider;
    SessionTimerProvider& sessionTimerProvider;
};

} // namespace game
