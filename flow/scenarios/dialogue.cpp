/*
 * Builds dialogue lines from assets and steps through them. The iterator keeps a span into the
 * lines, not a copy, so their tree must outlive the walk. Start comes first, then Next for each
 * further line.
 */
#include "flow/scenarios/dialogue.h"

namespace game
{

DialogueItem DialogueItem::CreateFromData(const DialogueItemData& data)
{
    DialogueItem item(data.title, data.text, data.type);
    item.SetDuration(data.Duration());
    return item;
}

std::shared_ptr<DialogueTree> DialogueTree::CreateFromData(const DialogueTreeData& data)
{
    std::vector<DialogueItem> items;
    for (const DialogueItemData* const item : data.items)
        items.push_back(DialogueItem::CreateFromData(*item));
    return std::make_shared<DialogueTree>(std::move(items), data.emotionId);
}

void DialogueTree::SetTarget(const Handle<Object>& target)
{
    if (HasItems())
        _items.front().SetTarget(target);
}

void DialogueIterator::Start(std::span<DialogueItem> items)
{
    _items = items;
    _index = 0;
    // An empty dialogue is complete at once and raises neither the started nor the complete event.
    _isComplete = items.empty();
    if (!_isComplete)
        OnStartedEvent.Raise(_items.front());
}

void DialogueIterator::Next()
{
    if (_isComplete)
        return;
    // With two lines, the second Next makes the index 2, GetCurrentItem gives null and the walk
    // completes.
    ++_index;
    if (DialogueItem* const item = GetCurrentItem())
        OnNextEvent.Raise(*item);
    else
        Complete();
}

void DialogueIterator::Complete()
{
    _index = _items.size();
    // Raises nothing when repeated or called before Start.
    if (!std::exchange(_isComplete, true))
        OnCompleteEvent.Raise();
}

REFLECT(DialogueItemData, Asset)
{
    FIELDS(DialogueItemData, title, text, useDefaultDuration, duration)
    // In the data of an asset "type" names its class.
    type.Field("dialogueType", &DialogueItemData::type);
}
REFLECT(DialogueTreeData, Asset) { FIELDS(DialogueTreeData, items, emotionId) }

} // namespace game
