/*
 * Bundles the services that the job handlers share, so that they take one argument instead of a
 * dozen. It owns nothing: the members are references, bound once at creation, and what they refer
 * to must outlive the bundle.
 */
#pragma once

#include "core/names.h"

namespace platform
{
class Component;
}

namespace game
{

class AdaptiveDifficultyProvider;
class EffectsHandler;
class EventMachine;
class MasteringHandler;
class MiniGameHandler;
class MiniGameMachine;
class NavigatorModule;
class PathHandler;
class PlayerHandler;
class RigAnimator;
struct SpawnManager;

/// With whom the handlers of the jobs work.
struct JobServices
{
    /// Runs their routines.
    Component& host;
    // JobsModule fills the members by position, so a change of their order must be made there too.
    MiniGameMachine& machine;
    MiniGameHandler& miniGameHandler;
    MasteringHandler& masteringHandler;
    EventMachine& eventMachine;
    PlayerHandler& playerHandler;
    NavigatorModule& navigator;
    PathHandler& pathHandler;
    EffectsHandler& effectsHandler;
    RigAnimator& rigAnimator;
    SpawnManager& spawnManager;
    AdaptiveDifficultyProvider& adaptiveDifficulty;
};

} // namespace game
