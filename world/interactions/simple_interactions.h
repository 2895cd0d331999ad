#pragma once

#include "core/word_ids.h"
#include "flow/damage/effect_name.h"
#include "flow/machines/player_machine.h"
#include "platform/data/bound_event.h"
#include "world/interactions/interaction_contracts.h"

namespace game
{

class NonConsumableObject;
class UniteShopCategoryData;

/// Something of the world with one button.
class SimpleInteraction : public Component, public ISimpleInteraction
{
    REFLECTED(SimpleInteraction)
public:
    Phrase GetButtonText() const override;

protected:
    WordIDs _title = NoText;
};

class CinematicInteraction : public SimpleInteraction
{
    REFLECTED(CinematicInteraction)
public:
    game::Cinematic cinematic = game::Cinematic::CityScanner;
    void Interact() override;
};

class EffectInteraction : public SimpleInteraction
{
    REFLECTED(EffectInteraction)
public:
    EffectName interactionEffect = EffectName::None;
    void Interact() override;
};

/// Heals who is hurt, once, and is gone.
class HealInteraction : public SimpleInteraction
{
    REFLECTED(HealInteraction)
public:
    int health = 0;
    EffectName interactionEffect = EffectName::None;
    bool IsOffered() const override;
    void Interact() override;
};

/// A photo card, there as long as the player has not found it.
class MemeCardInteraction : public SimpleInteraction
{
    REFLECTED(MemeCardInteraction)
public:
    NonConsumableObject* card = nullptr;
    const NonConsumableObject& GetCard() const { return *card; }
    void Interact() override;
    void WhenCreated() override;
    void WhenEnabled() override;
};

/// Opens a page of the shop.
class ShowcaseInteraction : public SimpleInteraction
{
    REFLECTED(ShowcaseInteraction)
public:
    UniteShopCategoryData* category = nullptr;
    /// Where the shop was opened from, for reports.
    std::string eventSource = "cashier";
    void Interact() override;
};

/// Lets the player change his clothes.
class SkinCustomizationInteraction : public SimpleInteraction
{
    REFLECTED(SkinCustomizationInteraction)
public:
    /// Where he stands meanwhile.
    Handle<Object> placement;
    /// Over the object, not seen meanwhile.
    Handle<Object> icon;
    /// Of the click, for reports.
    std::string eventTitle;

    void RunInteraction();
    void Interact() override { RunInteraction(); }
    void WhenEnabled() override;
    void WhenDisabled() override { _finished = {}; }

private:
    Subscription _finished;
};

/// Switches something of the scene on and off.
class SwitcherSceneEventInteraction : public SimpleInteraction
{
    REFLECTED(SwitcherSceneEventInteraction)
public:
    BoundEvent<> turnOnEvent;
    BoundEvent<> turnOffEvent;
    bool defaultState = false;
    void Interact() override;
    void WhenCreated() override { _state = defaultState; }

private:
    bool _state = false;
};

/// Takes the player to somebody far away, from a button of his screen.
class FastTravelInteraction : public Component, public IStaticInteraction
{
    REFLECTED(FastTravelInteraction)
public:
    Phrase GetTitle() const override;
    Phrase GetText() const override;
    void Interact() override;

    /// Offers a new destination; the same one again only after the player has been there.
    void SetFastTravelDestination(Vector3 position, Quaternion rotation, const std::string& placement);
    void SetVisible(bool active);
    bool IsVisible() const { return object().active() && _enabled; }

    void WhenCreated() override;

private:
    Vector3 _position;
    Quaternion _rotation;
    std::string _placement;
    /// There is somewhere to go.
    bool _enabled = false;
};

} // namespace game
