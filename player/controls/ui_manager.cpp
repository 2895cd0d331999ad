/*
 * Runs the on-foot controls: it switches element sets as the player machine enters its walking
 * states and keeps the interaction menus in step with what the player looks at. Init hands the
 * input manager to the stick and the buttons and must come before Subscribe, which connects them.
 * SetInteractionMenu compares ids to act on changes only, then shows, hides or closes menus.
 * Closing a larger menu goes through an advert, so the hiding happens in a later callback that
 * checks the current target again.
 */
#include "player/controls/ui_manager.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/services/counters_handler.h"
#include "core/services/counters_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_display.h"
#include "flow/machines/player_machine.h"
#include "ui/widgets/ammo_recharge_widget.h"
#include "world/interactions/simple_interactions.h"

#include <algorithm>

namespace game
{

void UIManager::Init(InputManager& inputManager, CameraLook& cameraLook, PlayerMachine& playerMachine,
                     InventoryMachine& inventoryMachine, CountersProvider& countersProvider,
                     AdvertsProvider& advertsProvider, EventMachine& eventMachine, ConfigProvider& configProvider)
{
    _playerMachine = &playerMachine;
    _advertsProvider = &advertsProvider;
    _eventMachine = &eventMachine;
    _configProvider = &configProvider;
    joystick->Init(inputManager);
    for (const Handle<AbstractActionButton>& button : actions)
        button->Init(inputManager);
    // Taken before ShowVehiclePrice can replace it, as this sprite is what a free vehicle gets
    // back.
    _freeVehicle = vehicleIcon->sprite();
    inventoryDisplay->Init(inputManager, cameraLook, inventoryMachine);
    inventoryDisplay->SetEnabled(true);
    countersProvider.CreateCounter(*counterWidget, CountersHandler::PhoneCounters);
    ChangeVisibilityViewButton();
}

void UIManager::Subscribe()
{
    for (const Handle<AbstractActionButton>& button : actions)
        button->Subscribe();
    // Needs the input manager from Init, just as the buttons above do.
    joystick->AddListeners();
    BaseState& normal = _playerMachine->walkingNormalState();
    _listeners.Add(normal.OnEnterStateEvent, this, &UIManager::EnterNormalWalkingState);
    _listeners.Add(_playerMachine->walkingSelfieState().OnEnterStateEvent, this, &UIManager::EnterSelfieWalkingState);
    _listeners.Add(_playerMachine->walkingMakePhotoState().OnEnterStateEvent, this, &UIManager::EnterEmptyState);
    // Who has fallen or was caught does not get up with his things open.
    _listeners.Add(_playerMachine->hospitalState().OnEnterStateEvent, inventoryDisplay.get(),
                   &InventoryDisplay::PutAway);
    _listeners.Add(_playerMachine->prisonState().OnEnterStateEvent, inventoryDisplay.get(), &InventoryDisplay::PutAway);
    _listeners.Add(_configProvider->OnConfigUpdatedEvent, this, &UIManager::ChangeVisibilityViewButton);
    // With the setting on, the view button follows the normal walking state: shown on entry,
    // hidden on exit.
    _listeners.Add(normal.OnEnterStateEvent, this, &UIManager::EnableViewButton);
    _listeners.Add(normal.OnExitStateEvent, this, &UIManager::DisableViewButton);
}

void UIManager::Unsubscribe()
{
    for (const Handle<AbstractActionButton>& button : actions)
    {
        // Handles may have become empty by now, so they are checked here though Subscribe does
        // not.
        if (button)
            button->Unsubscribe();
    }
    if (joystick)
        joystick->RemoveListeners();
    _listeners.Clear();
}

// ---- What shows when

void UIManager::EnterNormalWalkingState()
{
    ElementsState::EnterState(all, normalWalking);
    OnEnterNormalWalkingStateEvent.Raise();
}

void UIManager::EnterSelfieWalkingState()
{
    ElementsState::EnterState(all, selfieWalking);
    OnEnterSelfieWalkingStateEvent.Raise();
}

void UIManager::EnterEmptyState()
{
    ElementsState::EnterState(all, emptyState);
    OnEnterEmptyStateEvent.Raise();
}

void UIManager::SetViewButtonVisibility(bool visible)
{
    for (const Handle<AbstractActionButton>& button : actions)
    {
        // The type alone marks the button. An empty handle casts to null and is passed over, and
        // the search ends at the first match.
        if (dynamic_cast<ViewSwitcherButton*>(button.get()))
        {
            SetActive(button, visible);
            return;
        }
    }
}

void UIManager::ChangeVisibilityViewButton() { SetViewButtonVisibility(ConfigProvider::config()->ViewChangedEnabled); }

void UIManager::EnableViewButton()
{
    if (ConfigProvider::config()->ViewChangedEnabled)
        SetViewButtonVisibility(true);
}

void UIManager::DisableViewButton()
{
    if (ConfigProvider::config()->ViewChangedEnabled)
        SetViewButtonVisibility(false);
}

// ---- Menus of what the player looks at

void UIManager::SetInteractionMenu(const Handle<IMenuInteractable>& interactable)
{
    const int id = interactable ? interactable->GetId() : 0;
    // Stores the new id and compares the old one, so repeated frames with one target cost nothing
    // more. As 0 stands for no target, a thing whose id is 0 would count as none.
    if (std::exchange(_lastMenuInteractableId, id) == id)
        return;
    // Set before the menus are gone through, because the callback in Close compares against it.
    _detectedMenu = interactable ? std::optional(interactable->GetMenuType()) : std::nullopt;
    for (const Handle<AbstractInteractionMenuUi>& menu : menus)
    {
        // With no target the menus hide at once; only a change to a thing of another type goes
        // through Close and its advert.
        if (!interactable)
            menu->Hide();
        else if (menu->GetMenuType() != interactable->GetMenuType())
            Close(*menu);
        else
        {
            // Read before Show changes it. Going from id 7 to id 9 of the same type refills the
            // open menu but raises no event, since it was already visible.
            const bool isNew = !menu->IsVisible();
            // First: lists are lined up only where they are shown.
            menu->Show();
            menu->SetInteraction(*interactable);
            if (isNew)
                OnShowInteractableMenu.Raise(*interactable);
        }
    }
}

void UIManager::ShowVehiclePrice(const Sprite* price)
{
    const Sprite* const sign = price ? price : _freeVehicle;
    // Spares the image a new sprite when the sign has not changed.
    if (vehicleIcon->sprite() != sign)
        vehicleIcon->SetSprite(sign);
}

bool UIManager::IsPanelOpen() const
{
    // A visible simple interaction alone gives false, and so does an empty list.
    return std::ranges::any_of(menus, [](const Handle<AbstractInteractionMenuUi>& menu) {
        return menu->IsVisible() && menu->GetMenuType() != MenuType::SimpleInteraction;
    });
}

void UIManager::Close(AbstractInteractionMenuUi& menu)
{
    if (!menu.IsVisible())
        return;
    const MenuType type = menu.GetMenuType();
    // These two kinds close without an advert.
    if (type == MenuType::None || type == MenuType::SimpleInteraction)
        menu.Hide();
    else
        _advertsProvider->ShowInterstitial(
            life(), AdvertsPlacements::MenuPlacement(type),
            [this, &menu] {
                // It comes a frame later, when the player may look at such a thing again.
                if (_detectedMenu != menu.GetMenuType())
                    menu.Hide();
            },
            InterStyle::Gift);
}

void UIManager::OnControlClick(std::string controlName)
{
    // Data binds this method, so a click can arrive before Init has set the pointer; it is then
    // dropped.
    if (_eventMachine)
        _eventMachine->FireControlClick(controlName);
}

REFLECT(UIManager, Component)
{
    FIELDS(UIManager, all, normalWalking, selfieWalking, emptyState, actions, menus, joystick, counterWidget, crosshair,
           interactUI, throwBodyUI, aimUI, ammoReloadUI, vehicleUIs, vehicleIcon, ammoWidget, fastTravelWidget,
           fpItemInfoUI, inventoryDisplay)
    type.Operation("OnControlClick", &UIManager::OnControlClick);
}

} // namespace game
