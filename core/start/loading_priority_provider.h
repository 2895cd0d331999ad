#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace platform
{
class Assets;
}

namespace game
{

/// A counted switch between loading fast and leaving the frames their time.
class LoadingPriorityProvider
{
public:
    explicit LoadingPriorityProvider(Assets& assets) : _assets(assets) {}

    void Fast();
    void Performance();
    bool isFastMode() const { return _isFast; }

    Event<> OnFastModeEvent;
    Event<> OnPerformantModeEvent;

private:
    Assets& _assets;
    int _fastCounter = 0;
    bool _isFast = false;
};

} // namespace game
