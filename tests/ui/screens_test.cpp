#include "platform/base/files.h"
#include "platform/game.h"
#include "tests/temporary_folder.h"
#include "ui/screens/screen_presenter.h"
#include "ui/widgets/uni_list_view.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct CardView : BaseScreenView
{
    REFLECTED(CardView)
};
REFLECT(CardView, BaseScreenView) {}

template <template <class, class> class Kind>
struct Presenter : Kind<CardView, BaseScreenData>
{
    using Base = Kind<CardView, BaseScreenData>;
    using Base::Base;
    using Base::View;
    void Initialize() override { trace += "fill "; }
    void Release() override { trace += "release "; }
    std::string trace;
};

struct Model
{
    std::string name;
};
struct Shelf
{
    std::string label;
};
struct ModelView : Component, IListItemView<Model>, IListItemView<Model, Shelf>
{
    void Init(Model& model) override { text = model.name; }
    void Init(Model& model, Shelf& shelf) override { text = shelf.label + model.name; }
    std::string text;
    REFLECTED(ModelView)
};
REFLECT(ModelView, Component) {}

/// A template with a view, and what a presenter tells.
struct ScreenFramework : testing::Test
{
    TemporaryFolder folder;
    std::unique_ptr<Game> game;
    std::string told;
    std::vector<Subscription> listeners;

    ScreenFramework()
    {
        WriteFileSafely(folder.path() / "templates/Card.json",
                        R"({"name": "Card", "active": false, "components": [{"type": "CardView"}]})");
        WriteFileSafely(folder.path() / "templates/List.json", R"({"name": "List", "children": [
            {"name": "Mock"}, {"name": "Item", "components": [{"type": "ModelView"}]},
            {"name": "Items", "components": [{"type": "UniListView", "emptyMock": "../Mock", "itemTemplate": "../Item"}]}]})");
        game = std::make_unique<Game>(GameOptions{.assets = folder.path()});
    }
    template <class T>
    void Follow(T& presenter)
    {
        listeners.push_back(presenter.OnOpenedEvent.Subscribe([&](const BaseScreenData& data) {
            told += "opened " + data.PlacementId + (presenter.IsOpened() ? "?" : "") + " ";
        }));
        listeners.push_back(presenter.OnClosedEvent.Subscribe([&](const BaseScreenData&, bool byUser, bool silent) {
            told += std::string("closed") + (byUser ? " user" : "") + (silent ? " silent" : "") +
                    (presenter.View ? " " : " blind ");
        }));
    }
    std::string Taken() { return std::exchange(told, {}); }
};

} // namespace

TEST_F(ScreenFramework, ScenePresentersOpenAndCloseOneView)
{
    CardView& view = *game->world().Instantiate(*game->assets().FindTemplate("Card")).Find<CardView>();
    Presenter<BaseSceneScreenPresenter> presenter(view);
    Follow(presenter);
    presenter.Close(true, false);
    presenter.Open({.PlacementId = "shop"});
    presenter.Open({.PlacementId = "street"});
    EXPECT_TRUE(view.object().active());
    EXPECT_EQ(Taken(), "opened shop ");
    presenter.Close(true, true);
    EXPECT_FALSE(view.object().active());
    EXPECT_EQ(Taken(), "closed user silent ");
    presenter.Open({});
    view.Hide();
    EXPECT_EQ(Taken(), "opened  closed user ");
    presenter.Open({});
    view.object().Destroy();
    EXPECT_EQ(Taken(), "opened  closed ");
    presenter.Open({});
    EXPECT_EQ(Taken(), "");
    EXPECT_EQ(presenter.trace, "fill release fill release fill release ");
}

TEST_F(ScreenFramework, TemplatePresentersMakeANewViewEachTime)
{
    Presenter<BaseTemplateScreenPresenter> presenter(game->assets().FindTemplate("Card")->Find<CardView>());
    Follow(presenter);
    Handle<CardView> last;
    for (const bool isDestroyed : {false, true, false})
    {
        presenter.Open({.PlacementId = "a"});
        ASSERT_TRUE(presenter.View);
        EXPECT_FALSE(presenter.View == last);
        last = presenter.View;
        EXPECT_EQ(game->world().rootCount(), 1);
        isDestroyed ? last->object().Destroy() : last->Hide();
        EXPECT_EQ(Taken(), isDestroyed ? "opened a closed " : "opened a closed user ");
        EXPECT_FALSE(last);
        game->Frame(0.02);
        EXPECT_EQ(game->world().rootCount(), 0);
    }
}

TEST_F(ScreenFramework, AssetPresentersShowTheirViewWhenItIsLoaded)
{
    Presenter<BaseAssetScreenPresenter> presenter(*game, AssetReference("Card"));
    Follow(presenter);
    presenter.Open({.PlacementId = "first"});
    presenter.Open({.PlacementId = "second"});
    presenter.Close(true, false);
    game->Frames(10, 0.02);
    EXPECT_EQ(Taken(), "opened first ");
    EXPECT_EQ(game->world().rootCount(), 1);
    presenter.Close(false, false);
    game->Frame(0.02);
    EXPECT_EQ(Taken(), "closed ");
    EXPECT_EQ(game->world().rootCount(), 0);

    presenter.Open({.PlacementId = "third"});
    game->Frames(10, 0.02);
    Subscription again = presenter.OnClosedEvent.Subscribe([&](const BaseScreenData&, bool, bool) {
        again = {};
        presenter.Open({.PlacementId = "fourth"});
    });
    presenter.Close(false, false);
    game->Frames(10, 0.02);
    EXPECT_EQ(Taken(), "opened third closed opened fourth ");
    EXPECT_TRUE(presenter.IsOpened());
    EXPECT_EQ(game->world().rootCount(), 1);
}

TEST_F(ScreenFramework, ListsHoldAnItemForEachModel)
{
    Object& scene = game->world().Instantiate(*game->assets().FindTemplate("List"));
    UniListView& list = *scene.FindChild("Items")->Find<UniListView>();
    Object& mock = *scene.FindChild("Mock");
    Model models[] = {{"a"}, {"b"}, {"c"}};
    Model* const all[] = {&models[2], &models[0], &models[1]};
    Shelf shelf{"top "};
    const auto texts = [&] {
        std::string texts;
        for (const Handle<ModelView>& view : list.GetList<ModelView>())
            texts += view->text + "|";
        return texts;
    };
    list.Init<Model>(all);
    EXPECT_EQ(texts(), "c|a|b|");
    EXPECT_FALSE(mock.activeSelf());
    const std::vector<Handle<Object>> items = list.Init<Model>(all, shelf);
    EXPECT_EQ(texts(), "top c|top a|top b|");
    EXPECT_EQ(&list.GetModel<Model>(*items[1]), &models[0]);
    EXPECT_THROW(list.GetModel<Shelf>(*items[1]), std::exception);
    EXPECT_THROW(list.Add(models[0]), std::exception);
    game->Frame(0.02);
    EXPECT_EQ(list.object().childCount(), 3);

    for (const Model& model : models)
        list.Remove(&model);
    list.Remove(&shelf);
    EXPECT_EQ(texts(), "");
    EXPECT_FALSE(mock.activeSelf()) << "only a fill shows it";
    list.Init<Model>({});
    EXPECT_TRUE(mock.activeSelf());
}
