#pragma once

#include "core/helpers/elements_state.h"
#include "platform/base/events.h"
#include "platform/interface/ui.h"

namespace platform
{
class Button;
class FeedbackPlayer;
class Slider;
} // namespace platform

namespace game
{

class AbstractRunnable;
class AmmoDetailsView;
class CounterWidget;
class UniListView;

/// The player's telephone as he sees it. What its parts do stands in SmartphoneModule and in the apps.
class PhoneScreen : public Component
{
    REFLECTED(PhoneScreen)
public:
    void WhenEnabled() override { OnEnableEvent.Raise(); }
    void WhenDisabled() override { OnDisableEvent.Raise(); }

    Handle<Label> currentTime;
    Handle<AbstractRunnable> showPhone;
    Handle<AbstractRunnable> hidePhone;

    Handle<Button> osNavigationOff;
    Handle<Button> osNavigationHome;
    Handle<Button> featureGifts;
    Handle<Button> featureQuests;
    Handle<Button> featureMap;
    Handle<Button> featureCamera;
    Handle<Button> featureMyVehicles;
    Handle<Button> featureAmmo;
    Handle<Button> featureCloth;
    Handle<Button> featureMemes;
    Handle<Button> featureSettings;
    /// The developers' button, which goes the way of their panel.
    Handle<Button> debug;
    Handle<Button> storeGuns02;
    Handle<Button> storeVehicles01;
    Handle<Button> mediaYoutube;
    Handle<Button> mediaDiscord;
    Handle<Button> mediaTelegram;

    Handle<Button> appCameraClose;
    Handle<Button> appCameraToggleMode;
    Handle<Button> appCameraPhoto;
    Handle<Slider> appCameraZoom;
    // The slider's ends, one step each.
    Handle<Button> appCameraZoomIn;
    Handle<Button> appCameraZoomOut;

    Handle<Image> appShareImage;
    Handle<Button> appShareBack;
    Handle<Button> appShareSend;

    /// Of the quests' icon.
    Handle<CounterWidget> counterQuests;

    /// Everything that some page shows, and the pages.
    ElementsState all;
    ElementsState smartphoneState;
    ElementsState cameraState;
    ElementsState shareState;
    ElementsState makePhotoState;
    ElementsState myVehiclesState;
    ElementsState ammoState;

    Handle<UniListView> myVehiclesList;
    Handle<UniListView> weaponsAmmoList;
    Handle<AmmoDetailsView> weaponsAmmoDetails;
    Handle<FeedbackPlayer> clickFeedbacks;

    Event<> OnDisableEvent;
    Event<> OnEnableEvent;
};

} // namespace game
