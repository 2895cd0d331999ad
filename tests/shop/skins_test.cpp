#include "flow/inventory/inventory_machine.h"
#include "flow/records.h"
#include "platform/base/text.h"
#include "platform/game.h"
#include "shop/player_provider.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/skins/skin_provider.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// Plain elements: type and what they override.
class Skins : public testing::Test
{
public:
    Skins()
    {
        Add("hair A", SkinType::Hair);
        Add("body B", SkinType::Body);
        Add("legs L", SkinType::Legs);
        Add("legs M", SkinType::Legs);
        Add("hat C", SkinType::Hat, {SkinType::Hair});
        Add("suit S", SkinType::Body, {SkinType::Legs});
        Add("none", SkinType::None);
        for (const char* const name : {"body B", "legs L"})
            data.defaultSkins.push_back(&game.assets().Get<SkinSkinnedMeshRenderer>(name));
        data.unlockedSkins = data.defaultSkins;
        data.requiredTypes = {SkinType::Body, SkinType::Legs};
        storage.Load();
        playerStorage.Load();
        skins = std::make_unique<SkinProvider>(storage, data);
    }

    void Add(const char* name, SkinType type, std::vector<SkinType> overrides = {})
    {
        SkinSkinnedMeshRenderer& element = game.assets().Add<SkinSkinnedMeshRenderer>(name);
        element.id = name;
        element.elementType = type;
        element.overrideType = std::move(overrides);
        element.content = original;
        data.allSkins.push_back(&element);
    }

    using Ids = std::vector<std::string>;

    Game game;
    Handle<SkinnedRenderer> original = game.world().CreateTemplate("cloth").Add<SkinnedRenderer>();
    SkinServiceData data;
    Storage<SkinStorage> storage{game, "skin.storage"};
    Storage<PlayerData> playerStorage{game, "player.storage"};
    Storage<InventoryData> inventoryStorage{game, "inventory.storage"};
    std::unique_ptr<SkinProvider> skins;
};

TEST_F(Skins, AreOfferedWithLockedSecretsLast)
{
    SoftShop::CategoryData category;
    for (const auto& [name, secret] : {std::pair("hat C", true), {"body B", false}, {"legs M", true}})
    {
        SoftShop::ItemData& offer = game.assets().Add<SoftShop::ItemData>(std::string("offer of ") + name);
        offer.secret = secret;
        offer.content = game.assets().Find(name);
        category.items.push_back(&offer);
    }
    category.items.push_back(&game.assets().Add<SoftShop::ItemData>("nothing to wear"));
    skins->AddSkin("legs M");
    std::string offered;
    for (const SoftShop::ItemData* const item : SoftShop::CategoryDataProvider(category, *skins).GetItems())
        offered += item->skin()->ID() + ", ";
    EXPECT_EQ(offered, "body B, legs M, hat C, ");
}

TEST_F(Skins, TakeThePlaceOfWhatTheyOverride)
{
    EXPECT_EQ(skins->CreateSkin({"hair A", "body B"}, "hat C"), Ids({"body B", "hat C"}));
    EXPECT_EQ(skins->CreateSkin({"body B", "legs L"}, "suit S"), Ids({"suit S"}));
    EXPECT_EQ(skins->CreateSkin({"suit S"}, "legs M"), Ids({"suit S", "legs M"}));
    EXPECT_EQ(skins->CreateSkin({"body B", "legs L"}, "body B"), Ids({"legs L", "body B"}));
    EXPECT_EQ(skins->CreateSkin({"body B"}, "unknown"), Ids({"body B"}));
}

TEST_F(Skins, LeaveAWholePersonWhateverIsPutOn)
{
    EXPECT_EQ(skins->PutOn({"suit S"}, "legs M"), Ids({"legs M", "body B"})) << "trousers take the suit off";
    EXPECT_EQ(skins->PutOn({"body B", "legs L", "hat C"}, "hair A"), Ids({"body B", "legs L", "hair A"}));
    EXPECT_EQ(skins->PutOn({"body B", "legs M"}, "suit S"), Ids({"suit S"}));
    EXPECT_EQ(skins->PutOn({"body B", "legs L"}, "unknown"), Ids({"body B", "legs L"}));
}

TEST_F(Skins, OutfitsHaveOnlyWhatIsOwnedAndAllThatIsRequired)
{
    EXPECT_EQ(skins->FilterSkin({"hat C", "legs M"}), Ids({"body B", "legs L"})) << "nothing is owned";
    skins->AddSkin("hat C");
    EXPECT_EQ(skins->FilterSkin({"hat C", "legs M"}), Ids({"hat C", "body B", "legs L"}));
    skins->AddSkin("suit S");
    EXPECT_EQ(skins->FilterSkin({"suit S"}), Ids({"suit S"})) << "it covers the legs";
}

TEST_F(Skins, DressFigures)
{
    Object& figure = game.world().Create("figure");
    SkinConfiguration& configuration = figure.Add<SkinConfiguration>();
    configuration.bonesSource = figure.AddChild("skin").Add<SkinnedRenderer>();
    std::string heard;
    configuration.OnChangedElementEvent.AddFor(figure.life(),
                                               [&](SkinType, const std::string& id) { heard += id + "; "; });
    configuration.OnChangedRendererEvent.AddFor(figure.life(), [&](SkinType, const Handle<MeshRenderer>& renderer) {
        heard += renderer->object().name() + "; ";
    });
    skins->Attach(configuration, Ids{"suit S", "none", "unknown"});
    EXPECT_EQ(heard, "suit S; cloth; none; ");
    EXPECT_EQ(figure.childCount(), 2);
    // A worn suit that covers the legs goes when trousers come.
    skins->Attach(configuration, "legs M");
    EXPECT_EQ(skins->SerializeConfiguration(configuration), Ids({"none", "legs M"}));
    EXPECT_EQ(figure.childCount(), 2);
    EXPECT_FALSE(configuration.GetRenderer(SkinType::Body));
    skins->Dress(configuration, Ids{"suit S"});
    EXPECT_EQ(skins->SerializeConfiguration(configuration), Ids({"suit S"}));
    EXPECT_EQ(figure.childCount(), 2);
}

TEST_F(Skins, ANewPlayerGetsHisOutfitOnce)
{
    InventorySettings settings;
    settings.inventory = &game.assets().Add<InventoryObject>("belongings");
    InventoryMapperData items;
    for (const char* const name : {"body B", "legs L", "legs M"})
    {
        SkinObject& item = game.assets().Add<SkinObject>(std::string("item of ") + name);
        item.id = int(items.skins.size()) + 1;
        item.content = game.assets().Find(name);
        items.skins.push_back(&item);
        settings.allItems.push_back(&item);
    }
    InventoryMachine inventory(inventoryStorage, settings);
    const InventoryMapperProvider mapper(items);
    PlayerProvider player(inventory, mapper, *skins, playerStorage, storage, inventoryStorage);
    player.Initialize();
    EXPECT_EQ(player.GetSkin(), Ids({"body B", "legs L"}));
    // The city begins by loading everything.
    storage.Load();
    playerStorage.Load();
    inventoryStorage.Load();
    inventoryStorage.Update();
    EXPECT_TRUE(skins->IsUnlocked("legs L"));
    EXPECT_TRUE(inventory.HasPersistentItem(*items.skins[1]));
    EXPECT_FALSE(inventory.HasAnyItem(*items.skins[2]));

    int changes = 0;
    const Subscription subscription = player.OnSkinUpdatedEvent.Subscribe([&] { ++changes; });
    player.AddSkinItem("legs M");
    player.AddSkinItem("unknown");
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(inventory.HasPersistentItem(*items.skins[2]));
    // Sold once, and no longer in the catalogue.
    skins->AddSkin("vanished");
    player.Initialize();
    EXPECT_EQ(player.GetSkin(), Ids({"body B", "legs M"}));
    // Saved when a suit could stay below trousers.
    player.SetSkin({"suit S", "legs M"});
    player.Initialize();
    EXPECT_EQ(player.GetSkin(), Ids({"legs M", "body B"}));

    playerStorage.GetData()->killsSessionRecord = 1;
    std::string records;
    const Subscription record = player.OnKillsSessionRecordChangedEvent.Subscribe(
        [&](PlayerCounterEvent change) { records += platform::Format("{0} {1}; ", change.Previous, change.Current); });
    for (int i = 0; i < 3; ++i)
        player.AddKills(5);
    EXPECT_EQ(records, "1 2; 2 3; ");
    EXPECT_EQ(player.GetKillsCount(), 15);
}

} // namespace
