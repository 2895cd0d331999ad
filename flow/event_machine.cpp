/*
 * Sends failure, success and map notices through the channels of the settings, turning word ids
 * into phrases on the way, and puts control clicks on the event for button clicks.
 */
#include "flow/event_machine.h"

#include "core/texts/ln.h"
#include "core/words.h"

namespace game
{
namespace
{

constexpr const char* ControlButtonFormat = "control_{0}";

/// A channel that the data leaves unset was reported when it was loaded.
template <class Channel, class... Payload>
void RaiseChannel(Channel* channel, const Payload&... payload)
{
    if (channel)
        channel->Raise(payload...);
}

} // namespace

// The id becomes a phrase here, at the moment of firing, so listeners receive only phrases.
void EventMachine::FireFailNotify(WordIDs text) { FireFailNotify(Ln::Get(_game, text)); }
void EventMachine::FireFailNotify(const Phrase& text) { RaiseChannel(_settings.onFailNotifyEvent, text); }
// Takes the path of any other failure notice; listeners can tell it apart only by its text.
void EventMachine::FireNotEnoughMoney() { FireFailNotify(WordIDs::shop_not_enough_money); }
void EventMachine::FireSuccessNotify(WordIDs text) { FireSuccessNotify(Ln::Get(_game, text)); }
void EventMachine::FireSuccessNotify(const Phrase& text) { RaiseChannel(_settings.onSuccessNotifyEvent, text); }
void EventMachine::FireOpenMap() { RaiseChannel(_settings.onMapOpenEvent); }
// The title "jump" arrives as "control_jump".
void EventMachine::FireControlClick(const Text& title) { OnButtonClicked.Raise(Format(ControlButtonFormat, title)); }

REFLECT_CHANNEL(NoticeChannel)
REFLECT(EventsSettings, Asset)
{
    FIELDS(EventsSettings, onFailNotifyEvent, onSuccessNotifyEvent, onVisitMountain, onMapOpenEvent)
}

} // namespace game
