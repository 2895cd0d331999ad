/*
 * Keeps notification counts by text id in the saved data and shows them through presenters. A
 * change is saved first and then announced with the new total, to which each presenter listens. A
 * presenter picks its counters by id, prefix, list or part of an id, and asks the provider for
 * their sum.
 */
#include "core/counters_provider.h"

namespace game
{

void CounterWidget::UpdateCounter(int count)
{
    counterText->SetText(std::to_string(count));
    // A count of zero or less hides the whole object, not just the text.
    object().SetActive(count > 0);
}

// Listens from the start, so Dispose must be called to end that. The Set methods each show the
// count at once.
CounterPresenter::CounterPresenter(CounterWidget& widget, CountersProvider& countersProvider)
    : _widget(widget), _countersProvider(countersProvider)
{
    _countersProvider.OnTotalChangedEvent.Add(this, &CounterPresenter::OnTotalChanged);
}

void CounterPresenter::Dispose()
{
    _countersProvider.OnTotalChangedEvent.Remove(this, &CounterPresenter::OnTotalChanged);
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
    // The presenter can outlast its widget, since Create clears such presenters away only when the
    // next one is made.
    if (!_widget)
        return;
    // The first selection that is filled wins, in the order id, prefix, list, part. Setting a
    // prefix therefore changes nothing while an id is set, and an empty list by itself shows the
    // total.
    if (!_id.empty())
        _count = _countersProvider.GetCount(_id);
    else if (!_prefixId.empty())
        _count = _countersProvider.GetCountByPrefix(_prefixId);
    else if (!_ids.empty())
        _count = _countersProvider.GetCount(_ids);
    else if (!_partlyId.empty())
        _count = _countersProvider.GetCountContains(_partlyId);
    else
        _count = _countersProvider.GetTotalCount();
    _widget->UpdateCounter(_count);
}

// Asking for an unknown id creates its counter at 0 and saves it. The reference leads into the
// saved data, so changes through it need another save.
NotificationCounter& CountersProvider::GetCounter(const std::string& id)
{
    NotificationsCountersDictionary& counters = _storage.GetData()->counters;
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
    // With nothing to watch, neither the save nor the event of SaveAndTell is needed.
    if (counter.GetCount() <= 0)
        return;
    counter.Watch();
    SaveAndTell();
}

void CountersProvider::WatchByLastId(const std::string& lastId)
{
    for (auto& [id, counter] : _storage.GetData()->counters)
    {
        // For "shop.offers.gift" this compares "gift". Without a dot rfind gives npos, which wraps
        // to 0 when 1 is added, so the whole id is compared.
        if (id.substr(id.rfind('.') + 1) == lastId)
            counter.Watch();
    }
    // Once after the loop, so that many matches cost one save and one event.
    SaveAndTell();
}

int CountersProvider::GetCount(const std::vector<std::string>& ids) const
{
    int sum = 0;
    // An id that is listed twice is counted twice.
    for (const std::string& id : ids)
        sum += _storage.GetData()->counters.Get(id).count;
    return sum;
}

int CountersProvider::GetCountByPrefix(const std::string& prefix) const
{
    int sum = 0;
    for (const auto& [id, counter] : _storage.GetData()->counters)
        sum += id.starts_with(prefix) ? counter.count : 0;
    return sum;
}

int CountersProvider::GetCountContains(const std::string& part) const
{
    int sum = 0;
    // The part may stand anywhere in the id, also across a dot.
    for (const auto& [id, counter] : _storage.GetData()->counters)
        sum += id.find(part) != std::string::npos ? counter.count : 0;
    return sum;
}

CounterPresenter& CountersProvider::Create(CounterWidget& widget)
{
    // Presenters whose widget is gone are dropped here. The others are held by pointer, so
    // references given out earlier stay valid while the list grows or closes up.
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
