/*
 * Builds the services behind the battle pass in one place, so that a test brings only the game,
 * the saves and a few basic providers. The members are handed to one another in the constructor:
 * skins and mapper go into player, player and events into gifts, and these with memes and missions
 * into quests, until battlePass takes what it needs. Their order of declaration is therefore part
 * of how it works.
 */
#pragma once

#include "core/saving/save_machine.h"
#include "core/services/counters_provider.h"
#include "flow/event_machine.h"
#include "missions/chain/missions_provider.h"
#include "platform/game.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/memes/memes_provider.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/rewards/gifts_provider.h"
#include "shop/player_provider.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/skins/skin_provider.h"

namespace game
{

/// The battle pass with gifts and quests, around the services that a test has made.
struct BattlePassServices
{
    // Members are made in the order they are declared below, whatever the order in this list, so
    // one that uses another must stand after it. What comes in by reference has to outlive this
    // object.
    BattlePassServices(Game& game, SaveMachine& saves, InventoryMachine& inventory, SessionTimerProvider& session,
                       const RegistrationProvider& registration, AdvertsProvider& adverts)
        : events(game, eventsSettings),
          skins(saves.skinStorage(), game.assets().Get<SkinServiceData>("SkinServiceData")),
          mapper(game.assets().Get<InventoryMapperData>("InventoryMapperData")),
          player(inventory, mapper, skins, saves.playerStorage(), saves.skinStorage(), saves.inventoryStorage()),
          gifts(game, inventory, player, game.assets().Get<GiftsServiceData>("GiftsServiceData"), events,
                saves.giftsStorage()),
          missions(saves.missionsStorage(), game.assets().Get<MissionsServiceData>("MissionsServiceData")),
          memes(game, saves.memesStorage(), game.assets().Get<Scriptables::MemesData>("MemesData")),
          quests(game, saves.questsStorage(), game.assets().Get<DailyQuestsServiceData>("DailyQuestsServiceData"),
                 gifts, memes, missions, session, inventory, registration),
          counters(saves.countersStorage()),
          battlePass({game, saves, events, inventory, gifts, quests, registration, session, counters, adverts},
                     game.assets().Get<BpServiceData>("BpServiceData"))
    {
    }

    // Stands first because events is built with it.
    EventsSettings eventsSettings;
    EventMachine events;
    SkinProvider skins;
    InventoryMapperProvider mapper;
    PlayerProvider player;
    GiftsProvider gifts;
    MissionsProvider missions;
    MemesProvider memes;
    // Needs gifts, memes and missions, so it can't move above them.
    DailyQuestsProvider quests;
    CountersProvider counters;
    // Made last and destroyed first, while the services it was given still exist.
    BpProvider battlePass;
};

} // namespace game
