/*
 * Checks the life of objects and components: when their hooks run, how switching and destroying
 * act on them, how they are found, copied and moved. Most tests hang a Tracer on an object, whose
 * hooks append to one shared string, and compare that string with the expected order. Taken
 * empties it, so each comparison sees just what happened since the last one.
 */
#include "platform/data/bound_event.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

std::string trace;

/// Writes each of its hooks into the trace under the object's name.
template <int OrderNumber>
class Tracer : public Component
{
public:
    // Components with a lower number run earlier in each phase, whatever the order of their
    // creation.
    static constexpr int Order = OrderNumber;

    void WhenCreated() override { Write("created"); }
    void WhenEnabled() override { Write("enabled"); }
    void WhenDisabled() override { Write("disabled"); }
    void WhenStarted() override { Write("started"); }
    void EachInput() override { Write("input"); }
    void EachStep() override { Write("step"); }
    void EachFrame() override { Write("frame"); }
    void AfterFrame() override { Write("after"); }
    void WhenDestroyed() override { Write("destroyed"); }

private:
    void Write(const char* hook) { trace += object().name() + "." + hook + " "; }
};

std::string Taken() { return std::exchange(trace, {}); }

class Scene : public testing::Test
{
public:
    // The trace is shared by all tests, so each starts by dropping what an earlier one left.
    Scene() { trace.clear(); }
};

TEST_F(Scene, FramesRunTheirPhasesInOrderAlsoWhenTimeStandsStill)
{
    Game game;
    game.world().Create("b").Add<Tracer<0>>();
    game.world().Create("a").Add<Tracer<-1>>();
    // Creating and enabling happen inside Add, in the order of the calls. Starting waits for the
    // next frame and follows Order, so there a comes before b.
    EXPECT_EQ(Taken(), "b.created b.enabled a.created a.enabled ");
    game.Frame(1.0 / 60);
    EXPECT_EQ(Taken(), "a.started b.started a.input b.input a.step b.step a.frame b.frame a.after b.after ");
    game.clock().SetTimeScale(0);
    game.Frame(1.0 / 60);
    // At a time scale of 0 the steps are left out, but input and the frame hooks go on.
    EXPECT_EQ(Taken(), "a.input b.input a.frame b.frame a.after b.after ");
}

TEST_F(Scene, SwitchingRunsEnabledAndDisabledStrictlyInTurn)
{
    Game game;
    Object& parent = game.world().Create("p");
    parent.SetActive(false);
    Object& child = parent.AddChild("c");
    auto& tracer = child.Add<Tracer<0>>();
    child.SetActive(false);
    parent.SetActive(true);
    // An object is active when it and its parents are. Until then not even the created hook runs,
    // although the component was added.
    EXPECT_EQ(Taken(), "");
    child.SetActive(true);
    EXPECT_EQ(Taken(), "c.created c.enabled ");
    tracer.SetEnabled(false);
    parent.SetActive(false);
    // The parent is off here, so enabling the component runs no hook. It comes to life when the
    // child leaves that parent.
    tracer.SetEnabled(true);
    EXPECT_EQ(Taken(), "c.disabled ");
    child.SetParent(nullptr);
    EXPECT_EQ(Taken(), "c.enabled ");
    game.Frame(0);
    game.Frame(0);
    EXPECT_EQ(Taken(), "c.started c.input c.frame c.after c.input c.frame c.after ");
    child.Destroy();
    EXPECT_EQ(Taken(), "c.disabled c.destroyed ");
}

/// Switches itself off when created, as pickups and pooled objects do.
class Shy : public Tracer<0>
{
public:
    void WhenCreated() override
    {
        Tracer::WhenCreated();
        object().SetActive(false);
    }
};

TEST_F(Scene, AnObjectMayHideItselfWhenCreatedAndStartsAtItsNextActivation)
{
    Game game;
    Object& object = game.world().Create("s");
    object.Add<Shy>();
    game.Frame(0);
    EXPECT_EQ(Taken(), "s.created ");
    object.SetActive(true);
    game.Frame(0);
    EXPECT_EQ(Taken(), "s.enabled s.started s.input s.frame s.after ");
}

/// Acts in the middle of the frame hooks.
class Actor : public Component
{
public:
    std::function<void()> act;
    void EachFrame() override
    {
        if (act)
            std::exchange(act, {})();
    }
};

TEST_F(Scene, WhoIsSwitchedDuringAPhaseIsSkippedOrJoinsTheNextTime)
{
    Game game;
    Actor& actor = game.world().Create("actor").Add<Actor>();
    Object& goes = game.world().Create("goes");
    goes.Add<Tracer<0>>();
    Object& comes = game.world().Create("comes");
    comes.Add<Tracer<0>>();
    game.Frame(0);
    comes.SetActive(false);
    Taken();
    actor.act = [&] {
        goes.SetActive(false);
        comes.SetActive(true);
    };
    game.Frame(0);
    // The actor was created first and acts before the others' frame hooks. The one switched off
    // loses its turn, and the one switched on misses this phase but joins the next one of the same
    // frame.
    EXPECT_EQ(Taken(), "goes.input goes.disabled comes.enabled comes.after ");
    game.Frame(0);
    EXPECT_EQ(Taken(), "comes.input comes.frame comes.after ");
}

TEST_F(Scene, AnExceptionEndsOnlyTheHookThatItLeaves)
{
    Game game;
    Actor& actor = game.world().Create("actor").Add<Actor>();
    game.world().Create("next").Add<Tracer<0>>();
    game.Frame(0);
    Taken();
    actor.act = [] { throw std::runtime_error("broken"); };
    game.Frame(0);
    // The phase goes on with the next component, and the actor's failure is logged with the hook
    // and the object.
    EXPECT_EQ(Taken(), "next.input next.frame next.after ");
    EXPECT_TRUE(game.log().Has(LogKind::Uncaught, "Actor.EachFrame of actor: broken"));
    EXPECT_EQ(game.log().failures(), 1);
}

/// A screen whose closing reaches for its controls, tests, hides and destroys the screen.
class Screen : public Component
{
public:
    Handle<Component> control;
    void WhenDestroyed() override
    {
        // While the hook runs, handles to the screen and to its controls must still work. The
        // calls below come back into a destruction already under way and must not run the hooks a
        // second time.
        const Handle<Screen> self(this);
        trace += self && control ? "closes " : "too late ";
        object().SetActive(false);
        object().Destroy();
    }
};

TEST_F(Scene, DestroyingRunsAllHooksInsideTheCallAndEmptiesTheContainer)
{
    Game game;
    Object& container = game.world().Create("container");
    Object& view = container.AddChild("view");
    Screen& screen = view.Add<Screen>();
    screen.control = view.AddChild("button").Add<Tracer<0>>();
    Taken();
    const Handle<Screen> handle(screen);
    view.Destroy();
    EXPECT_EQ(Taken(), "closes button.disabled button.destroyed ");
    EXPECT_FALSE(handle);
    // A handle whose target is gone counts as empty but keeps its id. Using it throws, and it
    // equals nothing, not even itself.
    EXPECT_NE(handle.id(), 0);
    EXPECT_THROW(handle->type(), NoneError);
    EXPECT_EQ(container.childCount(), 0);
    EXPECT_FALSE(handle == handle);
    // The reference is used once more after the destruction, so the object's memory must still be
    // there, and a second Destroy must do nothing.
    view.Destroy();
    game.Frame(0);
    EXPECT_EQ(Taken(), "");
}

TEST_F(Scene, ASceneEndsWithItsRootFirstAndKeptObjectsStay)
{
    Game game;
    Object& kept = game.world().Create("kept");
    kept.Add<Tracer<0>>();
    game.world().Keep(kept);
    game.world().Create("b").Add<Tracer<0>>();
    game.world().Create("root").Add<Tracer<-100>>();
    Taken();
    game.world().DestroyScene();
    // Its Order of -100 lets the root end first although it was created last. Each object finishes
    // both hooks before the next one begins.
    EXPECT_EQ(Taken(), "root.disabled root.destroyed b.disabled b.destroyed ");
    EXPECT_EQ(game.world().rootCount(), 1);
}

TEST_F(Scene, LookUpsFindClassesAndInterfacesInHierarchyOrder)
{
    struct Opens
    {
        virtual ~Opens() = default;
    };
    struct Door : Component, Opens
    {
    };
    Game game;
    Object& house = game.world().Create("house");
    Object& first = house.AddChild("first");
    Object& second = house.AddChild("second");
    first.Add<Door>();
    second.Add<Door>();
    first.SetActive(false);
    // The first door is inactive, so a plain search passes over it. The type asked for is an
    // interface that is no component itself.
    EXPECT_EQ(game.world().Find<Opens>(), second.Find<Door>());
    EXPECT_EQ(game.world().FindAll<Opens>(Inactive::Included).size(), 2u);
    EXPECT_EQ(house.FindAllDown<Opens>(Inactive::Included)[0], first.Find<Opens>());
    // The new child has no door of its own, so the search has to climb to its parent.
    EXPECT_TRUE(second.AddChild("handle").FindUp<Opens>());
    EXPECT_EQ(game.world().FindObject("house/second/handle")->parent(), &second);
}

struct Prize
{
    REFLECTED(Prize)
    virtual ~Prize() = default;
    int gold = 0;
};
struct Card : Prize
{
    REFLECTED(Card)
    std::string name;
    Handle<Object> shownOn;
};
REFLECT_FIELDS(Prize, gold)
REFLECT(Card, Prize) { FIELDS(Card, name, shownOn) }

class Chest : public Component
{
    REFLECTED(Chest)
public:
    void Open(int amount, std::string text, bool loud, float speed)
    {
        opened = text + std::to_string(amount) + (loud ? "!" : "") + std::to_string(int(speed));
    }
    BoundEvent<int> OnOpened;
    Handle<Component> lid;
    Handle<Object> outside;
    std::shared_ptr<Prize> prize;
    std::vector<int> amounts;
    std::string opened;
};
REFLECT(Chest, Component)
{
    // The list decides what a copy takes over. The field opened is left out of it, so in a copy it
    // starts empty.
    FIELDS(Chest, OnOpened, lid, outside, prize, amounts)
    type.Operation("Open", &Chest::Open);
}
TEST_F(Scene, ACopyRefersToItselfAndOwnsWhatItHolds)
{
    Game game;
    Object& outside = game.world().Create("outside");
    Object& original = game.world().CreateTemplate("chest");
    Object& lid = original.AddChild("lid");
    Chest& chest = original.Add<Chest>();
    const auto card = std::make_shared<Card>();
    card->gold = 5;
    card->shownOn = lid;
    chest.prize = card;
    chest.amounts = {1, 2};
    chest.lid = lid.Add<Tracer<0>>();
    chest.outside = outside;
    chest.opened = "not in the list";
    BoundCall call;
    call.component = chest;
    call.operation = TypeOf<Chest>().FindOperation("Open");
    // The arguments stand in the order and with the types of Open's parameters.
    call.arguments = {std::make_shared<int>(3), std::make_shared<std::string>("gold "), std::make_shared<bool>(true),
                      std::make_shared<float>(2.5f)};
    chest.OnOpened.calls.push_back(call);
    // A template runs no hooks, even though its lid carries a Tracer.
    EXPECT_EQ(Taken(), "");

    Object& copy = game.world().Instantiate(original, {1, 2, 3}, Quaternion());
    EXPECT_EQ(Taken(), "lid.created lid.enabled ");
    Chest& copied = *copy.Find<Chest>();
    // Handles that point into the original are turned to the matching part of the copy, while
    // those that point outside it stay as they are.
    EXPECT_EQ(&copied.lid->object(), &copy.child(0));
    EXPECT_EQ(copied.outside, Handle<Object>(outside));
    EXPECT_EQ(copied.opened, "");
    EXPECT_EQ(copied.amounts, chest.amounts);
    // The field is declared as a Prize, but the copy must again be a whole Card and a separate
    // one, with the base's gold and its handle turned to the new lid.
    const auto copiedCard = std::dynamic_pointer_cast<Card>(copied.prize);
    ASSERT_TRUE(copiedCard);
    EXPECT_NE(copiedCard, card);
    EXPECT_EQ(copiedCard->gold, 5);
    EXPECT_EQ(copiedCard->shownOn, Handle<Object>(copy.child(0)));
    copied.OnOpened.Raise(9);
    // The bound arguments count here and not the raised 9: "gold ", 3, "!" for loud, and 2.5 cut
    // to 2. The call reaches the copy and leaves the original's text alone.
    EXPECT_EQ(copied.opened, "gold 3!2");
    EXPECT_EQ(chest.opened, "not in the list");
    EXPECT_EQ(copy.child(0).position(), Vector3(1, 2, 3));
}

TEST_F(Scene, PlacesFollowTheirParents)
{
    Game game;
    Object& parent = game.world().Create("parent");
    Object& child = parent.AddChild("child");
    child.SetLocalPosition({0, 0, 2});
    parent.SetPose({10, 0, 0}, FromEuler({0, 90, 0}));
    parent.SetLocalScale({2, 2, 2});
    // The local 2 is doubled by the parent's scale and turned onto +x, which gives 10 + 4.
    EXPECT_EQ(child.position(), Vector3(14, 0, 0));
    EXPECT_EQ(child.forward(), Vector3::Right);
    child.SetParent(nullptr);
    EXPECT_EQ(child.position(), Vector3(14, 0, 0));
    // Leaving the parent keeps the place in the world, so the child takes the parent's scale into
    // its own.
    EXPECT_EQ(child.localScale(), Vector3(2, 2, 2));
    child.SetParent(&parent, Object::Pose::KeepLocal);
    EXPECT_EQ(child.ToLocalPoint(child.position()), Vector3::Zero);
}

} // namespace
