/*
 * Leads the player to a missing card with a circle in the world, an icon on the map and an arrow.
 * A hint event from the provider looks up the card's object, places the marks and starts a worker,
 * which counts down until the time is over or that same card is picked. Init must run before a
 * hint arrives, as it fills the points and stores the arrow and the player.
 */
#include "progression/memes/memes_hint_controller.h"

#include "flow/player_handler.h"
#include "navigation/map/mini_map_module.h"
#include "platform/base/random.h"
#include "world/interactions/simple_interactions.h"

namespace game
{

MemesHintController::MemesHintController(Component& host, MemesProvider& provider, const MemesHintBindings& bindings)
    : _host(host), _provider(provider), _bindings(bindings), _hintWorker(host, *provider.GetData().hintWorker)
{
}

void MemesHintController::Init(PlayerHandler& playerHandler, MissionArrowModule& arrow)
{
    _playerHandler = &playerHandler;
    _arrow = &arrow;
    // Inactive objects are searched too, so a card whose object is switched off at this moment
    // still has its place. If two objects share a card, the last one stands.
    for (const Handle<MemeCardInteraction>& card :
         _bindings.cards->FindAllDown<MemeCardInteraction>(Inactive::Included))
        _points[&card->GetCard()] = card->object();
    _bindings.hintIcon->SetCircle(true);
    // The icon takes a width, hence twice the radius: 20 gives 40.
    _bindings.hintIcon->SetCircleWidth(2 * _provider.GetData().hintRadius);
    _hintWorker.SetProcessCallback([this] { ProcessHint(); });
}

void MemesHintController::AddListeners()
{
    _listeners.Add(_provider.OnMemeShowHintEvent, this, &MemesHintController::OnShowHint);
    _listeners.Add(_provider.OnMemeCardPickedEvent, this, &MemesHintController::OnPicked);
}

void MemesHintController::OnShowHint(const NonConsumableObject& card)
{
    const auto point = _points.find(&card);
    // A card without an object in the city, or whose object is gone, gets no hint.
    if (point == _points.end() || !point->second)
        return;
    _lastCard = &card;
    Place(point->second->position());
    _startTime = _host.game().clock().time();
    _hintWorker.Start();
}

void MemesHintController::Place(Vector3 card)
{
    const Scriptables::MemesData& data = _provider.GetData();
    // With the default values the middle lies at most 20 * 0.8 = 16 from the card, so the card
    // stays inside the circle of 20. A share above 1 could leave it outside.
    const Vector2 offset = _host.game().random().InDisc() * (data.hintRadius * data.hintMaxOffset);
    Object& zone = *_bindings.hintZone;
    // Two targets in turn would lose the navigator's guidance.
    if (_arrow->PointsAt(zone))
        _arrow->Deactivate();
    // The disc's second axis becomes z, and the zone lies at height 0 whatever the height of the
    // card.
    zone.SetPosition({card.x + offset.x, 0, card.z + offset.y});
    zone.SetLocalScale(Vector3::One * data.hintRadius);
    zone.SetActive(true);
    _arrow->Activate(zone);
    _bindings.hintIcon->object().SetPosition(zone.position());
    _bindings.hintIcon->object().SetActive(true);
    OnHintShowEvent.Raise();
}

void MemesHintController::ProcessHint()
{
    const Scriptables::MemesData& data = _provider.GetData();
    const float elapsed = _host.game().clock().time() - _startTime;
    // Clamped because a step may come late: 60.3 seconds of 60 give 0, not -0.3. Raised before the
    // end is tested, so the clock still gets that zero.
    OnHintTimeUpdatedEvent.Raise(Clamp(data.hintDuration - elapsed, 0.0f, data.hintDuration));
    if (elapsed > data.hintDuration)
        return RemoveHint();
    // Inside the circle the arrow has done its work and goes, while zone and icon stay until the
    // hint ends.
    const Handle<Object>& player = _playerHandler->GetMovingTransform();
    const Object& zone = *_bindings.hintZone;
    // Another's arrow is left alone.
    if (player && Length(player->position() - zone.position()) < data.hintRadius && _arrow->PointsAt(zone))
        _arrow->Deactivate();
}

void MemesHintController::OnPicked(const NonConsumableObject& card)
{
    // Another find leaves the hint running; without a hint _lastCard is null and matches no card.
    if (&card == _lastCard)
        RemoveHint();
}

void MemesHintController::RemoveHint()
{
    _hintWorker.Stop();
    _lastCard = nullptr;
    _bindings.hintZone->SetActive(false);
    _bindings.hintIcon->object().SetActive(false);
    if (_arrow->PointsAt(*_bindings.hintZone))
        _arrow->Deactivate();
    OnHintHideEvent.Raise();
}

REFLECT_FIELDS(MemesHintBindings, cards, hintZone, hintIcon)

} // namespace game
