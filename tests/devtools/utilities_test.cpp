/*
 * Checks small developer tools: a frame rate meter, a printer of tables, a switch for the
 * interface and a drawer of bounds. Tools that belong in the world are added to an object and then
 * either called directly or stepped by frames. Their results are read from a label, the log, the
 * objects' active state or the lines handed to rendering.
 */
#include "devtools/drawers.h"
#include "devtools/fps_measure.h"
#include "devtools/printer.h"
#include "devtools/promo_maker.h"
#include "platform/game.h"
#include "progression/rewards/gift_day_item.h"
#include "shop/products/products.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Developer : testing::Test
{
    Game game;
    Object& object = game.world().Create("Tool");
};

} // namespace

TEST_F(Developer, FramesAreCountedWhileTheGameRuns)
{
    const Label& label = object.Add<Label>();
    // Nothing links the meter to the label but the object they share.
    FpsMeasure& meter = object.Add<FpsMeasure>();
    meter.updateInterval = 1;
    meter.mode = FpsMeasure::Modes::InstantAndMovingAverage;
    // One frame more than a second needs, so that rounding in the summed sixtieths can't leave the
    // interval just short.
    game.Frames(61, 1.0 / 60);
    EXPECT_EQ(label.text(), "60 / 60");
    game.Frames(31, 1.0 / 30);
    game.clock().SetTimeScale(0);
    // Frames with time stopped are left out; at this rate they would raise both numbers.
    game.Frames(100, 1.0 / 200);
    game.clock().SetTimeScale(1);
    game.Frames(31, 1.0 / 30);
    // The last interval ran at 30, and the average covers all three: (60 + 30 + 30) / 3 = 40.
    EXPECT_EQ(label.text(), "30 / 40");
    EXPECT_EQ(FpsMeasure::GetCounterValue(-1), "00");
    EXPECT_EQ(FpsMeasure::GetCounterValue(7), "07");
}

TEST(Printer, LeavesOutWhatIsUnfinished)
{
    Game game({.assets = ASSETS_FOLDER});
    // Reads the newest log line, so it has to be called right after the printing it checks.
    const auto logged = [&] { return game.log().lines().back().text; };
    Printer& printer = game.world().Create("Tool").Add<Printer>();
    const auto item = [&](const char* name) { return &game.assets().Get<ProductItemData>(name); };
    ProductItemData unfinished;
    printer.persistentItems = {item("ShotgunProduct"), &unfinished, item("BatProduct")};
    printer.PrintCsv();
    // The empty product adds no row; with it there would be a third newline.
    EXPECT_EQ(std::ranges::count(logged(), '\n'), 2);

    WeaponObject& shotgun = game.assets().Get<WeaponObject>("Shotgun");
    WeaponObject& pistol = game.assets().Get<WeaponObject>("Pistol");
    const std::string table = printer.PrintPower(printer.persistentItems, {&pistol, &shotgun});
    // No product in the list sells the pistol, so a dash stands where the product would be.
    EXPECT_TRUE(table.starts_with("-,Pistol,")) << "nobody sells it: " << table;

    GiftDayItem first;
    GiftDayItem second;
    Asset* const money = &game.assets().Get<Asset>("Money");
    const auto give = [](GiftDayItem& gift, Asset* item, int count) {
        gift.items.emplace_back();
        gift.items.back().item = item;
        gift.items.back().count = count;
    };
    give(first, money, 100);
    give(first, &shotgun, 7);
    give(first, money, 50);
    give(second, money, 100);
    printer.gifts = {&first, &second};
    printer.PrintChests();
    EXPECT_EQ(logged(), "Value: 50, Count: 1");
    // Amounts are counted across gifts: 100 appears in both and 50 in one, which is written last.
    EXPECT_TRUE(game.log().Has(LogKind::Info, "Value: 100, Count: 2"));
}

TEST_F(Developer, PicturesKeepTheMissions)
{
    PromoMaker& promo = object.Add<PromoMaker>();
    Object& map = object.AddChild("Map");
    Object& mission = object.AddChild("Mission");
    promo.miniMapUiElements = {Handle<Object>(map)};
    promo.missionsUiElements = {Handle<Object>(mission)};
    promo.UiHide();
    EXPECT_FALSE(map.active());
    // Mission elements stay visible while the rest of the interface is hidden.
    EXPECT_TRUE(mission.active());
    promo.UiShow();
    EXPECT_TRUE(map.active());
}

TEST_F(Developer, ScenesShownAloneAreDrawnOver)
{
    MeshRenderer& cube = object.AddChild("Cube").Add<MeshRenderer>();
    Mesh& mesh = game.assets().Add<Mesh>("Cube");
    mesh.parts.emplace_back();
    mesh.Build();
    cube.mesh = &mesh;
    cube.Refresh();
    cube.object().SetPosition({5, 0, 0});
    const Bounds bounds = DrawRendererBounds::GetModelBounds(object);
    // The cube sits around x = 5, so a minimum of -0.5 shows that the box also takes in the space
    // around the parent at the origin.
    EXPECT_EQ(bounds.min(), (Vector3{-0.5f, -0.5f, -0.5f}));
    EXPECT_EQ(bounds.max(), (Vector3{5.5f, 0.5f, 0.5f}));

    DrawRendererBounds& drawer = object.Add<DrawRendererBounds>();
    game.Frames(3, 0.1);
    // The number is compared after one more frame: if lines piled up from frame to frame, it would
    // have grown.
    const std::size_t lines = game.rendering().lines().size();
    EXPECT_GT(lines, 0u);
    game.Frame(0.1);
    EXPECT_EQ(game.rendering().lines().size(), lines);
    drawer.SetEnabled(false);
    game.Frame(0.1);
    EXPECT_TRUE(game.rendering().lines().empty()) << "each lasts for its frame";
}
