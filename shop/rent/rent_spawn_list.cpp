#include "shop/rent/rent_spawn_list.h"

#include "core/texts/ln.h"
#include "flow/inventory/items.h"
#include "platform/interface/ui_tweens.h"
#include "shop/rent/rent_spawn_provider.h"

#include <cmath>

namespace game
{

// ---- In time

void RentSpawnWidget::AddListeners()
{
    _listeners.Add(_provider->OnOfferStartEvent, this, &RentSpawnWidget::OnOfferStart);
    _listeners.Add(_provider->OnOfferStopEvent.Subscribe([this] { _hideRunnable->Run(); }));
    _listeners.Add(_provider->OnTimerChangedEvent, this, &RentSpawnWidget::OnTimerChanged);
    _listeners.Add(_takeButton->onClick.Subscribe([this] { _provider->AcceptOfferWidget(); }));
}

void RentSpawnWidget::OnOfferStart(const RentSpawnCollectionItem& offer)
{
    _iconImage->SetSprite(offer.item->itemIcon);
    _titleText->SetText(Ln::Get(game(), offer.item->itemNameID));
    _showRunnable->Run();
}

void RentSpawnWidget::OnTimerChanged(float seconds) { _timerText->SetText(std::to_string(int(std::ceil(seconds)))); }

// ---- Later

RentSpawnListPresenter::RentSpawnListPresenter(RentSpawnProvider& provider, const Handle<RentSpawnListWidget>& view)
    : _provider(provider), _view(view)
{
    _listeners.Add(provider.OnOfferStackEvent, this, &RentSpawnListPresenter::Add);
    _listeners.Add(provider.OnOffersClearEvent, this, &RentSpawnListPresenter::Clear);
    _listeners.Add(provider.OnItemAddedEvent, this, &RentSpawnListPresenter::Remove);
}

void RentSpawnListPresenter::Add(const RentSpawnCollectionItem& offer)
{
    constexpr float AnimationRepositionDelay = 0.2f;
    constexpr float AnimationRepositionDuration = 0.45f;

    // The same thing may be offered at several levels.
    Remove(*offer.item);
    _view->container->SetActive(true);
    World& world = _view->object().world();
    Element& slot = world.Instantiate(_provider.GetData().spawnItemEmptyViewTemplate, _view->container.get());
    RentSpawnItemView& item = world.Instantiate(_provider.GetData().spawnItemViewTemplate, &slot.object());
    item.iconImage->SetSprite(offer.item->itemIcon);
    item.takeButton->onClick.AddFor(_life, [this, offer] { _provider.AcceptOfferList(offer); });
    item.container->SetScreenPosition(_view->startItemHolder->screenPosition());
    TweenAnchoredPosition(
        *item.container, {},
        {.duration = AnimationRepositionDuration, .delay = AnimationRepositionDelay, .ease = Ease::Out});
    _items.push_back({offer.item, slot});
}

void RentSpawnListPresenter::Remove(const ItemObject& item)
{
    const auto found = std::ranges::find(_items, &item, &Entry::item);
    if (found == _items.end())
        return;
    Destroy(found->slot);
    _items.erase(found);
    SetActive(_view->container, !_items.empty());
}

void RentSpawnListPresenter::Clear()
{
    for (const Entry& entry : _items)
        Destroy(entry.slot);
    _items.clear();
    SetActive(_view->container, false);
}

REFLECT(RentSpawnWidget, Component)
{
    type.Field("iconImage", &RentSpawnWidget::_iconImage);
    type.Field("takeButton", &RentSpawnWidget::_takeButton);
    type.Field("titleText", &RentSpawnWidget::_titleText);
    type.Field("timerText", &RentSpawnWidget::_timerText);
    type.Field("showRunnable", &RentSpawnWidget::_showRunnable);
    type.Field("hideRunnable", &RentSpawnWidget::_hideRunnable);
}

REFLECT(RentSpawnItemView, Component) { FIELDS(RentSpawnItemView, container, iconImage, takeButton) }

REFLECT(RentSpawnListWidget, Component) { FIELDS(RentSpawnListWidget, container, startItemHolder) }

} // namespace game
