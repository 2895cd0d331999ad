/*
 * Checks that the player's records survive being written to the preferences and read back, and
 * what happens when they are missing, damaged or from an older game. A SaveMachine holds one
 * storage for each kind of record; a test changes a record in memory, saves it, and inspects
 * either the stored text or the record after loading. Loading replaces the records in memory, and
 * listeners hear of it when updating follows.
 */
#include "core/saving/garage_loader.h"
#include "core/saving/records.h"
#include "core/saving/save_machine.h"
#include "flow/records.h"
#include "missions/records.h"
#include "platform/data/json.h"
#include "platform/game.h"
#include "platform/services/crash.h"
#include "player/records.h"
#include "progression/records.h"
#include "world/records.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// The machine is declared after the game whose preferences it writes to. A second machine on the
// same game finds the same stored records, as the next start of the game would.
class Saves : public testing::Test
{
public:
    std::string Stored(const std::string& key) { return game.preferences().GetText(key); }

    Game game;
    SaveMachine machine{game};
};

TEST_F(Saves, StoreRecordsToTheByte)
{
    machine.garageStorage().GetData()->SetGarageVehicle(3, 12);
    machine.garageStorage().Save();
    // The whole text is compared, so a changed name, order or spacing of the fields shows up here.
    EXPECT_EQ(Stored("garage.storage"), "eyJnYXJhZ2UiOnsibV9LZXlzIjpbM10sIm1fVmFsdWVzIjpbMTJdfX0=");
    machine.spawnStorage().GetData()->SetSpawnId(7);
    machine.spawnStorage().GetData()->SetGroupUsageByKey("a", "x");
    machine.spawnStorage().GetData()->SetGroupUsageByKey("a", "b");
    machine.spawnStorage().Save();
    EXPECT_EQ(Stored("spawn.storage"), "eyJzcGF3bklkIjo3LCJncm91cHNVc2FnZSI6W3sia2V5IjoiYSIsInZhbHVlIjoiYiJ9XX0=");

    machine.hamsterStorage().GetData()->promoCode = "é€😀";
    machine.hamsterStorage().Save();
    // Characters beyond ASCII are stored as escapes of four hexadecimal digits, and one that does
    // not fit into 16 bits becomes a pair of them.
    EXPECT_NE(FromBase64(Stored("hamster.storage")).find(R"(\u00e9\u20ac\ud83d\ude00)"), std::string::npos);
    machine.hamsterStorage().Load();
    EXPECT_EQ(machine.hamsterStorage().GetData()->promoCode, "é€😀");
    // A text cut amid a character, lone surrogates, a long form: the record stays readable.
    machine.hamsterStorage().GetData()->promoCode = "a\xe2\x82|\xed\xa0\x80|\xc0\xaf|\xff";
    machine.hamsterStorage().Save();
    machine.hamsterStorage().Load();
    // Each byte that is not part of valid UTF-8 turns into one question mark, so the length in
    // bytes is kept: two, three, two and one. The separators show that the text after a bad place
    // is read on correctly.
    EXPECT_EQ(machine.hamsterStorage().GetData()->promoCode, "a??|???|??|?");
}

TEST_F(Saves, BeginNewAndComeBackWhole)
{
    int updates = 0;
    const Subscription heard = machine.playerStorage().OnUpdateAfterLoadingEvent.Subscribe([&] { ++updates; });
    // Nothing is stored yet, so loading gives the records their starting values and says so in the
    // log. Updating is a step of its own after that.
    machine.LoadAll();
    machine.UpdateAll();
    EXPECT_EQ(updates, 1);
    EXPECT_TRUE(game.log().Has(LogKind::Info, "player.storage does not exist-> set default value"));
    EXPECT_EQ(machine.playerStorage().GetData()->health, 100);
    EXPECT_EQ(machine.battlePassStorage().GetData()->lastOfferDay, BattlePassStorage::Never);

    // Kept to be compared with the record after the second loading.
    const auto player = machine.playerStorage().GetData();
    player->GetStats("Taxi").level = 4;
    machine.questsStorage().GetData()->AddItem(std::make_shared<QuestPersistentItem>());
    int saved = 0;
    const Subscription announced = machine.OnSaveAll.Subscribe([&] { ++saved; });
    machine.SaveAll();
    machine.SilentSave();
    // SilentSave writes without the announcement, so two savings are heard as one.
    EXPECT_EQ(saved, 1);
    for (const char* const key : {"consent.storage", "offer.rotation.storage", "memes.storage", "cinematic.storage"})
        EXPECT_FALSE(game.preferences().Has(key)) << key;
    // Clears what is stored, not what is in memory, so the next SaveAll can write the same level
    // again.
    machine.ClearAll();
    EXPECT_FALSE(game.preferences().Has("player.storage"));
    EXPECT_EQ(machine.playerStorage().GetData()->GetStats("Taxi").level, 4);
    machine.SaveAll();
    machine.LoadAll();
    // Loading puts a new object in place of the old one. Whoever holds on to a record from before
    // must ask the storage for it again.
    EXPECT_NE(machine.playerStorage().GetData(), player);
    EXPECT_EQ(machine.playerStorage().GetData()->GetStats("Taxi").level, 4);
    EXPECT_EQ(machine.questsStorage().GetData()->items.size(), 1u);
}

TEST_F(Saves, ADamagedRecordCostsOnlyItself)
{
    machine.settingsStorage().GetData()->fps = 60;
    machine.SaveAll();
    // Stands in for a record damaged on the device, amid others that are in order.
    game.preferences().SetText("player.storage", "no Base64 at all");
    machine.LoadAll();
    EXPECT_EQ(machine.playerStorage().GetData()->health, 100);
    EXPECT_EQ(machine.settingsStorage().GetData()->fps, 60);
    // The unreadable text is kept under a second key before the starting values can overwrite it,
    // and one report is sent. The settings keep their 60, as loading goes on with the other
    // records.
    EXPECT_EQ(Stored("player.storage.broken"), "no Base64 at all");
    EXPECT_EQ(game.crash().reports().size(), 1u);
}

TEST_F(Saves, ReportARecordThatNobodyLoadedBeforeItReplacesAStoredOne)
{
    // The first saving replaces nothing, and the second replaces what this same machine wrote, so
    // neither is an error even without loading.
    machine.SaveAll();
    machine.SaveAll();
    EXPECT_EQ(game.log().Count(LogKind::Error), 0);
    SaveMachine next(game);
    next.LoadAll();
    next.SaveAll();
    EXPECT_EQ(game.log().Count(LogKind::Error), 0);
    // Neither loaded nor saved by this storage before, while the key is already taken: saving now
    // would lose the player's progress unnoticed, hence the error in the log.
    Storage<PlayerData> forgotten(game, "player.storage");
    forgotten.Save();
    EXPECT_TRUE(game.log().Has(LogKind::Error, "player.storage is replaced without ever having been loaded"));
}

TEST_F(Saves, TellTheGaragesWhatStandsInThem)
{
    struct Garages : IGarageHandler
    {
        std::string trace;
        void OnSaved(const GarageData& data) override { trace += "saved" + std::to_string(data.garage.Get(3)) + " "; }
        void OnUpdateAfterLoading(const GarageData& data) override
        {
            trace += "loaded" + std::to_string(data.garage.Get(3)) + " ";
        }
    } garages;
    GarageLoader loader(machine.garageStorage());
    loader.AddListeners();
    machine.garageStorage().GetData()->SetGarageVehicle(3, 12);
    // No garages are known to the loader yet, so this saving must pass without a call to them.
    machine.SaveAll();
    loader.Init(garages);
    machine.LoadAll();
    // Loading and updating together give a single "loaded", and the saving after it gives the
    // "saved".
    machine.UpdateAll();
    machine.SaveAll();
    loader.RemoveListeners();
    machine.SaveAll();
    EXPECT_EQ(garages.trace, "loaded12 saved12 ");
}

TEST_F(Saves, MissionNumbersOfOlderRecordsAreConvertedOnce)
{
    struct Case
    {
        int stored;
        int result;
        int revision;
    };
    // Numbers move by different amounts depending on where they lie: 5 becomes 3, 12 becomes 8, 19
    // becomes 13, but 20 becomes 22. 2 and 4 fall back to 0 with revision 1, and a negative number
    // counts as 0.
    for (const Case& known : {Case{0, 0, 0}, Case{2, 0, 1}, Case{4, 0, 1}, Case{5, 3, 2}, Case{12, 8, 2},
                              Case{19, 13, 2}, Case{20, 22, 2}, Case{25, 27, 2}, Case{-7, 0, 0}})
    {
        MissionsStorage record;
        record.mission = known.stored;
        EXPECT_EQ(record.GetMission(), known.result) << known.stored;
        // Asked a second time on purpose: the revision marks the record as converted, so the 8
        // made from 12 is not taken for an old number and converted again.
        EXPECT_EQ(record.GetMission(), known.result) << known.stored;
        EXPECT_EQ(record.revision, known.revision) << known.stored;
    }
    MissionsStorage edited;
    // Adding 2, as happens to 20 and 25, would overflow here; the result still has to be a large
    // number and not a negative one.
    edited.mission = std::numeric_limits<int>::max();
    EXPECT_GT(edited.GetMission(), 1000);
}

} // namespace
