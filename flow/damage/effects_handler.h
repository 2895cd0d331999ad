#pragma once

#include "flow/damage/effect_name.h"
#include "flow/damage/impacts_catalog.h"
#include "platform/effects/feedback.h"

#include <map>
#include <vector>

namespace game
{

/// What a name stands for, and how many of it are ready.
class EffectItem : public Asset
{
    REFLECTED(EffectItem)
public:
    game::EffectName effectName = game::EffectName::None;
    Handle<FeedbackPlayer> effectPlayer;
    int startCount = 1;
    /// Makes more while all are playing; otherwise the one that has played longest begins anew.
    bool dynamicCount = false;
};

class EffectsCollection : public Asset
{
    REFLECTED(EffectsCollection)
public:
    std::vector<EffectItem*> collection;
};

/// The settings of EffectsHandler.
class EffectsManagerData : public Asset
{
    REFLECTED(EffectsManagerData)
public:
    game::EffectsCollection* effectsCollection = nullptr;
    ImpactsCatalog* impactsCollection = nullptr;
    EffectEventEvent* effectEvent = nullptr;
};

/// The copies of one effect.
struct Effect
{
    const game::EffectItem* EffectItem = nullptr;
    std::vector<Handle<FeedbackPlayer>> Effects;
    /// The next to be used.
    int Index = 0;
};

/// Plays named effects, on request or when anyone raises the effect channel.
class EffectsHandler
{
public:
    /// All effects live below the container.
    EffectsHandler(Object& container, EffectsManagerData& data) : _data(data), _container(container) {}

    void Init();
    void AddListeners();
    void RemoveListeners();

    void PlayEffect(EffectName name, Vector3 position, Quaternion rotation);
    void PlayEffect(const EffectEvent& effect) { PlayEffect(effect.effectName, effect.position, effect.rotation); }
    /// Where a surface hits an object.
    void PlayImpactEffect(ImpactMaterial taker, const Object& receiver, Vector3 position, Quaternion rotation);

    /// Null for a name without copies.
    const Effect* FindEffect(EffectName name) const;

private:
    void OnEffect(EffectEvent effect) { PlayEffect(effect); }
    Handle<FeedbackPlayer> CreateEffect(const EffectItem& item);

    EffectsManagerData& _data;
    Handle<Object> _container;
    std::map<EffectName, Effect> _collection;
};

} // namespace game
