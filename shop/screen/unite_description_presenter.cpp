/*
 * Fills the description, price and buttons of a catalogue page for the chosen thing. Populate has
 * to come before the first description, because it makes the headline and the hidden parameter
 * lines that later calls only fill and show. SetLot and SetPresentable turn their different
 * sources into one Thing, and Describe picks the lines by the type of the item. The price side,
 * SetProduct and HideActions, works apart from this and needs no lines.
 */
#include "shop/screen/unite_description_presenter.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/words.h"
#include "flow/scene_objects.h"
#include "shop/products/shop_provider.h"

#include <algorithm>

namespace game
{

// ---- Lines

void UniteDescriptionPresenter::Populate()
{
    // Without this a second call would add another headline and four more lines under the same
    // parent.
    DisposeView();
    const ShopData& data = _shopProvider.GetData();
    Object& description = *_catalog->description;
    World& world = description.world();
    _header = world.Instantiate(data.uniteParameterHeadlineTemplate, &description);
    for (Handle<UniteProductParameterItem>& parameter : _parameters)
    {
        parameter = world.Instantiate(data.uniteParameterItemTemplate, &description);
        // Lines wait hidden, so a thing with two numbers leaves no empty rows.
        parameter->object().SetActive(false);
    }
}

void UniteDescriptionPresenter::DisposeView()
{
    // The handles go first, so none is left pointing at a deleted line. The destructor comes
    // through here too, hence the check of the catalogue.
    _header = {};
    _parameters = {};
    if (_catalog)
        SceneObjects::DeleteChildren(*_catalog->description);
}

void UniteDescriptionPresenter::ShowParameter(WordIDs title, const std::string& value)
{
    if (_parametersCount >= MaxParametersCount)
        return;
    // The count is also the index of the next free line: at 0 the first line is taken and the
    // count becomes 1. A value that is skipped takes no line, so there are no gaps.
    UniteProductParameterItem& parameter = *_parameters[std::size_t(_parametersCount++)];
    parameter.title->SetText(Ln::Get(parameter.game(), title));
    parameter.subtitle->SetText(value);
    parameter.object().SetActive(true);
}

// ---- The thing

void UniteDescriptionPresenter::SetLot(const ProductLotData& lot, bool showIcon)
{
    const PurchasableObject& item = *lot.mainItem;
    // Thing keeps the title by reference, so it must not be stored beyond the call to Describe.
    Describe({lot.Title(_catalog->game()), lot.icon(), item.item->rarity, item.item, item.count,
              lot.extraItem ? lot.extraItem->count : 0},
             showIcon);
}

void UniteDescriptionPresenter::SetPresentable(const Phrase& pack, const IPresentableProduct& item, bool showIcon)
{
    const Phrase title = item.GetTitle(_catalog->game());
    Describe({title, item.GetIcon(), item.GetRarity(), item.GetMainItem(), item.GetMainItemCount(),
              item.GetExtraItemCount()},
             showIcon);
    // Describe has put the thing's own name in the headline, so this must follow it. The pack's
    // name takes that place and the thing's name replaces the subtitle, so a count or number of
    // rounds written there is not seen.
    _header->title->SetText(pack);
    _header->subtitle->SetText(title);
}

void UniteDescriptionPresenter::Describe(const Thing& thing, bool showIcon)
{
    Game& game = _catalog->game();
    SetActive(_catalog->icon, showIcon);
    _catalog->icon->SetSprite(thing.icon);
    // A title of nothing but spaces, tabs and line breaks counts as none. The description is then
    // hidden, while the icon set above stays.
    const bool hasTitle = thing.title.text().find_first_not_of(" \t\n") != std::string::npos;
    _catalog->description->SetActive(hasTitle);
    if (!hasTitle)
        return;
    _header->title->SetText(thing.title);
    if (_header->rarity)
        _header->rarity->SetColor(_shopProvider.GetRarityColor(thing.rarity));
    for (const Handle<UniteProductParameterItem>& parameter : _parameters)
        parameter->object().SetActive(false);
    // Starts again at the top line; otherwise a weapon's three numbers would push the next thing's
    // below them.
    _parametersCount = 0;

    Phrase subtitle;
    // The casts give null for a missing item, so it passes through all branches and ends with an
    // empty subtitle.
    if (const auto* const weapon = dynamic_cast<const WeaponObject*>(thing.item))
    {
        if (thing.rounds > 0)
            subtitle = Ln::Get(game, WordIDs::title_rounds_n, thing.rounds);
        if (weapon->weaponDamage > 0)
            ShowParameter(WordIDs::title_damage, std::to_string(weapon->weaponDamage));
        // A magazine of 1 gets no line, one of 2 does.
        if (weapon->maxMagazineSize >= 2)
            ShowParameter(WordIDs::title_clip, std::to_string(weapon->maxMagazineSize));
        if (weapon->timeBetweenShots > 0)
            ShowParameter(WordIDs::title_fire_rate, Strings::FireRate(weapon->timeBetweenShots));
    }
    else if (const auto* const vehicle = dynamic_cast<const VehicleObject*>(thing.item))
    {
        ShowParameter(WordIDs::title_speed, std::to_string(vehicle->speed));
        ShowParameter(WordIDs::title_hp, std::to_string(vehicle->health));
    }
    else if (const auto* const consumable = dynamic_cast<const ConsumableObject*>(thing.item);
             consumable && consumable->consumableType == ConsumableType::Health)
        subtitle = Strings::HealthRestore(game, thing.count);
    else if (consumable || dynamic_cast<const AmmunitionObject*>(thing.item))
        subtitle = Strings::GetPositiveSignedSeparatedCount(thing.count);
    // Written even when empty, as for a vehicle, to clear what the previous thing left.
    _header->subtitle->SetText(subtitle);
}

void UniteDescriptionPresenter::HideDescription()
{
    _catalog->description->SetActive(false);
    SetActive(_catalog->icon, false);
}

// ---- How to get it

void UniteDescriptionPresenter::SetProduct(const ProductItemData& product)
{
    _catalog->actions->SetActive(true);
    _shopProvider.SetPricing(product, _catalog->currency, _catalog->price, _catalog->oldPrice);
    _shopProvider.SetDiscount(product, _catalog->discount);
    const bool isOwned = _shopProvider.IsProductPurchased(product);
    const bool isDashboard = product.currency == CurrencyType::Dashboard;
    // Only these are cheaper in a sale.
    _shopProvider.SetDiscountBanner(_catalog->discountBanner);
    if (_catalog->discountBanner && (isOwned || !isDashboard))
        _catalog->discountBanner->object().SetActive(false);
    _catalog->noRealMoney->SetActive(isDashboard);
    (isOwned ? _catalog->purchasedState : _catalog->availableState)->Run();
    // What is owned, or can't be unlocked by adverts, has no use for the counter.
    if (isOwned || !product.HasUnlock())
        return _catalog->adsCounterButton->Hide();
    _catalog->adsCounterButton->Show();
    _catalog->adsCounterButton->SetCounter(_shopProvider.GetUnlockedCount(product), product.RewardsUnlockCount());
}

void UniteDescriptionPresenter::HideActions()
{
    _catalog->actions->SetActive(false);
    _catalog->adsCounterButton->Hide();
}

void UniteDescriptionPresenter::UpdateDiscountTimer(const Phrase& timerValue)
{
    _shopProvider.SetDiscountTimer(_catalog->discountBanner, timerValue);
}

} // namespace game
