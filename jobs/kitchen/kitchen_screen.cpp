/*
 * Turns the events of KitchenState into what the player sees: texts, slider positions and paired
 * show and hide animations. Init stores the state, which AddListeners dereferences, so it has to
 * come first. From then on data flows one way, from an event through a handler of KitchenScreen
 * into the recipe rows, the oven slider or the leave slider. The exception is a finished order,
 * which goes on to the event machine.
 */
#include "jobs/kitchen/kitchen_screen.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "jobs/kitchen/kitchen_cooking_info.h"
#include "jobs/kitchen/kitchen_settings.h"
#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/animated_slider.h"

namespace game
{
namespace
{

/// Of the last order, while the next one has not come.
constexpr float OldOrderOpacity = 0.35f;

/// One of a pair that moves the same thing.
void RunInsteadOf(AbstractRunnable& other, AbstractRunnable& animation)
{
    // Stopped first, or both would go on moving the same element. This happens when the player
    // comes back while the leave panel is still appearing.
    other.Stop();
    animation.Run();
}

// Anchors are fractions of the parent's size. If GetProgress gives 0.6 and 0.7 for the ends of the
// range, the marker covers the parent from 60% to 70% of its width, at full height.
void LayOver(Element& marker, const KitchenCookingInfo& info, const KitchenReadinessRange& range)
{
    marker.SetAnchors({info.GetProgress(range.GetMin()), 0}, {info.GetProgress(range.GetMax()), 1});
    // Without offsets the edges lie exactly on the anchors, so the band keeps its place when the
    // slider is resized.
    marker.SetOffsets({}, {});
}

} // namespace

// ---- Recipe

void KitchenIngredientItem::SetNormalState() { _normalState->Run(); }
void KitchenIngredientItem::SetCurrentState() { _currentState->Run(); }
void KitchenIngredientItem::SetCompleteState() { _completeState->Run(); }

void KitchenRecipe::Init(const KitchenOrderRecipe& recipe)
{
    // Five ingredients on four rows give 4: the fifth ingredient is not shown, and Complete(4)
    // changes nothing.
    _count = int(std::min(recipe.ingredients.size(), _items.size()));
    for (int i = 0; i < int(_items.size()); ++i)
    {
        KitchenIngredientItem& item = *_items[std::size_t(i)];
        if (i >= _count)
        {
            // An earlier, longer recipe may have left this row visible.
            item.Hide();
            continue;
        }
        item.Init(recipe.ingredients[std::size_t(i)]->icon);
        item.Show();
        // Rows are reused from order to order, so each visible one gets a state again; otherwise
        // it would keep the one from the last pizza.
        if (i == 0)
            item.SetCurrentState();
        else
            item.SetNormalState();
    }
}

void KitchenRecipe::Complete(int index)
{
    if (index < _count)
        _items[std::size_t(index)]->SetCompleteState();
    // The last row has no successor: with three rows in use, Complete(2) marks row 2 and stops
    // here.
    if (index + 1 < _count)
        _items[std::size_t(index + 1)]->SetCurrentState();
}

// ---- Oven

void KitchenCookingSlider::Init(const KitchenCookingInfo& cookingInfo)
{
    const std::vector<KitchenReadinessRange>& ranges = cookingInfo.GetRanges();
    // Ranges are told apart by position alone: the first is the perfect band, the second the good
    // one. A band without a range stays where the layout put it.
    if (!ranges.empty())
        LayOver(*_perfectMetricRect, cookingInfo, ranges[0]);
    if (ranges.size() > 1)
        LayOver(*_goodMetricRect, cookingInfo, ranges[1]);
}

void KitchenCookingSlider::ResetSlider()
{
    _stageUpdatedTrigger->SetStartState();
    _slider->InitValue(0);
    // UpdateStage compares with this text, so the stage animation first runs when a title differs
    // from the initial one.
    _stageTitle->SetText(Ln::Get(game(), _initialStage));
}

void KitchenCookingSlider::UpdateSlider(const Phrase& title, float value)
{
    _slider->SetValue(value);
    UpdateStage(title);
}

void KitchenCookingSlider::UpdateStage(const Phrase& title)
{
    // The value may change at every update, the title only between stages. Without this check the
    // animation would start again at each update.
    if (_stageTitle->text() == title.text())
        return;
    _stageUpdatedTrigger->Run();
    _stageTitle->SetText(title);
}

// ---- Panel

void KitchenScreen::Init(KitchenState& state, EventMachine& eventMachine, const KitchenCookingInfo& cookingInfo,
                         MasteringHandler& masteringHandler)
{
    // The handlers work through these pointers, so they are set before the base class gets its
    // turn.
    _state = &state;
    _eventMachine = &eventMachine;
    _cookingView->Init(cookingInfo);
    JobScreen::Init(state, masteringHandler);
}

void KitchenScreen::AddListeners()
{
    JobScreen::AddListeners();
    _listeners.Add(_state->OnExitConstructionEvent, this, &KitchenScreen::OnExitConstruction);
    _listeners.Add(_state->OnEnterCookingEvent, this, &KitchenScreen::OnEnterCooking);
    _listeners.Add(_state->OnExitCookingEvent, this, &KitchenScreen::OnExitCooking);
    // The old order stays readable but dimmed until OnEnterOrder sets the opacity back to 1.
    _listeners.Add(_state->OnEnterWaitingEvent.Subscribe([this] { _order->SetOpacity(OldOrderOpacity); }));
    _listeners.Add(_state->OnEnterOrderEvent, this, &KitchenScreen::OnEnterOrder);
    _listeners.Add(_state->OnCompleteOrderEvent, this, &KitchenScreen::OnOrderComplete);
    _listeners.Add(_state->OnLeaveRoomEvent, this, &KitchenScreen::OnLeaveRoom);
    _listeners.Add(_state->OnEnterRoomEvent, this, &KitchenScreen::OnEnterRoom);
    _listeners.Add(_state->OnLeavePercentUpdatedEvent, this, &KitchenScreen::OnLeavePercentUpdated);
    _listeners.Add(_state->OnConstructionIngredientCompleteEvent, this,
                   &KitchenScreen::OnConstructionIngredientComplete);
    _listeners.Add(_state->OnCookingStateUpdatedEvent, this, &KitchenScreen::OnCookingStateUpdated);
}

void KitchenScreen::PrepareElements()
{
    JobScreen::PrepareElements();
    // Each panel goes back to how it looks before it appears. Stopping comes first, so that a
    // running animation can't overwrite the start state.
    for (const Handle<AbstractRunnable>& animation : {_recipeShow, _orderShow, _cookingShow})
    {
        animation->Stop();
        animation->SetStartState();
    }
    // The leave panel takes its hidden look from the end of its hide animation rather than from
    // the start of the other one.
    _leaveHide->SetFinishState();
}

void KitchenScreen::OnExitJob()
{
    JobScreen::OnExitJob();
    // The job may end while the player is outside. KitchenState raises no enter event once it is
    // inactive, so the warning has to be taken away here.
    RunInsteadOf(*_leaveShow, *_leaveHide);
}

void KitchenScreen::OnEnterOrder(const KitchenOrderPtr& order)
{
    // The translated title of the pizza is put into the translated wish, and the name of the tier
    // follows as a sentence of its own.
    _note->SetText(Ln::Get(game(), WordIDs::want_pizza, Ln::Get(game(), order->Recipe->title)) + ". " +
                   order->Difficulty->GetTitle(game()));
    _price->SetText(Strings::FormatAmountSigned(order->Price));
    _price->SetColor(order->Difficulty->GetColor());
    _order->SetOpacity(1);
    // The rows are filled before the list appears, so the previous recipe doesn't show through.
    _recipeView->Init(*order->Recipe);
    RunInsteadOf(*_recipeHide, *_recipeShow);
    _orderShow->Run();
}

void KitchenScreen::OnOrderComplete(const KitchenOrderPtr& order)
{
    // By now the state has marked the order as completed, and the payout gets data made from it
    // instead of the order itself.
    _eventMachine->FireOrderComplete(OrderCompleteData::CreateFromOrder(game(), *order));
}

void KitchenScreen::OnExitConstruction() { RunInsteadOf(*_recipeShow, *_recipeHide); }

void KitchenScreen::OnEnterCooking()
{
    // Reset before the panel appears, or it would open with the progress of the previous pizza.
    _cookingView->ResetSlider();
    RunInsteadOf(*_cookingHide, *_cookingShow);
}

void KitchenScreen::OnCookingStateUpdated(const KitchenCookingState& state)
{
    _cookingView->UpdateSlider(state.Title, state.Progress);
}

void KitchenScreen::OnExitCooking() { RunInsteadOf(*_cookingShow, *_cookingHide); }

void KitchenScreen::OnLeaveRoom()
{
    // Starts full and runs down as the time outside passes.
    _leaveSliderView->InitValue(1);
    RunInsteadOf(*_leaveHide, *_leaveShow);
}

// The state counts up, the slider down: 0.25 of the time used leaves it at 0.75.
void KitchenScreen::OnLeavePercentUpdated(float percent) { _leaveSliderView->SetValue(1 - percent); }

void KitchenScreen::OnEnterRoom() { RunInsteadOf(*_leaveShow, *_leaveHide); }

REFLECT(KitchenIngredientItem, Component)
{
    type.Field("icon", &KitchenIngredientItem::_icon);
    type.Field("normalState", &KitchenIngredientItem::_normalState);
    type.Field("currentState", &KitchenIngredientItem::_currentState);
    type.Field("completeState", &KitchenIngredientItem::_completeState);
}

// The order of the rows matters: row i shows ingredient i, and Complete uses the same index.
REFLECT(KitchenRecipe, Component) { type.Field("items", &KitchenRecipe::_items); }

REFLECT(KitchenCookingSlider, Component)
{
    type.Field("stageTitle", &KitchenCookingSlider::_stageTitle);
    type.Field("initialStage", &KitchenCookingSlider::_initialStage);
    type.Field("slider", &KitchenCookingSlider::_slider);
    type.Field("goodMetricRect", &KitchenCookingSlider::_goodMetricRect);
    type.Field("perfectMetricRect", &KitchenCookingSlider::_perfectMetricRect);
    type.Field("stageUpdatedTrigger", &KitchenCookingSlider::_stageUpdatedTrigger);
}

// The strings are the names used in data, so they have to stay when a member is renamed. The state
// and the event machine are absent because Init supplies them.
REFLECT(KitchenScreen, JobScreen)
{
    type.Field("recipeView", &KitchenScreen::_recipeView);
    type.Field("cookingView", &KitchenScreen::_cookingView);
    type.Field("leaveSliderView", &KitchenScreen::_leaveSliderView);
    type.Field("order", &KitchenScreen::_order);
    type.Field("note", &KitchenScreen::_note);
    type.Field("price", &KitchenScreen::_price);
    type.Field("orderShow", &KitchenScreen::_orderShow);
    type.Field("recipeShow", &KitchenScreen::_recipeShow);
    type.Field("recipeHide", &KitchenScreen::_recipeHide);
    type.Field("cookingShow", &KitchenScreen::_cookingShow);
    type.Field("cookingHide", &KitchenScreen::_cookingHide);
    type.Field("leaveShow", &KitchenScreen::_leaveShow);
    type.Field("leaveHide", &KitchenScreen::_leaveHide);
}

} // namespace game
