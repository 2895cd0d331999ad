/*
 * Runs loading, updating, saving and clearing over explicit lists of storages, each ending in an
 * event for the whole. The lists differ on purpose of the operation, so a new storage must be
 * entered in each one it belongs to. Saving first sets the texts in the preferences and then
 * flushes them once; only a successful flush is announced.
 */
#include "core/saving/save_machine.h"

#include "analytics/records.h"
#include "core/saving/records.h"
#include "core/start/crash_logger.h"
#include "flow/records.h"
#include "jobs/records.h"
#include "missions/records.h"
#include "platform/game.h"
#include "player/records.h"
#include "progression/records.h"
#include "shop/records.h"
#include "vehicles/records.h"
#include "world/records.h"

#include <initializer_list>
#include <stdexcept>

namespace game
{

// Each key is where the record is found again: changing one leaves the stored progress behind
// under the old key. Two storages must not share a key, or they would overwrite each other.
SaveMachine::SaveMachine(Game& game)
    : _game(game), _player(game, "player.storage"), _segmentation(game, "segmentation.storage"),
      _consent(game, "consent.storage"), _inventory(game, "inventory.storage"), _spawn(game, "spawn.storage"),
      _garage(game, "garage.storage"), _gameService(game, "services.storage"),
      _offersRotation(game, "offer.rotation.storage"), _memes(game, "memes.storage"),
      _vehicleMusic(game, "vehicle.music.storage"), _settings(game, "settings.storage"),
      _missions(game, "missions.storage"), _cinematic(game, "cinematic.storage"), _skin(game, "skin.storage"),
      _gifts(game, "gifts.storage"), _quests(game, "bp.quests.storage"), _counters(game, "counters.storage"),
      _offerImpression(game, "offer.imp.storage"), _timer(game, "timer.storage"), _unlock(game, "unlock.storage"),
      _vote(game, "vote.storage"), _hamster(game, "hamster.storage"), _adverts(game, "adverts.storage"),
      _rent(game, "rent.storage"), _battlePass(game, "bp.storage"), _discountOffer(game, "discount.storage"),
      _collector(game, "collector.storage")
{
}

// Defined here, where the record types are complete; the header only declares them.
SaveMachine::~SaveMachine() = default;

void SaveMachine::LoadAll()
{
    // Each storage raises its own loaded event inside this loop, when those further down the list
    // still hold their earlier records. Whoever needs several records waits for OnLoadAll.
    // Consent, offer rotation and memes are not in the list and have to be loaded through their
    // own storages.
    for (StorageBase* const storage : std::initializer_list<StorageBase*>{
             &_inventory,       &_spawn,         &_garage,       &_gameService, &_skin,    &_vehicleMusic, &_settings,
             &_missions,        &_player,        &_segmentation, &_cinematic,   &_gifts,   &_quests,       &_counters,
             &_offerImpression, &_timer,         &_unlock,       &_vote,        &_hamster, &_adverts,      &_rent,
             &_battlePass,      &_discountOffer, &_collector})
        storage->Load();
    OnLoadAll.Raise();
}

void SaveMachine::UpdateAll()
{
    // Only these storages are told to push their records out; the others raise no update event
    // here.
    for (StorageBase* const storage : std::initializer_list<StorageBase*>{
             &_inventory, &_spawn, &_garage, &_gameService, &_vehicleMusic, &_missions, &_player, &_segmentation})
        storage->Update();
    OnUpdateAll.Raise();
}

bool SaveMachine::SaveStorages()
{
    // Consent, offer rotation, memes and cinematic are not in this list; they are stored when Save
    // is called on their own storage.
    for (StorageBase* const storage : std::initializer_list<StorageBase*>{
             &_inventory,     &_spawn,    &_garage, &_gameService,  &_skin,    &_gifts,    &_vehicleMusic,
             &_settings,      &_missions, &_player, &_segmentation, &_quests,  &_counters, &_offerImpression,
             &_timer,         &_unlock,   &_vote,   &_hamster,      &_adverts, &_rent,     &_battlePass,
             &_discountOffer, &_collector})
        storage->Save();
    // Save only sets texts in the preferences, so one flush after the loop serves them all.
    if (_game.preferences().Flush())
        return true;
    // The exception is made only to be reported and is not thrown, so a failed save does not
    // interrupt the caller.
    CrashLogger::LogException(_game, std::make_exception_ptr(std::runtime_error("The progress could not be saved")));
    return false;
}

void SaveMachine::SaveAll()
{
    if (SaveStorages())
        OnSaveAll.Raise();
}

void SaveMachine::AutoSave()
{
    // Writes the same records as SaveAll; only the event differs, so listeners can tell the two
    // apart.
    if (SaveStorages())
        OnAutoSave.Raise();
}

// The result is dropped and neither save event is raised, but a failure is still reported and each
// storage still raises its own events.
void SaveMachine::SilentSave() { SaveStorages(); }

void SaveMachine::ClearAll()
{
    // Takes in each storage the class owns, also those that LoadAll and SaveStorages leave out.
    // Only stored texts go: the records in memory stay, so a SaveAll without a LoadAll in between
    // would write the old progress back.
    for (StorageBase* const storage : std::initializer_list<StorageBase*>{
             &_inventory,    &_spawn,    &_garage,   &_gameService,     &_consent,       &_offersRotation, &_memes,
             &_vehicleMusic, &_missions, &_settings, &_player,          &_segmentation,  &_cinematic,      &_skin,
             &_gifts,        &_quests,   &_counters, &_offerImpression, &_timer,         &_unlock,         &_vote,
             &_hamster,      &_adverts,  &_rent,     &_battlePass,      &_discountOffer, &_collector})
        storage->Clear();
    OnClearAll.Raise();
}

} // namespace game
