#include "platform/game.h"

#include "platform/effects/effects.h"
#include "platform/interface/interface.h"
#include "platform/people/animation.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"
#include "platform/picture/render.h"
#include "platform/scene/layers.h"
#include "platform/services/adverts.h"
#include "platform/services/analytics.h"
#include "platform/services/crash.h"
#include "platform/services/device.h"
#include "platform/services/gameservices.h"
#include "platform/services/remoteconfig.h"
#include "platform/sound/audio.h"

namespace platform
{

Game::Game(const GameOptions& options)
    : _realTime(options.realTime), _random(options.seed),
      _preferences(options.data.empty() ? options.data : options.data / "preferences.json", _log),
      _process(options.data, _log),
      _localisation(options.assets.empty() ? options.assets : options.assets / "texts/words.json",
                    Process::systemLanguage(), _log),
      _dispatcher(_clock, _log), _tasks(_dispatcher, _log), _routines(_clock, _log), _tweens(_clock, _log),
      _animators(std::make_unique<Animators>(_clock)), _device(std::make_unique<Device>(*this)),
      _adverts(std::make_unique<Adverts>(*this)), _analytics(std::make_unique<Analytics>()),
      _crash(std::make_unique<Crash>()), _gameServices(std::make_unique<GameServices>(*this)),
      _remoteConfig(std::make_unique<RemoteConfig>(
          *this, options.assets.empty() ? options.assets : options.assets / "remote/configuration.json")),
      _assets(*this, options.assets),
      _layers(_assets.Has("Layers") ? &_assets.Get<Layers>("Layers") : &_assets.Add<Layers>("Layers")),
      _physics(std::make_unique<Physics>(*this)), _audio(std::make_unique<Audio>(*this)),
      _screen(std::make_unique<Screen>()), _rendering(std::make_unique<Rendering>(*this)),
      _input(std::make_unique<Input>()), _interface(std::make_unique<Interface>(*this)), _world(*this), _scenes(*this)
{
}

Game::~Game() { Close(); }

void Game::Close()
{
    // One listener that fails must not cost what all others have to keep.
    try
    {
        OnClosing.Raise();
    }
    catch (...)
    {
        _log.Uncaught(std::current_exception(), "OnClosing");
    }
    _world.DestroyAll();
    _world.FreeDestroyed();
    _preferences.Flush();
}

void Game::Frame(double seconds, double longest)
{
    _clock.BeginFrame(seconds, longest);
    _dispatcher.BeginFrame();
    _rendering->effects().BeginFrame();
    _world.RunStarts();

    _input->BeginFrame();
    _interface->Update(*_input);
    _world.Run(Phase::Input);

    StepPhysics();

    _world.RunStarts();
    _world.Run(Phase::Frame);

    _assets.Update();
    _scenes.Update();
    _adverts->Update();
    _dispatcher.Run();
    _routines.ResumeFrame();

    _tweens.Advance();
    _animators->Advance();

    _world.Run(Phase::AfterFrame);
    _rendering->effects().Advance();

    _audio->Update();
    if (drawFrame)
        drawFrame();
    _routines.ResumeAfterDrawing();

    _scenes.Change();
    _world.FreeDestroyed();
    _preferences.Update(_clock.exactUnscaledTime());
    _process.Update(_clock.exactUnscaledTime());
}

void Game::Frames(int count, double seconds)
{
    for (int i = 0; i < count; ++i)
        Frame(seconds);
}

void Game::StepPhysics()
{
    _timeToStep += double(_clock.frameTime());
    if (_timeToStep > TimeTolerance)
        _physics->BeginSteps();
    // The last step goes beyond the frame, and the picture shows what lies between it and the one before.
    while (_timeToStep > TimeTolerance)
    {
        _timeToStep -= double(_clock.stepLength());
        _clock.SetInStep(true);
        _world.Run(Phase::Step);
        _physics->Step(_clock.stepLength());
        _routines.ResumeAfterStep();
        _clock.SetInStep(false);
    }
    const double ahead = -_timeToStep > TimeTolerance ? -_timeToStep / double(_clock.stepLength()) : 0;
    _physics->Show(float(1 - ahead));
}

} // namespace platform
