#pragma once

#include "world/streaming/world_processor.h"

namespace game
{

/// Decides when the city is loaded around the camera, loaded ahead of a journey, and unloaded.
class WorldExplorer
{
public:
    WorldExplorer(Game& game, const WorldTraverse& traverse, const WorldSettings& settings);
    const Life& life() const { return _life; }

    /// Skipped while anything loads, and before the time has come.
    void Update(Vector3 position, Vector3 direction, float time);
    /// Ends when the place stands whole; it then stays for a while.
    Task<> Preload(Vector3 position, float time);
    /// Now and then.
    void Flush(float time);
    void FlushForce(float time) { Unload(time, 0); }
    void Unload(float time, float expireTime);
    bool IsPreloading() const;
    void SetOptimization(bool enabled) { _processor.SetOptimization(enabled); }

private:
    /// One that is free.
    WorldProcessor& GetProcessor();

    Game& _game;
    const WorldTraverse& _traverse;
    float _preloadExpireTime;
    WorldGrid _grid;
    float _lastUpdateTime = 0;
    float _lastFlushTime = 0;
    WorldProcessor _processor;
    std::vector<std::unique_ptr<WorldProcessor>> _preloaders;
    OwnLife _life;
};

} // namespace game
