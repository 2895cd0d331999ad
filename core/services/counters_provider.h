#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"

#include <memory>
#include <string>
#include <vector>

namespace game
{

class CountersProvider;
struct NotificationCounter;
struct NotificationsCountersStorage;
template <class T>
class Storage;

/// Shows the number of a badge.
class CounterWidget : public Component
{
    REFLECTED(CounterWidget)
public:
    /// Shown only above 0.
    void UpdateCounter(int count);

    Handle<Label> counterText;
};

/// Keeps one badge in step with its source: one counter, a sum over ids, a prefix or a part of ids, or the total.
class CounterPresenter
{
public:
    CounterPresenter(CounterWidget& widget, CountersProvider& countersProvider);
    void Dispose() { _totalChanged.End(); }

    void SetId(const std::string& id);
    void SetIds(std::vector<std::string> ids);
    void SetPrefixId(const std::string& prefix);
    void SetPartlyId(const std::string& part);
    void UpdateCounter();
    bool hasWidget() const { return bool(_widget); }

private:
    Handle<CounterWidget> _widget;
    CountersProvider& _countersProvider;
    Subscription _totalChanged;
    std::string _id;
    std::vector<std::string> _ids;
    std::string _prefixId;
    std::string _partlyId;
};

/// Numbered notification badges by id: they grow when something new is there and end when the player looks.
class CountersProvider
{
public:
    explicit CountersProvider(Storage<NotificationsCountersStorage>& storage) : _storage(storage) {}

    void IncrementCounter(const std::string& id, int value);
    /// The player has seen it.
    void WatchCounter(const std::string& id);
    /// All whose id ends, after its last ".", in this piece.
    void WatchByLastId(const std::string& lastId);

    /// Made and saved when missing.
    NotificationCounter& GetCounter(const std::string& id);
    int GetCount(const std::string& id);
    int GetCount(const std::vector<std::string>& ids) const;
    int GetCountByPrefix(const std::string& prefix) const;
    int GetCountContains(const std::string& part) const;
    int GetTotalCount() const { return GetCountContains(""); }

    // The provider owns the presenters, until their widgets are gone.
    CounterPresenter& CreateCounter(CounterWidget& widget, const std::string& id);
    CounterPresenter& CreateCounter(CounterWidget& widget, std::vector<std::string> ids);
    CounterPresenter& CreatePrefixCounter(CounterWidget& widget, const std::string& prefix);
    CounterPresenter& CreatePartlyCounter(CounterWidget& widget, const std::string& part);

    Event<int> OnTotalChangedEvent;

private:
    CounterPresenter& Create(CounterWidget& widget);
    void SaveAndTell();

    Storage<NotificationsCountersStorage>& _storage;
    std::vector<std::unique_ptr<CounterPresenter>> _presenters;
};

} // namespace game
