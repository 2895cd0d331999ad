#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/base/events.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <memory>
#include <span>
#include <vector>

namespace game
{

ENUMERATION(DialogueType, None, Mission)

/// One line of a dialogue as the data has it.
class DialogueItemData : public Asset
{
    REFLECTED(DialogueItemData)
public:
    /// Seconds.
    static constexpr float DefaultDuration = 10;

    /// Who speaks.
    WordIDs title = NoText;
    WordIDs text = NoText;
    DialogueType type = DialogueType::Mission;
    bool useDefaultDuration = true;
    float duration = 0;

    float Duration() const { return useDefaultDuration || duration <= 0 ? DefaultDuration : duration; }
};

class DialogueTreeData : public Asset
{
    REFLECTED(DialogueTreeData)
public:
    std::vector<DialogueItemData*> items;
    /// How the speaker looks at it.
    int emotionId = 1;
};

/// A line that is being said.
class DialogueItem
{
public:
    DialogueItem(WordIDs title, WordIDs text, DialogueType type) : _title(title), _text(text), _type(type) {}
    static DialogueItem CreateFromData(const DialogueItemData& data);

    WordIDs GetTitle() const { return _title; }
    WordIDs GetText() const { return _text; }
    DialogueType GetDialogueType() const { return _type; }
    /// At whom the player looks meanwhile; may be none.
    const Handle<Object>& GetTarget() const { return _target; }
    void SetTarget(const Handle<Object>& target) { _target = target; }
    /// Seconds.
    float GetDuration() const { return _duration > 0 ? _duration : DialogueItemData::DefaultDuration; }
    void SetDuration(float duration) { _duration = duration; }

private:
    WordIDs _title;
    WordIDs _text;
    DialogueType _type;
    Handle<Object> _target;
    float _duration = 0;
};

/// What somebody has to say, line by line.
class DialogueTree
{
public:
    explicit DialogueTree(std::vector<DialogueItem> items, int emotionId = 1)
        : _items(std::move(items)), _emotionId(emotionId)
    {
    }
    static std::shared_ptr<DialogueTree> CreateFromData(const DialogueTreeData& data);

    std::span<DialogueItem> GetItems() { return _items; }
    bool HasItems() const { return !_items.empty(); }
    int GetEmotionID() const { return _emotionId; }
    /// Who speaks the first line.
    void SetTarget(const Handle<Object>& target);

    void Start() { OnStartedEvent.Raise(); }
    void Complete() { OnCompleteEvent.Raise(); }
    Event<> OnStartedEvent;
    Event<> OnCompleteEvent;

private:
    std::vector<DialogueItem> _items;
    int _emotionId;
};

/// Walks the lines of one dialogue.
class DialogueIterator
{
public:
    void Start(std::span<DialogueItem> items);
    void Next();
    /// As after the last line.
    void Complete();
    DialogueItem* GetCurrentItem() const { return _index < _items.size() ? &_items[_index] : nullptr; }
    bool IsComplete() const { return _isComplete; }

    Event<DialogueItem&> OnStartedEvent;
    Event<DialogueItem&> OnNextEvent;
    Event<> OnCompleteEvent;

private:
    std::span<DialogueItem> _items;
    std::size_t _index = 0;
    bool _isComplete = true;
};

} // namespace game
