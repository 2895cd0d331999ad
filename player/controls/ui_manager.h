#pragma once

#include "core/helpers/elements_state.h"
#include "player/controls/action_buttons.h"
#include "player/controls/fp_item_info_ui.h"
#include "player/controls/joysticks.h"
#include "ui/interaction_menus/abstract_interaction_menu_ui.h"

#include <optional>
#include <vector>

namespace game
{

class AdvertsProvider;
class AmmoRechargeWidget;
class CameraLook;
class ConfigProvider;
class CounterWidget;
class CountersProvider;
class EventMachine;
class FastTravelInteraction;
class InventoryDisplay;
class InventoryMachine;
class PlayerMachine;

/// The controls of the player on foot: which of them show in which way of walking, and the menu of what he looks at.
class UIManager : public Component
{
    REFLECTED(UIManager)
public:
    void Init(InputManager& inputManager, CameraLook& cameraLook, PlayerMachine& playerMachine,
              InventoryMachine& inventoryMachine, CountersProvider& countersProvider, AdvertsProvider& advertsProvider,
              EventMachine& eventMachine, ConfigProvider& configProvider);
    void Subscribe();
    void Unsubscribe();

    /// In each frame with what the player looks at, or none.
    void SetInteractionMenu(const Handle<IMenuInteractable>& interactable);
    /// In place of the sign on the button that enters a vehicle; null for a free one.
    void ShowVehiclePrice(const Sprite* price);
    /// One that is more than a button.
    bool IsPanelOpen() const;
    /// Bound to the controls in data, with their names.
    void OnControlClick(std::string controlName);

    // Everything that the ways of walking switch, and what shows in each.
    ElementsState all;
    ElementsState normalWalking;
    ElementsState selfieWalking;
    ElementsState emptyState;

    std::vector<Handle<AbstractActionButton>> actions;
    /// At most one for each kind.
    std::vector<Handle<AbstractInteractionMenuUi>> menus;
    Handle<DovrenJoystickProxy> joystick;
    /// The badge of the phone's button.
    Handle<CounterWidget> counterWidget;
    // Each of these is switched by whoever knows when it is of use.
    Handle<Object> crosshair;
    Handle<Object> interactUI;
    Handle<Object> throwBodyUI;
    Handle<Object> aimUI;
    Handle<Object> ammoReloadUI;
    std::vector<Handle<Object>> vehicleUIs;
    Handle<Image> vehicleIcon;
    Handle<AmmoRechargeWidget> ammoWidget;
    Handle<FastTravelInteraction> fastTravelWidget;
    /// What he holds.
    Handle<FPItemInfoUI> fpItemInfoUI;
    Handle<InventoryDisplay> inventoryDisplay;

    Event<const IMenuInteractable&> OnShowInteractableMenu;
    Event<> OnEnterNormalWalkingStateEvent;
    Event<> OnEnterSelfieWalkingStateEvent;
    Event<> OnEnterEmptyStateEvent;

private:
    void EnterNormalWalkingState();
    void EnterSelfieWalkingState();
    void EnterEmptyState();
    void ChangeVisibilityViewButton();
    void EnableViewButton();
    void DisableViewButton();
    void SetViewButtonVisibility(bool visible);
    void Close(AbstractInteractionMenuUi& menu);

    PlayerMachine* _playerMachine = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;
    EventMachine* _eventMachine = nullptr;
    ConfigProvider* _configProvider = nullptr;
    const Sprite* _freeVehicle = nullptr;
    /// Whose menu is open, 0 for nobody's.
    int _lastMenuInteractableId = 0;
    std::optional<MenuType> _detectedMenu;
    Subscriptions _listeners;
};

} // namespace game
