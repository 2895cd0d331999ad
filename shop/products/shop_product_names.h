#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

namespace game
{

/// Under these names reports and saved data know what the shop sells.
ENUMERATION(ShopProductNames, none = -1, weapon_gun_pistol_00_cnt_30, weapon_gun_shotgun_00_cnt_12,
            weapon_gun_rifle_00_cnt_60, weapon_gun_sniper_00_cnt_10, weapon_gun_rocket_00_cnt_2, weapon_melee_bat_00,
            weapon_throwing_grenade_00_cnt_3, weapon_throwing_ice_grenade_00_cnt_3, weapon_throwing_star_00_cnt_10,
            weapon_throwing_zombie_capsule_00_cnt_3, vehicle_01, vehicle_02, vehicle_03, vehicle_04, offer_starter_pack,
            offer_biker_pack, offer_racer_pack, offer_swat_pack, offer_ninja_pack, offer_zombie_pack, offer_rich_pack,
            offer_money_01, offer_money_02, offer_money_03, offer_hard_01, offer_hard_02, offer_hard_03, offer_no_ads)

} // namespace game
