/*
 * Checks the helpers that load or instantiate an asset and own it until they are released. The
 * fixture writes a small assets folder and then builds a Game on it. Loading ends with later
 * frames, so Await runs some and returns the task's result. The tests release twice, release or
 * destroy the owner while loading is under way, and ask for the wrong kind, and then check that no
 * result and no object in the scene is left behind.
 */
#include "core/helpers/loaded_image_sprite.h"
#include "core/helpers/local_asset_creator.h"
#include "core/helpers/obstruction_ignored.h"
#include "core/saving/world_id.h"
#include "flow/world_id_binder.h"
#include "platform/base/files.h"
#include "platform/game.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// Screens are stood for by templates with a WorldIdBinder.
class AssetOwners : public testing::Test
{
public:
    AssetOwners()
    {
        WriteFileSafely(_folder.path() / "settings/Home.json", R"({"type": "WorldId", "id": 7})");
        WriteFileSafely(_folder.path() / "templates/Screen.json",
                        R"({"name": "Screen", "components": [{"type": "WorldIdBinder", "worldId": "Home"}]})");
        WriteFileSafely(_folder.path() / "settings/Cover.json", R"({"type": "Sprite"})");
        // Built last, when the files are in place. An asset's address is its file name without the
        // ending.
        _game = std::make_unique<Game>(GameOptions{.assets = _folder.path()});
    }
    Assets& assets() { return _game->assets(); }
    World& world() { return _game->world(); }
    Game& game() { return *_game; }
    /// Lets the task run to its end.
    template <class T>
    T Await(const Task<T>& task)
    {
        // The task must still be under way here, so nothing may have been loaded within the call
        // itself.
        EXPECT_FALSE(task.ended());
        _game->Frames(2, 0.1);
        EXPECT_TRUE(task.ended());
        // A task that failed throws its error here, which the tests with wrong kinds rely on.
        return task.result();
    }

    const AssetReference screen{"Screen"};

private:
    // Declared before the game so that the folder outlasts it.
    TemporaryFolder _folder;
    std::unique_ptr<Game> _game;
};

TEST_F(AssetOwners, LoadersHoldOneAssetUntilTheirRelease)
{
    LocalAssetAddressLoader<WorldId> loader(assets(), "Home");
    EXPECT_EQ(loader.GetResource(), nullptr);
    const WorldId* const home = Await(loader.LoadAsync());
    ASSERT_TRUE(home);
    EXPECT_EQ(home->id, 7);
    EXPECT_EQ(loader.GetResource(), home);
    loader.Release();
    loader.Release();
    EXPECT_EQ(loader.GetResource(), nullptr);

    // A release while loading is under way wins: the task still ends, but with null.
    const Task<WorldId*> late = loader.LoadAsync();
    loader.Release();
    EXPECT_EQ(Await(late), nullptr);
    // The address exists but belongs to a template, not to a WorldId.
    LocalAssetAddressLoader<WorldId> wrong(assets(), "Screen");
    EXPECT_THROW(Await(wrong.LoadAsync()), std::exception);
}

TEST_F(AssetOwners, TemplatesAreGivenBackWhenTheyLackTheComponent)
{
    LocalAssetGOReferenceLoader<WorldIdBinder> loader(assets(), screen);
    const Handle<WorldIdBinder> binder = Await(loader.LoadAsync());
    ASSERT_TRUE(binder);
    EXPECT_EQ(loader.GetResource(), binder);
    loader.Release();
    // The release ends the loaded template, so handles to its components turn empty.
    EXPECT_FALSE(binder);

    LocalAssetGOReferenceLoader<ObstructionIgnored> wrong(assets(), screen);
    try
    {
        // The template loads but lacks the component, and the error names both. FAIL leaves the
        // test at once if nothing was thrown.
        Await(wrong.LoadAsync());
        FAIL();
    }
    catch (const std::exception& error)
    {
        EXPECT_STREQ(error.what(), "Can't get component of type game::ObstructionIgnored from Screen");
    }
    EXPECT_FALSE(wrong.GetResource());
}

TEST_F(AssetOwners, CreatorsGiveTheSameInstanceUntilTheirRelease)
{
    LocalAssetReferenceCreator<WorldIdBinder> creator(assets(), screen);
    const Handle<WorldIdBinder> first = Await(creator.InstantiateAsync());
    ASSERT_TRUE(first);
    // The result is there without a frame, because the instance already exists.
    EXPECT_EQ(creator.InstantiateAsync().result(), first);
    creator.Release();
    creator.Release();
    EXPECT_FALSE(first);
    EXPECT_TRUE(Await(creator.InstantiateAsync()));
    // One root object means that the first instance left the scene before the second came.
    EXPECT_EQ(world().rootCount(), 1);
}

TEST_F(AssetOwners, NothingStaysInTheSceneWithoutAnOwner)
{
    LocalAssetReferenceCreator<ObstructionIgnored> wrong(assets(), screen);
    EXPECT_THROW(Await(wrong.InstantiateAsync()), std::exception);
    // A failed attempt must leave the creator fit for another, and the instance without the
    // component must be taken out of the scene.
    EXPECT_THROW(Await(wrong.InstantiateAsync()), std::exception);
    EXPECT_EQ(world().rootCount(), 0);

    auto creator = std::make_unique<LocalAssetGOReferenceCreator>(assets(), screen);
    const Task<Handle<Object>> released = creator->InstantiateAsync();
    creator->Release();
    EXPECT_FALSE(Await(released));
    // Two requests made while loading is under way share one instance, so the scene gets one root
    // object and not two.
    const Task<Handle<Object>> one = creator->InstantiateAsync();
    const Task<Handle<Object>> other = creator->InstantiateAsync();
    EXPECT_EQ(Await(one), other.result());
    EXPECT_EQ(world().rootCount(), 1);
    creator->Release();
    const Task<Handle<Object>> orphan = creator->InstantiateAsync();
    // The creator ends before its task does. With no owner left to release it, the instance must
    // not stay in the scene.
    creator.reset();
    EXPECT_FALSE(Await(orphan));
    EXPECT_EQ(world().rootCount(), 0);
}

TEST_F(AssetOwners, CopiesComeFromATemplateInMemory)
{
    const Handle<WorldIdBinder> original = assets().FindTemplate("Screen")->Find<WorldIdBinder>();
    LocalMemoryAssetCreator<WorldIdBinder> creator(original);
    const Handle<WorldIdBinder> copy = creator.Instantiate();
    EXPECT_FALSE(copy == original);
    EXPECT_EQ(creator.Instantiate(), copy);
    // The resource is the template itself, not the copy made from it.
    EXPECT_EQ(creator.GetResource(), original);
    creator.Release();
    creator.Release();
    // The template was not made by the creator, so a release destroys the copy alone, after which
    // a new one can be made.
    EXPECT_TRUE(original);
    EXPECT_EQ(world().rootCount(), 0);
    EXPECT_TRUE(creator.Instantiate());
}

TEST_F(AssetOwners, ImagesShowTheirLoadedPictureUntilTheirEnd)
{
    for (const bool activates : {true, false})
    {
        SCOPED_TRACE(activates);
        Image& image = world().Create("Cover").Add<Image>();
        // Hidden beforehand, so that it shows whether loading turned the object on.
        image.object().SetActive(false);
        LoadedImageSprite& loaded = world().Create("Loader").Add<LoadedImageSprite>();
        loaded.image = image;
        loaded.activateAfterLoad = activates;
        loaded.spriteReference = {"Cover"};
        game().Frames(4, 0.1);
        EXPECT_EQ(image.sprite(), assets().Find("Cover"));
        EXPECT_EQ(image.object().activeSelf(), activates);
        // The end of the loader must take the picture out of the image, which itself lives on.
        loaded.object().Destroy();
        EXPECT_EQ(image.sprite(), nullptr);
    }

    Image& image = world().Create("Cover").Add<Image>();
    LoadedImageSprite& hasty = world().Create("Loader").Add<LoadedImageSprite>();
    hasty.image = image;
    hasty.spriteReference = {"Cover"};
    game().Frame(0.1);
    // Destroyed after a single frame, this loader must not set the picture afterwards.
    hasty.object().Destroy();
    LoadedImageSprite& lost = world().Create("Loader").Add<LoadedImageSprite>();
    lost.image = image;
    lost.spriteReference = {"Nothing"};
    game().Frames(4, 0.1);
    EXPECT_EQ(image.sprite(), nullptr);
    // The one failure belongs to the address that has no asset; the loader destroyed early adds
    // none.
    EXPECT_EQ(game().log().failures(), 1);
}

} // namespace
