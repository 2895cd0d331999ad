#include "progression/discount/discount_offer_handler.h"

#include "core/start/provider_container.h"
#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/player_attention.h"
#include "flow/player_handler.h"
#include "progression/discount/discount_offer_popup_provider.h"
#include "progression/discount/discount_offer_provider.h"

namespace game
{

// ---- The gate

void DiscountAttractor::Initialize(PlayerHandler& playerHandler, EventMachine& eventMachine)
{
    _playerHandler = &playerHandler;
    _eventMachine = &eventMachine;
}

bool DiscountAttractor::IsInBoxZone(Vector3 position) const
{
    constexpr float HalfWidth = 100;
    const Vector3 local = object().ToLocalPoint(position);
    return local.z >= 0 && local.z <= DistanceReaction && std::abs(local.x) <= HalfWidth;
}

void DiscountAttractor::EachFrame()
{
    const Handle<Object> player = _playerHandler ? _playerHandler->GetBodyTransform() : Handle<Object>();
    if (!player || !IsInBoxZone(player->position()))
        return;
    EventMachine& events = *_eventMachine;
    object().Destroy();
    events.FireDiscountDiamondReceived();
}

// ---- In the city

DiscountOfferHandler::DiscountOfferHandler(DiscountOfferProvider& provider, const DiscountOfferSceneBindings& bindings,
                                           PlayerHandler& playerHandler, EventMachine& eventMachine)
    : _provider(provider), _bindings(bindings), _playerHandler(playerHandler), _eventMachine(eventMachine),
      _initialized(provider.OnInitializedEvent.Subscribe([this] { Starting(); }))
{
}

void DiscountOfferHandler::Starting()
{
    const DiscountOfferDataProvider& event = _provider.GetDataProvider();
    const DiscountOfferGroupData* const offer = event.GetOffer();
    if (!event.HasOffer())
    {
        Destroy(_attractor);
        Destroy(_banner);
        return;
    }
    World& world = _bindings.offerPosition->world();
    if (!event.IsEventActivated() && !_attractor)
    {
        const Object& place = *_bindings.offerPosition;
        DiscountAttractor& gate = world.Instantiate(offer->attractionTemplate, place.position(), place.rotation());
        gate.Initialize(_playerHandler, _eventMachine);
        _attractor = gate;
        OnAttractorSpawnedEvent.Raise(*offer);
    }
    if (!_banner)
        PlaceBanner(*offer);
}

void DiscountOfferHandler::PlaceBanner(const DiscountOfferGroupData& offer)
{
    const Object& place = *_bindings.bannerPosition;
    Game& game = place.game();
    const int percent = _provider.GetDataProvider().GetOfferConfig()->discountPercent;
    DiscountWorldBannerView& banner =
        game.world().Instantiate(offer.bannerTemplate, place.position(), place.rotation());
    banner.image->SetSprite(offer.icon);
    banner.title->SetText(Ln::Get(game, offer.bannerTitle, percent));
    banner.description->SetText(Ln::Get(game, offer.bannerDescription, percent));
    _banner = banner;
}

void DiscountModule::Create(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _discountOfferHandler = std::make_unique<DiscountOfferHandler>(
        services.discountOfferProvider(), discountOfferBindings, root.playerHandler(), services.eventMachine());
}

void DiscountModule::Starting(GamePlayHandler& /*root*/) { _discountOfferHandler->Starting(); }

void DiscountModule::WhenReady(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    services.playerAttention().WhenFree(life(), [&offers = services.discountOfferPopupProvider()] {
        return offers.PopupMainOffer(DiscountOfferPopupProvider::GiftAutoShowPlacement);
    });
}

// ---- Its buttons

void DiscountShopButtonView::WhenEnabled()
{
    DiscountOfferProvider& provider = ProviderContainer::Instance->discountOfferProvider();
    DiscountOfferDataProvider& event = provider.GetDataProvider();
    _listeners.Add(provider.OnInitializedEvent.Subscribe([this] { UpdateState(); }));
    _listeners.Add(event.OnActivatedEvent.Subscribe([this] { UpdateState(); }));
    _listeners.Add(event.OnMinuteChangedEvent.Subscribe([this] { UpdateState(); }));
    UpdateState();
}

bool DiscountShopButtonView::IsButtonVisible() const
{
    const DiscountOfferDataProvider& event = ProviderContainer::Instance->discountOfferProvider().GetDataProvider();
    return event.HasDiscount() && event.IsEventActivated();
}

void DiscountShopButtonView::UpdateState()
{
    const bool isVisible = IsButtonVisible();
    SetActive(badge, isVisible);
    for (const Handle<Object>& hidden : hiddenWhenActive)
        SetActive(hidden, !isVisible);
    if (!isVisible)
        return;
    const DiscountOfferDataProvider& event = ProviderContainer::Instance->discountOfferProvider().GetDataProvider();
    discount->SetText(Strings::GetNegativePercents(event.GetOfferConfig()->discountPercent));
    if (timer)
        timer->SetText(event.GetTimer());
    if (title)
        title->SetText(Ln::Get(game(), event.GetOffer()->title));
    Fill(*event.GetOffer());
}

void DiscountGiftsButtonView::WhenEnabled()
{
    DiscountShopButtonView::WhenEnabled();
    _listeners.Add(button->onClick.Subscribe(
        [this] { ProviderContainer::Instance->discountOfferProvider().ShowPurchaseOfferScreen(placement); }));
}

bool DiscountGiftsButtonView::IsButtonVisible() const
{
    return DiscountShopButtonView::IsButtonVisible() &&
           !ProviderContainer::Instance->discountOfferProvider().GetDataProvider().IsGiftReceived();
}

REFLECT(DiscountAttractor, Component) {}
REFLECT(DiscountWorldBannerView, Component) { FIELDS(DiscountWorldBannerView, image, title, description) }
REFLECT_FIELDS(DiscountOfferSceneBindings, offerPosition, bannerPosition)
REFLECT(DiscountModule, GamePlayModule) { FIELDS(DiscountModule, discountOfferBindings) }
REFLECT(DiscountShopButtonView, Component)
{
    FIELDS(DiscountShopButtonView, badge, discount)
    OPTIONAL_FIELDS(DiscountShopButtonView, timer, title, hiddenWhenActive)
}
REFLECT(DiscountGiftsButtonView, DiscountShopButtonView) { FIELDS(DiscountGiftsButtonView, placement, button, icon) }

} // namespace game
