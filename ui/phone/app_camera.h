#pragma once

#include "core/services/screen_share_provider.h"
#include "platform/base/events.h"

#include <optional>

namespace game
{

class AdvertsProvider;
class EventMachine;
class PhoneScreen;

/// The phone's camera: turns and zooms the view and takes pictures on which neither phone nor adverts are seen.
class AppCamera
{
public:
    AppCamera(PhoneScreen& phone, ScreenShareProvider& screenShareProvider, EventMachine& eventMachine,
              AdvertsProvider& advertsProvider)
        : _phone(phone), _screenShareProvider(screenShareProvider), _eventMachine(eventMachine),
          _advertsProvider(advertsProvider)
    {
    }
    void AddListeners();
    void RemoveListeners();

    Event<> OnCloseEvent;
    Event<> OnMakePhotoBeginEvent;
    /// The picture is taken, and its file is being written.
    Event<> OnMakePhotoFinishEvent;
    /// The file is there.
    Event<const ShareTaskContext&> OnPhotoCompleteEvent;

private:
    /// Share of the slider, for each click and each notch of the wheel.
    static constexpr float ZoomStep = 0.1f;

    void OnToggle();
    void OnZoom(float zoom);
    void MoveZoom(float by);
    void OnPhoto();
    void OnClose();
    Routine TakingPhoto();
    /// Adverts come back, however it has ended.
    void EndAttempt();

    PhoneScreen& _phone;
    ScreenShareProvider& _screenShareProvider;
    EventMachine& _eventMachine;
    AdvertsProvider& _advertsProvider;
    OwnLife _life;
    /// From the press of the button until the file is there or will not come.
    std::optional<OwnLife> _attempt;
    Subscriptions _listeners;
};

} // namespace game
