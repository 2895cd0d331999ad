/*
 * Keeps ready-made copies of each effect and plays one when asked by name. Init fills the
 * collection from the settings and has to come before the first request, since unknown names are
 * silently ignored. Requests come by direct call or, between AddListeners and RemoveListeners,
 * over the channel.
 */
#include "flow/damage/effects_handler.h"

#include "platform/game.h"

#include <algorithm>

namespace game
{

void EffectsHandler::Init()
{
    for (const EffectItem* const item : _data.effectsCollection->collection)
    {
        Effect& effect = _collection[item->effectName];
        effect.EffectItem = item;
        // A start count of 0 leaves the list empty; such an effect plays only if it may grow.
        for (int i = 0; i < item->startCount; ++i)
            effect.Effects.push_back(CreateEffect(*item));
    }
}

// The channel is given this object, so RemoveListeners has to be called before the handler goes
// away.
void EffectsHandler::AddListeners() { _data.effectEvent->Register(this, &EffectsHandler::OnEffect); }

void EffectsHandler::RemoveListeners() { _data.effectEvent->Unregister(this, &EffectsHandler::OnEffect); }

void EffectsHandler::PlayEffect(EffectName name, Vector3 position, Quaternion rotation)
{
    const auto found = _collection.find(name);
    if (found == _collection.end())
        return;
    Effect& effect = found->second;
    Handle<FeedbackPlayer> player;
    if (effect.EffectItem->dynamicCount)
    {
        const auto idle = std::ranges::find_if(
            effect.Effects, [](const Handle<FeedbackPlayer>& each) { return each && !each->playing(); });
        // Takes the first idle copy and makes a new one only when none is idle, so the list grows
        // to the most that ever played at once.
        player = idle != effect.Effects.end() ? *idle : effect.Effects.emplace_back(CreateEffect(*effect.EffectItem));
    }
    else if (!effect.Effects.empty())
    {
        // Goes round in a fixed order, busy or not: three copies are used as 0, 1, 2, 0.
        player = effect.Effects[std::size_t(effect.Index)];
        effect.Index = (effect.Index + 1) % int(effect.Effects.size());
    }
    if (!player)
        return;
    player->object().SetPose(position, rotation);
    player->Play(position);
}

void EffectsHandler::PlayImpactEffect(ImpactMaterial taker, const Object& receiver, Vector3 position,
                                      Quaternion rotation)
{
    PlayEffect(_data.impactsCollection->GetImpactEffect(taker, receiver), position, rotation);
}

const Effect* EffectsHandler::FindEffect(EffectName name) const
{
    const auto found = _collection.find(name);
    return found != _collection.end() ? &found->second : nullptr;
}

Handle<FeedbackPlayer> EffectsHandler::CreateEffect(const EffectItem& item)
{
    return _container->world().Instantiate(item.effectPlayer, _container.get());
}

REFLECT(EffectItem, Asset)
{
    FIELDS(EffectItem, effectName, effectPlayer, dynamicCount)
    OPTIONAL_FIELDS(EffectItem, startCount)
}

REFLECT(EffectsCollection, Asset) { FIELDS(EffectsCollection, collection) }

REFLECT(EffectsManagerData, Asset) { FIELDS(EffectsManagerData, effectsCollection, impactsCollection, effectEvent) }

} // namespace game
