/*
 * Turns the camera page's buttons and slider into game events and runs one photo attempt at a time
 * as a routine on the phone. An attempt hides the adverts, waits for the end of the frame and asks
 * for a screenshot. It ends in EndAttempt, reached from either callback, from a phone being
 * disabled or from RemoveListeners.
 */
#include "ui/phone/app_camera.h"

#include "core/adverts/adverts_provider.h"
#include "flow/event_machine.h"
#include "platform/interface/widgets.h"
#include "ui/phone/phone_screen.h"

namespace game
{

void AppCamera::AddListeners()
{
    _listeners.Add(_phone.appCameraToggleMode->onClick, this, &AppCamera::OnToggle);
    _listeners.Add(_phone.appCameraZoom->onValueChanged, this, &AppCamera::OnZoom);
    _listeners.Add(_phone.appCameraZoomIn->onClick.Subscribe([this] { MoveZoom(ZoomStep); }));
    _listeners.Add(_phone.appCameraZoomOut->onClick.Subscribe([this] { MoveZoom(-ZoomStep); }));
    _listeners.Add(_phone.appCameraPhoto->onClick, this, &AppCamera::OnPhoto);
    _listeners.Add(_phone.appCameraClose->onClick, this, &AppCamera::OnClose);
    // A death switches the phone off, and with it the routine that takes the picture.
    _listeners.Add(_phone.OnDisableEvent, this, &AppCamera::EndAttempt);
}

void AppCamera::RemoveListeners()
{
    _listeners.Clear();
    EndAttempt();
}

void AppCamera::OnToggle() { _eventMachine.FireSelfieCameraToggle(); }
void AppCamera::OnZoom(float zoom) { _eventMachine.FireSelfieCameraZoom(zoom); }
// No limit is applied here: from 0.5 one click asks the slider for 0.6 or 0.4.
void AppCamera::MoveZoom(float by) { _phone.appCameraZoom->SetValue(_phone.appCameraZoom->value() + by); }

void AppCamera::OnPhoto()
{
    // A press is ignored while an attempt is open, so the next picture has to wait until the last
    // file is there or has failed.
    if (!_attempt)
        _phone.StartRoutine(TakingPhoto());
}

Routine AppCamera::TakingPhoto()
{
    _attempt.emplace();
    OnMakePhotoBeginEvent.Raise();
    _advertsProvider.HideBanner();
    _advertsProvider.HideCounter();
    // The begin event and the hiding come before this wait, so that the frame is drawn with their
    // changes in it.
    co_await EndOfFrame();

    // Taken before the request, because a callback may come when _attempt is already empty or
    // holds a later attempt, which it must not end.
    const Life attempt = *_attempt;
    _screenShareProvider.MakeScreenshot(
        [this, attempt](const ShareTaskContext& context) {
            if (!attempt.alive())
                return;
            OnPhotoCompleteEvent.Raise(context);
            EndAttempt();
        },
        [this, attempt] {
            if (attempt.alive())
                EndAttempt();
        });
    _eventMachine.FireSelfieCameraPhoto();
    OnMakePhotoFinishEvent.Raise();
}

void AppCamera::EndAttempt()
{
    // Several paths may end the same attempt; only the first brings the adverts back.
    if (!_attempt)
        return;
    _attempt.reset();
    _advertsProvider.ShowBanner();
    _advertsProvider.ShowCounter();
}

void AppCamera::OnClose()
{
    _advertsProvider.ShowInterstitial(_life, "camera_close", [this] { OnCloseEvent.Raise(); }, InterStyle::Gift);
}

} // namespace game
