/*
 * Tests how game data becomes objects: each test writes JSON files into a temporary folder and
 * lets a Game read them. A few small assets and one component, reflected with required and
 * optional fields, give the data something to fill. The tests follow assets that name each other,
 * mistakes that end in the log, scenes made of templates, and loads that end on later frames. All
 * files are written before the first call of game(), because that call creates the Game over the
 * folder.
 */
#include "platform/base/files.h"
#include "platform/data/bound_event.h"
#include "platform/game.h"
#include "platform/picture/photograph.h"

#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

class Shelf : public Asset
{
    REFLECTED(Shelf)
public:
    // Caps the count after the fields are filled, so a 50 in the file that arrives as 10 proves
    // that this ran.
    void WhenLoaded(Game&) override { count = std::min(count, 10); }
    int count = 1;
    Shelf* next = nullptr;
    Shelf* spare = nullptr;
    std::vector<AssetReference> pictures;
    Map<std::string, int> prices;
};
REFLECT(Shelf, Asset)
{
    // A missing next is reported, while count and spare may be left out. Missing lists and maps
    // are not reported either: Second has no pictures or prices and adds no failure for them.
    FIELDS(Shelf, next, pictures, prices)
    OPTIONAL_FIELDS(Shelf, count, spare)
}

struct Plank
{
    REFLECTED(Plank)
    float length = 1;
    float width = 0.2f;
};
REFLECT(Plank)
{
    FIELDS(Plank, length)
    OPTIONAL_FIELDS(Plank, width)
}

class Carpenter : public Asset
{
    REFLECTED(Carpenter)
public:
    float price = 1;
    int days = 1;
    Plank sample;
    std::vector<Plank> planks;
};
REFLECT(Carpenter, Asset) { FIELDS(Carpenter, price, days, sample, planks) }

class Drawing : public Asset
{
    REFLECTED(Drawing)
public:
    float width = 1;
    std::vector<Plank> planks;
};
REFLECT(Drawing, Asset)
{
    // With this, left out numbers are no failure, even those inside the planks: the Drawing below
    // gives neither its width nor a plank's length and the log stays empty.
    type.HasDefaults();
    FIELDS(Drawing, width, planks)
}

class Lamp : public Component
{
    REFLECTED(Lamp)
public:
    // Shared by all lamps and kept between tests, so a test has to set it to 0 before it counts.
    static inline int created = 0;
    void WhenCreated() override { ++created; }
    void Switch(bool on, Vector2 size) { lit = on ? size.x : 0; }
    Handle<Lamp> other;
    Handle<Object> bulb;
    Shelf* shelf = nullptr;
    BoundEvent<> OnDark;
    float lit = -1;
};
REFLECT(Lamp, Component)
{
    // Calls in the data find the method by this name, as in "Lamp.Switch".
    FIELDS(Lamp, other, bulb, shelf, OnDark, lit)
    type.Operation("Switch", &Lamp::Switch);
}

class DataFiles : public testing::Test
{
public:
    void Write(const std::string& name, const std::string& text) { WriteFileSafely(folder.path() / name, text); }
    Game& game()
    {
        // Created on the first call, so that a test can fill the folder before; later calls give
        // the same Game.
        if (!_game)
            _game = std::make_unique<Game>(GameOptions{.assets = folder.path()});
        return *_game;
    }

    // Stands before _game because members are destroyed in reverse order: the Game goes first,
    // then the folder it reads from.
    TemporaryFolder folder;

private:
    std::unique_ptr<Game> _game;
};

TEST_F(DataFiles, AssetsReferToEachOtherAndReportMistakes)
{
    // A file in settings gives its asset the file's name, while a collection names its assets by
    // key. First and Second point at each other, and Third stands in two collections.
    Write("settings/First.json", R"({"type": "Shelf", "count": 50, "next": "Second", "pictures": ["a", "b"],
                                     "prices": {"tea": 3}, "colour": 1})");
    Write("collections/small.json", R"({"Second": {"type": "Shelf", "next": "First", "count": "many"},
                                        "Third": {"type": "Shelf"}})");
    Write("collections/more/large.json", R"({"Third": {"type": "Shelf"}})");
    Shelf& first = game().assets().Get<Shelf>("First");
    EXPECT_EQ(first.count, 10);
    EXPECT_EQ(first.next->next, &first);
    EXPECT_EQ(first.next->assetName(), "Second");
    EXPECT_EQ(first.pictures.at(1).address, "b");
    EXPECT_EQ(first.prices.Get("tea"), 3);
    const Log& log = game().log();
    EXPECT_TRUE(log.Has(LogKind::Data, "First.json: First: "));
    EXPECT_TRUE(log.Has(LogKind::Data, "has no field colour"));
    EXPECT_TRUE(log.Has(LogKind::Data, "small.json: Second.count: no number"));
    EXPECT_TRUE(log.Has(LogKind::Data, "both hold Third"));
    // The three are the unknown colour, the text in place of a number, and the name Third held
    // twice.
    EXPECT_EQ(log.failures(), 3);
    game().assets().Find("Third");
    EXPECT_TRUE(log.Has(LogKind::Data, "Third.next: is not set"));
    EXPECT_EQ(game().assets().Find("Nothing"), nullptr);
    // Two more than before: the next that Third lacks, and the search for Nothing, which gives
    // null and is logged.
    EXPECT_EQ(log.failures(), 5);
}

TEST_F(DataFiles, ListsAllOfATypeThatStandInCollections)
{
    Write("collections/small.json", R"({"Wide": {"type": "Shelf"}, "Oak": {"type": "Carpenter"}})");
    Write("collections/more/large.json", R"({"High": {"type": "Shelf"}})");
    Write("settings/Alone.json", R"({"type": "Shelf"})");
    Assets& assets = game().assets();
    Asset* const wide = assets.Find("Wide");
    // Who was loaded before stands there, too.
    EXPECT_EQ(assets.All<Shelf>(), (std::vector<Shelf*>{&assets.Get<Shelf>("High"), dynamic_cast<Shelf*>(wide)}));
    // Wide, Oak and High. Alone is a Shelf too, but stands in settings and not in a collection.
    EXPECT_EQ(assets.All<Asset>().size(), 3);
}

TEST_F(DataFiles, NumbersOfSettingsStandInTheData)
{
    // Left out are the price, the whole sample and the length of the second plank. The missing
    // widths are optional and don't count, which makes three failures.
    Write("settings/Carpenter.json", R"({"type": "Carpenter", "days": 3, "planks": [{"length": 2}, {"width": 0.1}]})");
    Write("settings/Drawing.json", R"({"type": "Drawing", "planks": [{}]})");
    game().assets().Find("Drawing");
    const Log& log = game().log();
    EXPECT_EQ(log.failures(), 0);
    game().assets().Find("Carpenter");
    for (const char* const number : {"price", "sample.length", "planks.length"})
        EXPECT_TRUE(log.Has(LogKind::Data, std::string("Carpenter.json: Carpenter.") + number + ": is not set"));
    EXPECT_EQ(log.failures(), 3);
}

// The paths are meant from each copy's own place: "." is the copy itself and "./Bulb" its child.
// "Lamp/Bulb" begins with the template's name, yet has to reach the copy's bulb even when the copy
// is called First.
constexpr const char* LampTemplate = R"({
    "name": "Lamp",
    "components": [{"type": "Lamp", "other": ".", "bulb": "./Bulb", "shelf": "Shelf", "lit": 2,
                    "OnDark": [{"call": "Lamp.Switch", "with": [true, [4, 5]]},
                               {"call": "Object.SetActive", "on": "Lamp/Bulb", "with": [false]}]}],
    "children": [{"name": "Bulb"}]})";

TEST_F(DataFiles, ScenesAreMadeOfTemplatesAndReplaceEachOtherAtTheEndOfAFrame)
{
    Write("settings/Shelf.json", R"({"type": "Shelf", "next": "Shelf"})");
    Write("templates/Lamp.json", LampTemplate);
    // An entry with two places makes two objects, so the scene has three roots. The fourth number
    // of a place turns the object around the upward axis: 90 makes it look to the right, and
    // without it it looks forward.
    Write("scenes/Street.json", R"({"objects": [
        {"template": "Lamp", "name": "First", "components": [{"type": "Lamp", "other": "Last"}],
         "places": [[1, 0, 0, 90], [2, 0, 0]]},
        {"name": "Last", "template": "Lamp", "position": [0, 3, 0], "rotation": [0, 90, 0],
         "children": [{"name": "Bulb", "position": [0, 1, 0]}, {"name": "Shade"}, {"name": "Shade"}]}]})");
    Write("scenes/Empty.json", R"({"objects": []})");
    Lamp::created = 0;
    game().scenes().LoadNow("Street");
    World& world = game().world();
    EXPECT_EQ(game().log().failures(), 0);
    // Two copies called First and one Last; the template's own lamp must not be counted.
    EXPECT_EQ(Lamp::created, 3);
    ASSERT_EQ(world.rootCount(), 3);
    Lamp& first = *world.root(0).Find<Lamp>();
    EXPECT_EQ(&first.other->object(), world.FindObject("Last"));
    EXPECT_EQ(&first.bulb->root(), &world.root(0));
    // The template's bulb is changed, shades are new.
    EXPECT_EQ(first.other->object().childCount(), 3);
    EXPECT_EQ(first.other->bulb->localPosition(), Vector3::Up);
    EXPECT_EQ(first.lit, 2);
    // The copy for the second place comes after Last, so it is root 2 and not root 1.
    EXPECT_EQ(world.root(2).position(), Vector3(2, 0, 0));
    EXPECT_EQ(world.root(0).forward(), Vector3::Right);
    EXPECT_EQ(world.root(2).forward(), Vector3::Forward);
    // Runs both calls of the template in the copy: Switch(true, [4, 5]) sets lit to 4, and
    // SetActive(false) puts out the bulb.
    first.OnDark.Raise();
    EXPECT_EQ(first.lit, 4);
    EXPECT_FALSE(first.bulb->active());

    SceneLoad load = game().scenes().Load("Empty");
    EXPECT_FALSE(load.done());
    // The load needs real time as well as frames. The limit of 1000 rounds lets a load that never
    // ends fail at the check below instead of hanging the test.
    for (int i = 0; i < 1000 && !load.done(); ++i)
    {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        game().Frame(0);
    }
    ASSERT_TRUE(load.done());
    // A loaded scene changes nothing yet: the old roots stay until it is activated and one more
    // frame has run.
    EXPECT_EQ(world.rootCount(), 3);
    const SceneActivation activation = load.Activate();
    EXPECT_FALSE(activation.done());
    game().Frame(0);
    EXPECT_TRUE(activation.done());
    EXPECT_EQ(world.rootCount(), 0);
    EXPECT_EQ(game().scenes().active(), "Empty");
    EXPECT_THROW(game().scenes().LoadNow("Nowhere"), std::exception);
}

TEST_F(DataFiles, APhotographThatCantBeReadIsClearAndNamed)
{
    Write("settings/Torn.json", R"({"type": "Photograph"})");
    Write("settings/Lost.json", R"({"type": "Photograph"})");
    Write("pictures/Torn.jpg", "half a picture");
    // Torn has a picture file that can't be decoded, Lost has none at all. Both must give a
    // picture with an alpha of 0 and an error that names them.
    for (const std::string name : {"Torn", "Lost"})
    {
        const Picture* const picture = game().assets().Get<Photograph>(name).ColoredPicture();
        ASSERT_TRUE(picture);
        EXPECT_EQ(picture->At(0, 0)[3], 0);
        EXPECT_TRUE(game().log().Has(LogKind::Error, name));
    }
}

TEST_F(DataFiles, LoadsEndOnALaterFrameAndAreCounted)
{
    Write("settings/Shelf.json", R"({"type": "Shelf", "next": "Shelf"})");
    Write("templates/Lamp.json", LampTemplate);
    Assets& assets = game().assets();
    AssetLoad first = assets.Load("Lamp");
    AssetLoad second = assets.Load("Lamp");
    AssetLoad released = assets.Load("Lamp");
    // Holds Shelf back: after two frames it has still not ended, after the third it has.
    assets.DelayLoad("Shelf", 2);
    const AssetLoad late = assets.Load("Shelf");
    // Given up before the load has ended, which must not take the result from the other two.
    released.Release();
    EXPECT_FALSE(first.ended());
    game().Frame(0);
    game().Frame(0);
    // The handle turns false when the object is destroyed, so it can still be asked after the
    // releases.
    const Handle<Object> object(first.result<Object>());
    ASSERT_TRUE(object);
    EXPECT_EQ(second.result<Object>(), object.get());
    EXPECT_FALSE(late.ended());
    game().Frame(0);
    EXPECT_TRUE(late.result<Shelf>());
    first.Release();
    // Releasing the same load twice counts once. Otherwise this would use up the share of second
    // and the object would be gone too early.
    first.Release();
    EXPECT_TRUE(object);
    second.Release();
    EXPECT_FALSE(object);

    const Task<Handle<Object>> instance = assets.Instantiate("Lamp");
    assets.FailLoad("Broken");
    const AssetLoad broken = assets.Load("Broken");
    game().Frames(2, 0);
    EXPECT_TRUE(broken.task().failed());
    ASSERT_TRUE(instance.result());
    assets.ReleaseInstance(instance.result());
    EXPECT_FALSE(instance.result());
    // The load that was made to fail shows it in its task and not in the log.
    EXPECT_EQ(game().log().failures(), 0);
}

} // namespace
