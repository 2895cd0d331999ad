/*
 * Keeps the numbered counters in the storage and the badges on screen in step with them. A raise
 * or a watch changes a counter, saves, and then raises OnTotalChangedEvent. The presenters
 * subscribe to that event when they are made, and read their own number again each time. The
 * provider owns the presenters and clears out those without a widget when it makes the next one.
 */
#include "core/services/counters_provider.h"

#include "core/saving/records.h"
#include "core/saving/storage.h"

namespace game
{

void CounterWidget::UpdateCounter(int count)
{
    counterText->SetText(std::to_string(count));
    object().SetActive(count > 0);
}

// The total that comes with the event is ignored, since a badge may stand for only some of the
// counters.
CounterPresenter::CounterPresenter(CounterWidget& widget, CountersProvider& countersProvider)
    : _widget(widget), _countersProvider(countersProvider),
      _totalChanged(countersProvider.OnTotalChangedEvent.Subscribe([this](int) { UpdateCounter(); }))
{
}

void CounterPresenter::SetId(const std::string& id)
{
    _id = id;
    UpdateCounter();
}

void CounterPresenter::SetIds(std::vector<std::string> ids)
{
    _ids = std::move(ids);
    UpdateCounter();
}

void CounterPresenter::SetPrefixId(const std::string& prefix)
{
    _prefixId = prefix;
    UpdateCounter();
}

void CounterPresenter::SetPartlyId(const std::string& part)
{
    _partlyId = part;
    UpdateCounter();
}

void CounterPresenter::UpdateCounter()
{
    if (!_widget)
        return;
    // The first source that is set wins: id, prefix, list, part, and the total when all are empty.
    // The setters don't clear each other, so SetIds after SetId still shows the single id.
    _widget->UpdateCounter(!_id.empty()         ? _countersProvider.GetCount(_id)
                           : !_prefixId.empty() ? _countersProvider.GetCountByPrefix(_prefixId)
                           : !_ids.empty()      ? _countersProvider.GetCount(_ids)
                           : !_partlyId.empty() ? _countersProvider.GetCountContains(_partlyId)
                                                : _countersProvider.GetTotalCount());
}

NotificationCounter& CountersProvider::GetCounter(const std::string& id)
{
    NotificationsCountersDictionary& counters = _storage.GetData()->counters;
    // Even a plain GetCount of one id can therefore write to the storage. No event is raised, as a
    // new counter of 0 leaves the total as it was.
    if (!counters.Contains(id))
    {
        counters.Add(id, {id, 0});
        _storage.Save();
    }
    return counters[id];
}

void CountersProvider::SaveAndTell()
{
    _storage.Save();
    OnTotalChangedEvent.Raise(GetTotalCount());
}

void CountersProvider::IncrementCounter(const std::string& id, int value)
{
    GetCounter(id).Increment(value);
    SaveAndTell();
}

void CountersProvider::WatchCounter(const std::string& id)
{
    NotificationCounter& counter = GetCounter(id);
    // A look at a badge that is already down needs no further save and no event.
    if (counter.GetCount() <= 0)
        return;
    counter.Watch();
    SaveAndTell();
}

void CountersProvider::WatchByLastId(const std::string& lastId)
{
    for (auto& [id, counter] : _storage.GetData()->counters)
    {
        // Without a "." rfind gives npos, and npos + 1 wraps to 0, so the whole id is compared.
        // "Shop.WeaponsCategory.WeaponsPistols" is met by "WeaponsPistols", but not by "Pistols".
        if (id.substr(id.rfind('.') + 1) == lastId)
            counter.Watch();
    }
    SaveAndTell();
}

int CountersProvider::GetCount(const std::string& id) { return GetCounter(id).GetCount(); }

int CountersProvider::GetCount(const std::vector<std::string>& ids) const
{
    int sum = 0;
    // An id that is listed twice is added twice.
    for (const std::string& id : ids)
        sum += _storage.GetData()->counters.Get(id).count;
    return sum;
}

int CountersProvider::GetCountByPrefix(const std::string& prefix) const
{
    int sum = 0;
    // The prefix is plain text and need not end at a ".": "Shop.Weapons" also takes in
    // "Shop.WeaponsCategory.WeaponsPistols".
    for (const auto& [id, counter] : _storage.GetData()->counters)
        sum += id.starts_with(prefix) ? counter.count : 0;
    return sum;
}

int CountersProvider::GetCountContains(const std::string& part) const
{
    int sum = 0;
    // An empty part is found in every id, which is how GetTotalCount gets its sum.
    for (const auto& [id, counter] : _storage.GetData()->counters)
        sum += id.find(part) != std::string::npos ? counter.count : 0;
    return sum;
}

CounterPresenter& CountersProvider::Create(CounterWidget& widget)
{
    // Until this runs, a presenter whose widget is gone stays subscribed and returns early from
    // its update. The presenters are held by pointer, so a reference handed out survives the
    // growth of the vector.
    std::erase_if(_presenters, [](const auto& presenter) { return !presenter->hasWidget(); });
    return *_presenters.emplace_back(std::make_unique<CounterPresenter>(widget, *this));
}

CounterPresenter& CountersProvider::CreateCounter(CounterWidget& widget, const std::string& id)
{
    CounterPresenter& presenter = Create(widget);
    presenter.SetId(id);
    return presenter;
}

CounterPresenter& CountersProvider::CreateCounter(CounterWidget& widget, std::vector<std::string> ids)
{
    CounterPresenter& presenter = Create(widget);
    presenter.SetIds(std::move(ids));
    return presenter;
}

CounterPresenter& CountersProvider::CreatePrefixCounter(CounterWidget& widget, const std::string& prefix)
{
    CounterPresenter& presenter = Create(widget);
    presenter.SetPrefixId(prefix);
    return presenter;
}

CounterPresenter& CountersProvider::CreatePartlyCounter(CounterWidget& widget, const std::string& part)
{
    CounterPresenter& presenter = Create(widget);
    presenter.SetPartlyId(part);
    return presenter;
}

REFLECT(CounterWidget, Component) { FIELDS(CounterWidget, counterText) }

} // namespace game
