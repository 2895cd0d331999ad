/*
 * Small components that pass a developer's request on to one of the game's services, mostly
 * through operations registered for reflection. The services come from the provider container,
 * while the city's own parts are reached through GamePlayHandler. Where a request makes sense only
 * in the running city, the method first looks for the handler's instance and does nothing without
 * it. The rest need no service: they drive a loading screen, write prices into the log, or throw
 * on purpose.
 */
#include "devtools/service_testers.h"

#include "core/configuration/segmentation_provider.h"
#include "core/start/loader_screen.h"
#include "core/start/provider_container.h"
#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "platform/game.h"
#include "platform/interface/widgets.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/partner/hamster_provider.h"
#include "progression/vote/vote_provider.h"
#include "shop/products/products.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_shop_provider.h"
#include "world/atmosphere/day_night_cycle_handler.h"
#include "world/groups/static_spawners.h"

#include <algorithm>
#include <stdexcept>

namespace game
{
namespace
{

// Handed to the services as the place a screen was opened from, so calls made here can be told
// apart by this word.
constexpr const char* Placement = "test";
constexpr const char* ShopSource = "test_source";

// The instance is dereferenced unchecked, so the container must exist before any operation that
// uses it is called.
ProviderContainer& Services() { return *ProviderContainer::Instance; }

} // namespace

// ---- Progression

void BattlePassTester::ShowRewards() { Services().battlePassProvider().ShowRewards(Placement); }
void BattlePassTester::ShowQuests() { Services().battlePassProvider().ShowQuests(Placement); }
void BattlePassTester::IncrementXp(int amount) { Services().battlePassProvider().IncrementXp(amount); }
void HamsterTest::RegisterUsefulEvent() { Services().hamsterProvider().RegisterEvent(); }
void TestVoteProvider::Show(VoteEventData* eventData) { Services().voteProvider().Show(*eventData, Placement); }

// ---- The city's day

void DayNightTest::WhenCreated()
{
    // The handler is looked up only here. If the city is not there yet when this component is
    // created, _handler stays null and the operations on the cycle do nothing from then on.
    if (GamePlayHandler::Instance)
        _handler = &GamePlayHandler::Instance->dayNightCycleHandler();
}

void DayNightTest::StopCycle()
{
    if (_handler)
        _handler->Stop();
}

void DayNightTest::StartCycle()
{
    if (_handler)
        _handler->Starting();
}

// The parameters are read from data before Set looks at the handler, so data must be assigned even
// where there is no city.
void DayNightTest::SetDay() { Set(data->dayParameters); }
void DayNightTest::SetEvening() { Set(data->eveningParameters); }
void DayNightTest::SetNight() { Set(data->nightParameters); }

void DayNightTest::Set(const EnvironmentParameters& parameters)
{
    if (!_handler)
        return;
    // The cycle is stopped before the light is set, so that it does not go on changing what was
    // just chosen. It stays stopped until StartCycle is called.
    _handler->Stop();
    _handler->InstantTransition(parameters);
}

// ---- Loading

void LoaderScreenTester::PlayScreen()
{
    // The share runs from 0 to 1 within loadingDuration and goes straight to the screen as its
    // progress. The callback uses this component, which is why the tween is given the component's
    // life as its owner.
    game().tweens().Value(0.0f, 1.0f, {.duration = loadingDuration, .owner = life()},
                          [this](float share) { screen->SetProgress(share); });
}

void LoaderScreenTester::ResetScreen() { screen->SetProgress(0); }

// ---- Shop and jobs

void LocalizedPriceTest::CalculateDiscount(std::string localizedPrice, double oldPrice)
{
    // The old price arrives as a double, which an operation can take as an argument, and is turned
    // into a Decimal for the price text.
    game().log().Info(Strings::GetPriceBeforeDiscount(localizedPrice, Decimal(oldPrice)));
}

void OrdersTester::CompleteOrder(MiniGameType miniGameType, int price, int bonus, int stars)
{
    // The event is made up from the arguments alone; no order has to be running, but the city has
    // to be there.
    if (GamePlayHandler::Instance)
        Services().eventMachine().FireOrderComplete(
            {.MiniGameType = miniGameType, .Price = price, .Bonus = bonus, .BonusTitle = "Test Order", .Stars = stars});
}

void OrdersTester::ReplaceTemplate(UnitSettings* origin, UnitSettings* replacement)
{
    // The spawners are checked apart from the handler, since the city can be there without them.
    // Both templates are dereferenced, so neither argument may be null.
    if (GamePlayHandler::Instance && GamePlayHandler::Instance->staticSpawners())
        GamePlayHandler::Instance->staticSpawners()->vehicles().ReplaceTemplate(*origin, *replacement);
}

void PlayerStatesTester::DumpPurchases()
{
    // This sorts the field itself, so allItems keeps the new order after the call. Entries of
    // equal price stay in the order they had: prices 300, 100, 300 become 100, then the first 300,
    // then the second.
    std::ranges::stable_sort(allItems, {}, &PurchasableObject::price);
    std::string lines;
    // Each entry needs its item here: unlike the product tables of Printer, this loop skips
    // nothing.
    for (const PurchasableObject* const sold : allItems)
        lines += Format("{0}, {1}, {2}, {3}\n", sold->assetName(), sold->item->itemNameID,
                        sold->item->GetNameTranslation(game()).text(), sold->price);
    game().log().Info(lines);
}

void SegmentButtonSelector::WhenCreated()
{
    // The button must sit on the same object, as the result of the search is used unchecked.
    object().Find<Button>()->onClick.Add(this, &SegmentButtonSelector::SetSegment);
}

void SegmentButtonSelector::SetSegment() { Services().segmentationProvider().SendSegmentDebug(segment); }

// The product is dereferenced as soon as the city is there, so it must not be null. The offer is
// tied to this component's life.
void SingleOfferTester::Show(ProductItemData* product)
{
    if (GamePlayHandler::Instance)
        Services().shopProvider().ShowSingleOffer(life(), *product);
}

void SingleOfferTester::ShowShop()
{
    if (GamePlayHandler::Instance)
        Services().uniteShopProvider().Show(ShopSource);
}

void SingleOfferTester::ShowShopItem(ProductItemData* item)
{
    if (GamePlayHandler::Instance)
        Services().uniteShopProvider().Show(*item, ShopSource);
}

void SingleOfferTester::ShowShopCategory(UniteShopCategoryData* category)
{
    if (GamePlayHandler::Instance)
        Services().uniteShopProvider().Show(*category, ShopSource);
}

// ---- Reports

void CrashReportTester::EachFrame()
{
    constexpr int Pause = 60;
    // The counter starts at 0, so the very first frame throws. After that it is set to 60, the
    // next 60 calls count it down from 59 to 0 and return, and the 61st throws again.
    if (--_updatesBeforeException >= 0)
        return;
    // The counter is set before the throw, because nothing after the throw would run; otherwise
    // each later frame would throw too.
    _updatesBeforeException = Pause;
    throw std::runtime_error("test exception please ignore");
}

REFLECT(BattlePassTester, Component)
{
    type.Operation("ShowRewards", &BattlePassTester::ShowRewards);
    type.Operation("ShowQuests", &BattlePassTester::ShowQuests);
    type.Operation("IncrementXp", &BattlePassTester::IncrementXp);
}

REFLECT(HamsterTest, Component) { type.Operation("RegisterUsefulEvent", &HamsterTest::RegisterUsefulEvent); }

REFLECT(TestVoteProvider, Component) { type.Operation("Show", &TestVoteProvider::Show); }

REFLECT(DayNightTest, Component)
{
    FIELDS(DayNightTest, data)
    type.Operation("StopCycle", &DayNightTest::StopCycle);
    type.Operation("StartCycle", &DayNightTest::StartCycle);
    type.Operation("SetDay", &DayNightTest::SetDay);
    type.Operation("SetEvening", &DayNightTest::SetEvening);
    type.Operation("SetNight", &DayNightTest::SetNight);
}

REFLECT(LoaderScreenTester, Component)
{
    FIELDS(LoaderScreenTester, screen, loadingDuration)
    type.Operation("PlayScreen", &LoaderScreenTester::PlayScreen);
    type.Operation("ResetScreen", &LoaderScreenTester::ResetScreen);
}

REFLECT(LocalizedPriceTest, Component) { type.Operation("CalculateDiscount", &LocalizedPriceTest::CalculateDiscount); }

REFLECT(OrdersTester, Component)
{
    type.Operation("CompleteOrder", &OrdersTester::CompleteOrder);
    type.Operation("ReplaceTemplate", &OrdersTester::ReplaceTemplate);
}

REFLECT(PlayerStatesTester, Component)
{
    FIELDS(PlayerStatesTester, allItems)
    type.Operation("DumpPurchases", &PlayerStatesTester::DumpPurchases);
}

REFLECT(SegmentButtonSelector, Component) { FIELDS(SegmentButtonSelector, segment) }

REFLECT(SingleOfferTester, Component)
{
    type.Operation("Show", &SingleOfferTester::Show);
    type.Operation("ShowShop", &SingleOfferTester::ShowShop);
    type.Operation("ShowShopItem", &SingleOfferTester::ShowShopItem);
    type.Operation("ShowShopCategory", &SingleOfferTester::ShowShopCategory);
}

REFLECT(CrashReportTester, Component) {}

} // namespace game
