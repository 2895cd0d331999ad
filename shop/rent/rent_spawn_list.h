#pragma once

#include "platform/interface/widgets.h"
#include "shop/rent/rent_service_data.h"
#include "ui/tween/abstract_runnable.h"

#include <vector>

namespace game
{

class RentSpawnProvider;

/// Offers something for rent, for a few seconds.
class RentSpawnWidget : public Component
{
    REFLECTED(RentSpawnWidget)
public:
    void Init(RentSpawnProvider& provider) { _provider = &provider; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnOfferStart(const RentSpawnCollectionItem& offer);
    void OnTimerChanged(float seconds);

    Handle<Image> _iconImage;
    Handle<Button> _takeButton;
    Handle<Label> _titleText;
    Handle<Label> _timerText;
    // These two switch what belongs to the offer.

    Handle<AbstractRunnable> _showRunnable;
    Handle<AbstractRunnable> _hideRunnable;
    RentSpawnProvider* _provider = nullptr;
    Subscriptions _listeners;
};

/// An offer that was not taken in time.
class RentSpawnItemView : public Component
{
    REFLECTED(RentSpawnItemView)
public:
    Handle<Element> container;
    Handle<Image> iconImage;
    Handle<Button> takeButton;
};

class RentSpawnListWidget : public Component
{
    REFLECTED(RentSpawnListWidget)
public:
    /// Lines them up.
    Handle<Object> container;
    /// From where they come.
    Handle<Element> startItemHolder;
};

/// The offers that were not taken in time, as long as they can still be had.
class RentSpawnListPresenter
{
public:
    RentSpawnListPresenter(RentSpawnProvider& provider, const Handle<RentSpawnListWidget>& view);

private:
    struct Entry
    {
        const ItemObject* item;
        /// Its place in the list, with all that it shows.
        Handle<Element> slot;
    };

    void Add(const RentSpawnCollectionItem& offer);
    void Remove(const ItemObject& item);
    void Clear();

    RentSpawnProvider& _provider;
    Handle<RentSpawnListWidget> _view;
    std::vector<Entry> _items;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
