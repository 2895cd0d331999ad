/*
 * Picks photo cards as the game does, through the event machine, and follows them into the purse,
 * the save, the screens and the city. The provider keeps what is collected, and the module holds
 * the screens and the places of the cards. A card pays once and stays collected, and a removed
 * card returns to its place. A hint is paid for with an advert and marks a zone near a card for a
 * limited time.
 */
#include "core/adverts/consent_provider.h"
#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "navigation/map/mini_map_module.h"
#include "platform/services/adverts.h"
#include "progression/memes/meme_screens.h"
#include "progression/memes/memes_module.h"
#include "tests/flow/game_play.h"
#include "world/interactions/simple_interactions.h"

#include <set>

using namespace game;

namespace
{

struct PhotoCards : GamePlay
{
    MemesProvider& memes = services.memesProvider();
    // Found and dereferenced while the fixture is built, so the game must have the module in its
    // world by then.
    MemesModule& module = *game.world().Find<MemesModule>();

    NonConsumableObject& card(const char* name) { return game.assets().Get<NonConsumableObject>(name); }
    int money() const { return services.inventoryMachine().settings().GetMoneyAmount(); }
    void Pick(const char* name) { services.eventMachine().FireMemeCardPicked(&card(name)); }
    std::string order() const
    {
        std::string text;
        // Keeps the order in which the provider returns the cards and does not sort, so a test
        // sees both that order and the numbers.
        for (const MemeItemData& meme : memes.GetMemes())
        {
            if (meme.Unlocked)
                text += std::to_string(meme.Order) + ":" + std::to_string(meme.Item->id) + " ";
        }
        return text;
    }
};

TEST_F(PhotoCards, PayOnceAndAreKept)
{
    int picked = 0;
    const Subscription count =
        memes.OnMemeCardPickedEvent.Subscribe([&picked](const NonConsumableObject&) { ++picked; });
    const int before = money();
    Pick("BananaPhoneCard");
    Pick("CatOnDutyCard");
    // Two cards at 100 each. The one picked last moves to number 1 and pushes the other to 2.
    EXPECT_EQ(money(), before + 200);
    EXPECT_EQ(order(), "1:701 2:711 ") << "the latest first";
    services.saveMachine().LoadAll();
    EXPECT_EQ(money(), before + 200) << "saved together with the card";

    const Handle<Object> inCity = module.memesHintBindings.cards->FindChild("CatOnDuty");
    // Hidden by hand, so that the check below can tell that RemoveCards() brings the place back.
    inCity->SetActive(false);
    NonConsumableObject* const removed[] = {&card("CatOnDutyCard")};
    memes.RemoveCards(removed);
    EXPECT_TRUE(inCity->active());
    // Read again from the save, to show that the removal was written and did not just change the
    // memory.
    services.saveMachine().memesStorage().Load();
    EXPECT_FALSE(memes.IsCollected(card("CatOnDutyCard")));
    // The card is collected anew and reported, so three picks are counted, but it does not pay
    // again: the payment is remembered apart from the collection.
    Pick("CatOnDutyCard");
    EXPECT_EQ(money(), before + 200);
    EXPECT_EQ(picked, 3);
}

TEST_F(PhotoCards, AreShownAndCloseOnceForTwoTaps)
{
    Pick("PigeonMeetingCard");
    game.Frame(Frame);
    EXPECT_FALSE(module.memesScreen->canvas->enabled()) << "a mission's card tells nothing";
    Pick("CatOnDutyCard");
    game.Frames(60, Frame);
    EXPECT_TRUE(module.memesScreen->card->isOpen());
    const int rows = module.memesScreen->list->list->childCount();
    EXPECT_EQ(rows, 12);
    // The second tap comes before a frame has passed and while the card is closing. It must not go
    // on to close the list behind it.
    for (int i = 0; i < 2; ++i)
        module.memesScreen->card->closeButton->onClick.Raise();
    game.Frames(60, Frame);
    EXPECT_FALSE(module.memesScreen->card->isOpen());
    EXPECT_TRUE(module.memesScreen->canvas->enabled()) << "the list is still there";
    module.memesScreen->list->closeButton->onClick.Raise();
    game.Frames(60, Frame);
    EXPECT_FALSE(module.memesScreen->canvas->enabled());
    services.eventMachine().FireMemeShowCollection();
    game.Frames(30, Frame);
    // Opening the list again must not add its rows a second time, so the count is compared with
    // the first one.
    EXPECT_EQ(module.memesScreen->list->list->childCount(), rows);
    // Switching the whole screen off has to close the list at once, without the frames that a
    // closing by button takes.
    module.memesScreen->object().SetActive(false);
    EXPECT_FALSE(module.memesScreen->list->isOpen());
}

TEST_F(PhotoCards, AHintLeadsNearACardForAWhile)
{
    services.consentProvider().RequireConsent();
    game.Frames(60, Frame);
    EXPECT_TRUE(memes.IsHintAvailable());
    NonConsumableObject* hinted = nullptr;
    const Subscription listen = memes.OnMemeShowHintEvent.Subscribe(
        [&hinted](const NonConsumableObject& card) { hinted = const_cast<NonConsumableObject*>(&card); });
    memes.RequestLocationHint(root->life(), {});
    // Time for the advert to begin; Finish() would otherwise come before there is one to end.
    game.Frames(3, 0.5);
    game.adverts().Finish();
    game.Frames(4, 0.1);
    ASSERT_TRUE(hinted);
    EXPECT_FALSE(memes.IsExcludedFromHinting(*hinted));
    const Object& zone = *module.memesHintBindings.hintZone;
    ASSERT_TRUE(zone.active());
    for (const Handle<MemeCardInteraction>& place :
         module.memesHintBindings.cards->FindAllDown<MemeCardInteraction>(Inactive::Included))
    {
        if (&place->GetCard() == hinted)
            EXPECT_LT(Length(place->object().position() - zone.position()), 16.1f);
    }
    EXPECT_TRUE(root->missionArrowModule().PointsAt(zone));
    // The zone lasts through 170 steps of one second and is gone by 184, and the arrow has to
    // leave with it.
    game.Frames(170, 1);
    EXPECT_TRUE(zone.active());
    game.Frames(14, 1);
    EXPECT_FALSE(zone.active());
    EXPECT_FALSE(root->missionArrowModule().PointsAt(zone));
}

TEST_F(PhotoCards, LieInTheCityOnceEach)
{
    std::set<int> ids;
    // A multiset counts repeats: a card that lies in two places gives 2, which a plain set would
    // hide. The set above does the opposite job and refuses an id that two cards share.
    std::multiset<int> inCity;
    for (const Handle<MemeCardInteraction>& place :
         module.memesHintBindings.cards->FindAllDown<MemeCardInteraction>(Inactive::Included))
        inCity.insert(place->GetCard().id);
    for (const NonConsumableObject* const card : memes.GetData().cards)
    {
        EXPECT_TRUE(ids.insert(card->id).second) << card->id;
        EXPECT_EQ(inCity.count(card->id), 1u) << card->id;
    }
}

} // namespace
