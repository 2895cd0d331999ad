#pragma once

#include "core/time/time_scale_provider.h"
#include "platform/scene/scene.h"
#include "platform/services/social.h"

#include <optional>
#include <vector>

namespace game
{

/// The game's end of the social network's service, which may cover the game: then its time stands still.
class FacebookServiceComponent : public Component
{
    REFLECTED(FacebookServiceComponent)
public:
    void WhenCreated() override { _sdk.emplace(game()); }
    void SetTimeScaleService(TimeScaleProvider& timeScale) { _timeScale = &timeScale; }
    /// What fails is reported, and the game begins all the same.
    void Initialize();
    Social& sdk() { return *_sdk; }

private:
    /// Tells the service that the game has begun.
    void Activate();
    void OnHide(bool isGameShown);

    std::optional<Social> _sdk;
    TimeScaleProvider* _timeScale = nullptr;
    /// One for each time that the game was covered.
    std::vector<TimePause> _pauses;
};

class FacebookProvider
{
public:
    FacebookProvider(FacebookServiceComponent& component, TimeScaleProvider& timeScale) : _component(component)
    {
        _component.SetTimeScaleService(timeScale);
    }
    void Initialize() { _component.Initialize(); }

private:
    FacebookServiceComponent& _component;
};

} // namespace game
