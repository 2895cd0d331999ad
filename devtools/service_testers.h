#pragma once

#include "core/configuration/segment_names.h"
#include "core/names.h"
#include "core/saving/result_records.h"
#include "platform/scene/scene.h"

#include <string>
#include <vector>

namespace game
{

// Each calls one service from the buttons of a developer's scene.

class DayNightCycleHandler;
class DayNightCycleManagerData;
struct EnvironmentParameters;
class LoaderScreen;
class ProductItemData;
class PurchasableObject;
class UniteShopCategoryData;
class UnitSettings;
class VoteEventData;

class BattlePassTester : public Component
{
    REFLECTED(BattlePassTester)
public:
    void ShowRewards();
    void ShowQuests();
    void IncrementXp(int amount);
};

class HamsterTest : public Component
{
    REFLECTED(HamsterTest)
public:
    void RegisterUsefulEvent();
};

class TestVoteProvider : public Component
{
    REFLECTED(TestVoteProvider)
public:
    void Show(VoteEventData* eventData);
};

/// Stops the city's day, so that its light can be looked at and tuned.
class DayNightTest : public Component
{
    REFLECTED(DayNightTest)
public:
    DayNightCycleManagerData* data = nullptr;

    void WhenCreated() override;
    void StopCycle();
    void StartCycle();
    void SetDay();
    void SetEvening();
    void SetNight();

private:
    void Set(const EnvironmentParameters& parameters);

    /// Null outside the city.
    DayNightCycleHandler* _handler = nullptr;
};

class LoaderScreenTester : public Component
{
    REFLECTED(LoaderScreenTester)
public:
    Handle<LoaderScreen> screen;
    /// Seconds.
    float loadingDuration = 0;

    void PlayScreen();
    void ResetScreen();
};

class LocalizedPriceTest : public Component
{
    REFLECTED(LocalizedPriceTest)
public:
    /// Writes into the log what a product cost before.
    void CalculateDiscount(std::string localizedPrice, double oldPrice);
};

class OrdersTester : public Component
{
    REFLECTED(OrdersTester)
public:
    void CompleteOrder(MiniGameType miniGameType, int price, int bonus, int stars);
    /// Of the parked vehicles.
    void ReplaceTemplate(UnitSettings* origin, UnitSettings* replacement);
};

class PlayerStatesTester : public Component
{
    REFLECTED(PlayerStatesTester)
public:
    std::vector<PurchasableObject*> allItems;

    /// Into the log, the cheapest first.
    void DumpPurchases();
};

/// Puts the player into a segment when the button of its object is clicked.
class SegmentButtonSelector : public Component
{
    REFLECTED(SegmentButtonSelector)
public:
    SegmentNamesType segment = SegmentNamesType::None;

    void WhenCreated() override;

private:
    void SetSegment();
};

class SingleOfferTester : public Component
{
    REFLECTED(SingleOfferTester)
public:
    void Show(ProductItemData* product);
    void ShowShop();
    void ShowShopItem(ProductItemData* item);
    void ShowShopCategory(UniteShopCategoryData* category);
};

/// Fails now and then, to see the reports arrive.
class CrashReportTester : public Component
{
    REFLECTED(CrashReportTester)
public:
    void EachFrame() override;

private:
    int _updatesBeforeException = 0;
};

} // namespace game
