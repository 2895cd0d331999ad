/*
 * Lists the fields of PhoneScreen for reflection, through which the module and the apps reach
 * their widgets and page states. The debug button is listed as optional, and AppDebug::Bind tests
 * it before use, whereas osNavigationHome, for one, is used without a test and has to be set.
 */
#include "ui/phone/phone_screen.h"

#include "core/services/counters_provider.h"
#include "platform/effects/feedback.h"
#include "platform/interface/widgets.h"
#include "ui/phone/app_ammo.h"
#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/uni_list_view.h"

namespace game
{

REFLECT(PhoneScreen, Component)
{
    FIELDS(PhoneScreen, currentTime, showPhone, hidePhone, osNavigationOff, osNavigationHome, featureGifts,
           featureQuests, featureMap, featureCamera, featureMyVehicles, featureAmmo, featureCloth, featureMemes,
           featureSettings, storeGuns02, storeVehicles01, mediaYoutube, mediaDiscord, mediaTelegram)
    FIELDS(PhoneScreen, appCameraClose, appCameraToggleMode, appCameraPhoto, appCameraZoom, appCameraZoomIn,
           appCameraZoomOut, appShareImage, appShareBack, appShareSend, counterQuests, all, smartphoneState,
           cameraState, shareState, makePhotoState, myVehiclesState, ammoState, myVehiclesList, weaponsAmmoList,
           weaponsAmmoDetails, clickFeedbacks)
    OPTIONAL_FIELDS(PhoneScreen, debug)
}

} // namespace game
