/*
 * Places that act when the player enters their volume. A saving point asks its subclass for a
 * step, shows an interstitial, and runs the step in the callback; the storage's saved event then
 * animates the icon. The shop point opens its category directly. Both kinds wait out a pause
 * before they react again.
 */
#include "world/interactions/interactive_points.h"

#include "core/adverts/adverts_provider.h"
#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "shop/products/shop_data.h"
#include "shop/screen/unite_shop_provider.h"
#include "ui/tween/players.h"
#include "vehicles/vehicle.h"
#include "world/units/unit_data.h"

namespace game
{

// ---- Saving

void SavingPoint::WhenEnabled()
{
    // Drops a touch whose save was never reported before the point was switched off.
    _isTouched = false;
    if (const Handle<GamePlayHandler>& root = GamePlayHandler::Instance)
        _saved = storage(*root).OnSavedEvent.Subscribe([this] { OnSaved(); });
}

void SavingPoint::OnVolumeEnter(const Visitor& visitor)
{
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    if (!root || game().clock().time() < _lastTime + SavingExpireTime)
        return;
    const Step save = StepFor(*root, visitor);
    // An empty step means that this visitor has nothing to save here, so no advert is shown
    // either.
    if (!save)
        return;
    root->providerContainer().advertsProvider().ShowInterstitial(
        life(), placement(),
        [this, root, save] {
            // Marked before saving, so that OnSaved finds the mark even if the event is raised
            // within the call. The pause also starts here, not at the entry.
            _isTouched = true;
            _lastTime = game().clock().time();
            save(*root);
        },
        InterStyle::Gift);
}

void SavingPoint::OnSaved()
{
    // Points with the same storage hear the same event; only the one that was touched answers, and
    // only once.
    if (!std::exchange(_isTouched, false))
        return;
    if (const Handle<AniWorldIcon> icon = object().Find<AniWorldIcon>())
        icon->TriggeredState();
}

SavingPoint::Step InteractiveSaveIcon::StepFor(const GamePlayHandler& root, const Visitor& visitor) const
{
    if (!root.playerHandler().IsRelatesToMovingPlayer(visitor.transform))
        return {};
    // The id is copied, as the step runs later, after the advert.
    return [id = worldId->id](GamePlayHandler& game) { game.Save(id); };
}

StorageBase& InteractiveSaveIcon::storage(const GamePlayHandler& root) const
{
    return root.saveMachine().spawnStorage();
}

SavingPoint::Step InteractiveGarageIcon::StepFor(const GamePlayHandler& root, const Visitor& visitor) const
{
    if (!visitor.body || !root.playerHandler().IsPlayerVehicle(visitor.body->object()))
        return {};
    const Object& vehicle = visitor.body->object();
    const Handle<IEnterablePromoVehicle> promo = vehicle.Find<IEnterablePromoVehicle>();
    const Handle<UnitData> unit = vehicle.Find<UnitData>();
    // A promo vehicle is not stored, nor is one without unit settings, which supply the id to
    // save.
    if ((promo && promo->IsPromo()) || !unit || !unit->settings)
        return {};
    return [garage = worldId->id, id = unit->settings->id](GamePlayHandler& game) { game.SaveVehicle(garage, id); };
}

StorageBase& InteractiveGarageIcon::storage(const GamePlayHandler& root) const
{
    return root.saveMachine().garageStorage();
}

// ---- Shops

void InteractiveShopPopup::OnVolumeEnter(const Visitor& visitor)
{
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    const float now = game().clock().time();
    if (!root || now < _lastTrigger || !root->playerHandler().IsRelatesToMovingPlayer(visitor.transform))
        return;
    // Holds the end of the pause, not the time of the entry. It is set only when the shop opens,
    // so entries during the pause do not prolong it.
    _lastTrigger = now + TriggerCooldown;
    root->providerContainer().uniteShopProvider().Show(*category, "trigger_enter");
}

REFLECT(SavingPoint, Component) { FIELDS(SavingPoint, worldId) }
REFLECT(InteractiveSaveIcon, SavingPoint) {}
REFLECT(InteractiveGarageIcon, SavingPoint) {}
REFLECT(InteractiveShopPopup, Component) { FIELDS(InteractiveShopPopup, category) }

} // namespace game
