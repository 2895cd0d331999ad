/*
 * Lists the advert unit ids read from the LocalKeys asset.
 */
#include "core/configuration/local_keys.h"

namespace game
{

REFLECT(LocalKeys, Asset) { FIELDS(LocalKeys, rewarded, interstitial, banner) }

} // namespace game
