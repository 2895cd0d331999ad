#pragma once

#include "flow/game_play_module.h"
#include "platform/interface/widgets.h"
#include "progression/discount/discount_offer_data.h"

#include <memory>

namespace game
{

class DiscountOfferProvider;
class EventMachine;
class PlayerHandler;

/// The gate through which the player enters the event.
class DiscountAttractor : public Component
{
    REFLECTED(DiscountAttractor)
public:
    /// Metres behind the gate that count as in it.
    static constexpr float DistanceReaction = 1.8f;

    void Initialize(PlayerHandler& playerHandler, EventMachine& eventMachine);
    void EachFrame() override;

private:
    /// Sideways 100 in its own space, whatever the height.
    bool IsInBoxZone(Vector3 position) const;

    PlayerHandler* _playerHandler = nullptr;
    EventMachine* _eventMachine = nullptr;
};

/// The sign beside it.
class DiscountWorldBannerView : public Component
{
    REFLECTED(DiscountWorldBannerView)
public:
    Handle<Image> image;
    Handle<Label> title;
    Handle<Label> description;
};

struct DiscountOfferSceneBindings
{
    REFLECTED(DiscountOfferSceneBindings)
    Handle<Object> offerPosition;
    Handle<Object> bannerPosition;
};

/// Puts gate and sign of the running event into the city, and takes them away when none runs.
class DiscountOfferHandler
{
public:
    DiscountOfferHandler(DiscountOfferProvider& provider, const DiscountOfferSceneBindings& bindings,
                         PlayerHandler& playerHandler, EventMachine& eventMachine);
    void Starting();

    Event<const DiscountOfferGroupData&> OnAttractorSpawnedEvent;

private:
    void PlaceBanner(const DiscountOfferGroupData& offer);

    DiscountOfferProvider& _provider;
    DiscountOfferSceneBindings _bindings;
    PlayerHandler& _playerHandler;
    EventMachine& _eventMachine;
    Handle<DiscountAttractor> _attractor;
    Handle<DiscountWorldBannerView> _banner;
    Subscription _initialized;
};

/// The discount event in the city.
class DiscountModule : public GamePlayModule
{
    REFLECTED(DiscountModule)
public:
    DiscountOfferSceneBindings discountOfferBindings;

    void Create(GamePlayHandler& root) override;
    void Starting(GamePlayHandler& root) override;
    void WhenReady(GamePlayHandler& root) override;

    DiscountOfferHandler& discountOfferHandler() const { return *_discountOfferHandler; }

private:
    std::unique_ptr<DiscountOfferHandler> _discountOfferHandler;
};

/// The discount and how long it lasts, on the button of the shop. Stands above its badge, which comes and goes.
class DiscountShopButtonView : public Component
{
    REFLECTED(DiscountShopButtonView)
public:
    Handle<Object> badge;
    Handle<Label> discount;
    // May be missing.
    Handle<Label> timer;
    Handle<Label> title;
    std::vector<Handle<Object>> hiddenWhenActive;

    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

protected:
    virtual bool IsButtonVisible() const;
    /// The sale runs: pictures and texts that stay.
    virtual void Fill(const DiscountOfferGroupData& /*offer*/) {}

    Subscriptions _listeners;

private:
    void UpdateState();
};

/// Leads to the presents of the event, as long as they wait.
class DiscountGiftsButtonView : public DiscountShopButtonView
{
    REFLECTED(DiscountGiftsButtonView)
public:
    /// For reports.
    std::string placement;
    Handle<Button> button;
    Handle<Image> icon;

    void WhenEnabled() override;

protected:
    bool IsButtonVisible() const override;
    void Fill(const DiscountOfferGroupData& offer) override { icon->SetSprite(offer.icon); }
};

} // namespace game
