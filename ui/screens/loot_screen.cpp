/*
 * Offers one card of loot at a time and gives the reward when the card has gone. Claiming stores
 * the chosen action and plays the card out; the end of that animation switches the object off, and
 * WhenDisabled then calls the action.
 */
#include "ui/screens/loot_screen.h"

#include "core/adverts/adverts_provider.h"
#include "core/start/provider_container.h"
#include "core/texts/strings.h"

namespace game
{

void LootScreen::Show(const LootData& loot)
{
    if (_isOffered)
        Close(_loot.OnComplete);
    // Switching off runs the action that Close has just stored for the old card. It has to happen
    // before _loot is overwritten and the new card is offered.
    object().SetActive(false);
    _loot = loot;
    _isOffered = true;
    title->SetText(loot.Title);
    icon->SetSprite(loot.Icon);
    SetActive(claimBonusButton, loot.HasBonus);
    claimBonusText->SetText(Strings::TakeX(game(), loot.Multiplier));
    shine->SetEnabled(!loot.HasBonus);
    object().SetActive(true);
    canvas->SetEnabled(true);
    show->Run();
}

void LootScreen::WhenEnabled()
{
    _clicks.Add(claimButton->onClick, this, &LootScreen::Claim);
    _clicks.Add(claimBonusButton->onClick, this, &LootScreen::ClaimBonus);
}

void LootScreen::WhenDisabled()
{
    _clicks.Clear();
    if (canvas)
        canvas->SetEnabled(false);
    // Emptied before the call, so the action runs once even if it opens another card.
    if (const std::function<void()> closed = std::exchange(_onClosed, {}))
        closed();
}

void LootScreen::Claim() { Close(_loot.OnComplete); }

void LootScreen::ClaimBonus()
{
    ProviderContainer::Instance->advertsProvider().ShowRewarded(life(), _loot.Placement,
                                                                [this] { Close(_loot.OnCompleteWithBonus); });
}

void LootScreen::Close(std::function<void()> action)
{
    // A second press while the card leaves.
    if (!std::exchange(_isOffered, false))
        return;
    _onClosed = std::move(action);
    hide->Run();
}

REFLECT(LootScreen, Component)
{
    FIELDS(LootScreen, canvas, title, icon, shine, claimButton, claimBonusButton, claimBonusText, show, hide)
}

} // namespace game
