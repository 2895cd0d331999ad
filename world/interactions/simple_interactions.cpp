#include "world/interactions/simple_interactions.h"

#include "core/adverts/adverts_provider.h"
#include "core/start/provider_container.h"
#include "core/texts/ln.h"
#include "core/words.h"
#include "flow/damage/effects_handler.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "player/health/health_manager.h"
#include "progression/memes/memes_provider.h"
#include "shop/products/shop_data.h"
#include "shop/screen/unite_shop_provider.h"

namespace game
{

namespace
{

/// Metres within which two places are the same, squared.
constexpr float SamePlace = 1e-10f;

bool IsSame(Vector3 a, Vector3 b) { return LengthSquared(a - b) < SamePlace; }

} // namespace

Phrase SimpleInteraction::GetButtonText() const { return Ln::Get(game(), _title); }

void CinematicInteraction::Interact()
{
    if (const Handle<GamePlayHandler>& root = GamePlayHandler::Instance)
        root->playerMachine().StartCinematic(cinematic);
}

void EffectInteraction::Interact()
{
    if (const Handle<GamePlayHandler>& root = GamePlayHandler::Instance)
        root->effectsHandler().PlayEffect(interactionEffect, object().position(), Quaternion(0, 0, 0, 0));
}

bool HealInteraction::IsOffered() const
{
    return GamePlayHandler::Instance && GamePlayHandler::Instance->playerHandler().GetHealthManager()->percent() < 1;
}

void HealInteraction::Interact()
{
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    if (!root)
        return;
    root->providerContainer().advertsProvider().ShowInterstitial(
        life(), "heal_interaction",
        [this, root] {
            root->playerHandler().Heal(health, object().position(), interactionEffect);
            object().SetActive(false);
        },
        InterStyle::Gift);
}

// ---- Cards

void MemeCardInteraction::WhenCreated()
{
    if (!ProviderContainer::Instance)
        return;
    ProviderContainer::Instance->memesProvider().OnMemeCardRemovedEvent.AddFor(
        life(), [this](const NonConsumableObject& removed) {
            if (removed.id == card->id)
                object().SetActive(true);
        });
}

void MemeCardInteraction::WhenEnabled()
{
    if (ProviderContainer::Instance && ProviderContainer::Instance->memesProvider().IsCollected(*card))
        object().SetActive(false);
}

void MemeCardInteraction::Interact()
{
    if (ProviderContainer::Instance)
        ProviderContainer::Instance->eventMachine().FireMemeCardPicked(card);
    object().SetActive(false);
}

// ---- Shop and wardrobe

void ShowcaseInteraction::Interact()
{
    if (ProviderContainer::Instance)
        ProviderContainer::Instance->uniteShopProvider().Show(*category, eventSource);
}

void SkinCustomizationInteraction::WhenEnabled()
{
    if (ProviderContainer::Instance)
        _finished = ProviderContainer::Instance->eventMachine().OnSkinCustomizationFinished.Subscribe(
            [this] { SetActive(icon, true); });
}

void SkinCustomizationInteraction::RunInteraction()
{
    if (!ProviderContainer::Instance)
        return;
    SetActive(icon, false);
    EventMachine& events = ProviderContainer::Instance->eventMachine();
    events.FireSkinCustomizationStart({{placement->position(), placement->rotation()}});
    events.FireButtonClick(eventTitle);
}

void SwitcherSceneEventInteraction::Interact()
{
    _state = !_state;
    (_state ? turnOnEvent : turnOffEvent).Raise();
}

// ---- Travel

Phrase FastTravelInteraction::GetTitle() const { return Ln::Get(game(), WordIDs::fast_travel_title); }
Phrase FastTravelInteraction::GetText() const { return Ln::Get(game(), WordIDs::fast_travel_text); }

void FastTravelInteraction::WhenCreated()
{
    if (!GamePlayHandler::Instance)
        return;
    GamePlayHandler::Instance->playerHandler().OnPlayerTeleportedEvent.AddFor(life(), [this](Vector3 position) {
        if (IsSame(position, _position))
            _enabled = true;
    });
}

void FastTravelInteraction::SetFastTravelDestination(Vector3 position, Quaternion rotation,
                                                     const std::string& placement)
{
    if (IsSame(position, _position))
        return;
    _position = position;
    _rotation = rotation;
    _placement = placement;
    _enabled = true;
}

void FastTravelInteraction::SetVisible(bool active)
{
    if (active == object().activeSelf() || !_enabled)
        return;
    object().SetActive(active);
    if (active && ProviderContainer::Instance)
        ProviderContainer::Instance->eventMachine().FirePlayerFastTravelVisible(_placement);
}

void FastTravelInteraction::Interact()
{
    if (ProviderContainer::Instance)
        ProviderContainer::Instance->eventMachine().FirePlayerFastTravel(_position, _rotation, _placement);
    object().SetActive(false);
    _enabled = false;
}

REFLECT(SimpleInteraction, Component) { type.Field("title", &SimpleInteraction::_title); }
REFLECT(CinematicInteraction, SimpleInteraction) { FIELDS(CinematicInteraction, cinematic) }
REFLECT(EffectInteraction, SimpleInteraction) { FIELDS(EffectInteraction, interactionEffect) }
REFLECT(HealInteraction, SimpleInteraction) { FIELDS(HealInteraction, health, interactionEffect) }
REFLECT(MemeCardInteraction, SimpleInteraction) { FIELDS(MemeCardInteraction, card) }
REFLECT(ShowcaseInteraction, SimpleInteraction) { FIELDS(ShowcaseInteraction, category, eventSource) }
REFLECT(SkinCustomizationInteraction, SimpleInteraction)
{
    FIELDS(SkinCustomizationInteraction, placement, eventTitle)
    type.Field("icon", &SkinCustomizationInteraction::icon).Optional();
}
REFLECT(SwitcherSceneEventInteraction, SimpleInteraction)
{
    FIELDS(SwitcherSceneEventInteraction, turnOnEvent, turnOffEvent, defaultState)
}
REFLECT(FastTravelInteraction, Component) {}

} // namespace game
