#include "ui/overlays/cash_effects_screen.h"

#include "core/helpers/palette.h"
#include "core/texts/strings.h"
#include "core/time/real_seconds.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/effects/feedback.h"
#include "platform/interface/ui_tweens.h"

namespace game
{

void CashEffectsScreen::WhenCreated()
{
    _effects = std::make_shared<RunningEffects>(_canvas);
    _cash.pool.SetDefaultParent(_safeAreaTransform);
    _gold.pool.SetDefaultParent(_safeAreaTransform);
}

void CashEffectsScreen::Init(InventoryMachine& inventoryMachine)
{
    _inventoryMachine = &inventoryMachine;
    if (activeAndEnabled())
        Listen();
}

void CashEffectsScreen::WhenEnabled()
{
    // What is on when the scene loads is initialised later.
    if (_inventoryMachine)
        Listen();
}

void CashEffectsScreen::Listen()
{
    Listen(*_cashObservable, _cash);
    Listen(*_goldObservable, _gold);
}

void CashEffectsScreen::Listen(const ItemObject& item, CashFlight& flight)
{
    InventoryState& state = _inventoryMachine->state();
    _listeners.Add(state.OnCreated(item).Subscribe(
        [this, &flight](const InventorySlotPtr& slot) { StartRoutine(Fly(flight, slot->amount())); }));
    _listeners.Add(state.OnChanged(item).Subscribe(
        [this, &flight](const InventorySlotPtr&, int change) { StartRoutine(Fly(flight, change)); }));
}

Routine CashEffectsScreen::Fly(CashFlight& flight, int amount)
{
    const PoolHandler<PopupText>::Item popup = flight.pool.Pool(flight.popup);
    RunningEffect effect(_effects, [popup] { popup->Release(); });
    const PopupText& text = *popup->GetItem();
    text.GetLabel()->SetText(Strings::FormatAmountSigned(amount));
    text.GetLabel()->SetColor(amount > 0 ? Palette::MoneyPositiveColor : Palette::ResourceNegativeColor);
    if (_cashFeedbacks)
        _cashFeedbacks->Play();

    Element& group = *text.GetCanvasGroup();
    Element& place = *text.GetRectTransform();
    const auto scaled = [](float size) { return Vector3::One * size; };
    group.SetOpacity(_cashEffectInStartAlpha);
    place.object().SetLocalScale(scaled(_cashEffectInStartSize));
    place.SetAnchoredPosition(flight.initPosition->anchoredPosition());
    // He pays in shops, too, behind which the game's time stands.
    const TweenSettings in{.duration = _cashEffectInDuration, .unscaled = true};
    const TweenSettings out{.duration = _cashEffectOutDuration, .delay = _cashEffectInDuration, .unscaled = true};
    Tweens& tweens = game().tweens();
    effect.Plays(TweenOpacity(group, _cashEffectInFinishAlpha, in));
    effect.Plays(tweens.LocalScale(place.object(), scaled(_cashEffectInFinishSize), in));
    effect.Plays(TweenAnchoredPosition(place, flight.inPosition->anchoredPosition(), in));
    effect.Plays(TweenOpacity(group, _cashEffectOutFinishAlpha, out));
    effect.Plays(tweens.LocalScale(place.object(), scaled(_cashEffectOutFinishSize), out));
    effect.Plays(TweenAnchoredPosition(place, flight.outPosition->anchoredPosition(), out));
    co_await RealSeconds(game().clock(), _cashEffectInDuration + _cashEffectOutDuration);
}

REFLECT_FIELDS(CashFlight, popup, initPosition, inPosition, outPosition)

REFLECT(CashEffectsScreen, Component)
{
    type.Field("canvas", &CashEffectsScreen::_canvas);
    type.Field("safeAreaTransform", &CashEffectsScreen::_safeAreaTransform);
    type.Field("cashObservable", &CashEffectsScreen::_cashObservable);
    type.Field("goldObservable", &CashEffectsScreen::_goldObservable);
    type.Field("cashFeedbacks", &CashEffectsScreen::_cashFeedbacks).Optional();
    type.Field("cash", &CashEffectsScreen::_cash);
    type.Field("gold", &CashEffectsScreen::_gold);
    type.Field("cashEffectInDuration", &CashEffectsScreen::_cashEffectInDuration);
    type.Field("cashEffectOutDuration", &CashEffectsScreen::_cashEffectOutDuration);
    type.Field("cashEffectInStartSize", &CashEffectsScreen::_cashEffectInStartSize);
    type.Field("cashEffectInFinishSize", &CashEffectsScreen::_cashEffectInFinishSize);
    type.Field("cashEffectOutFinishSize", &CashEffectsScreen::_cashEffectOutFinishSize);
    type.Field("cashEffectInStartAlpha", &CashEffectsScreen::_cashEffectInStartAlpha);
    type.Field("cashEffectInFinishAlpha", &CashEffectsScreen::_cashEffectInFinishAlpha);
    type.Field("cashEffectOutFinishAlpha", &CashEffectsScreen::_cashEffectOutFinishAlpha);
}

} // namespace game
