#pragma once

#include "ui/interaction_menus/abstract_interaction_menu_ui.h"
#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/leveling_widget.h"

#include <functional>
#include <vector>

namespace game
{

/// The job board: all jobs with the player's levels, and what else there is to do.
class VacanciesInteractionMenu : public AbstractInteractionMenuUi
{
    REFLECTED(VacanciesInteractionMenu)
public:
    // Of the clicks, for reports.
    static constexpr const char* JobClickKitchen = "job_kitchen";
    static constexpr const char* JobClickPolice = "job_police";
    static constexpr const char* JobClickTaxi = "job_taxi";
    static constexpr const char* JobClickAmbulance = "job_ambulance";
    static constexpr const char* JobShopClothes = "job_clothes";
    static constexpr const char* JobMissions = "job_missions";
    static constexpr const char* JobCarShop = "job_car_shop";
    static constexpr const char* JobGunShop = "job_gun_shop";

    Handle<Button> kitchenButton;
    Handle<Button> policeButton;
    Handle<Button> taxiButton;
    Handle<Button> ambulanceButton;
    Handle<Button> clothesButton;
    Handle<Button> missionsButton;
    Handle<Button> carsShopButton;
    Handle<Button> gunsShopButton;
    std::vector<Handle<LevelingWidget>> levelingWidgets;
    Handle<AbstractRunnable> show;
    Handle<AbstractRunnable> hide;

    void SetInteraction(const IMenuInteractable& interactable) override;
    MenuType GetMenuType() const override { return MenuType::VacanciesInteraction; }
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void Bind(const Handle<Button>& button, const char* id, bool closes, std::function<void()> action);
    void Bind(const Handle<Button>& button, const char* id, void (IVacanciesInteraction::*way)(), bool closes = true);
    void StartMissions();

    Handle<IVacanciesInteraction> _interaction;
    /// Up, which the HUD's own mark does not tell yet when it sets the board.
    bool _isShown = false;
    Subscriptions _clicks;
};

} // namespace game
