#include "ui/interaction_menus/vacancies_interaction_menu.h"

#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "jobs/jobs_module.h"
#include "missions/chain/missions_handler.h"
#include "missions/missions_module.h"
#include "shop/screen/unite_shop_provider.h"

namespace game
{

void VacanciesInteractionMenu::SetInteraction(const IMenuInteractable& interactable)
{
    if (std::exchange(_isShown, true))
        return;
    _interaction = interactable.GetInteractionComponent<IVacanciesInteraction>();
    show->Run();
}

void VacanciesInteractionMenu::WhenCreated()
{
    if (!GamePlayHandler::Instance)
        return;
    for (const Handle<LevelingWidget>& widget : levelingWidgets)
        widget->Init(GamePlayHandler::Instance->jobs().masteringHandler());
}

void VacanciesInteractionMenu::WhenEnabled()
{
    using Board = IVacanciesInteraction;
    Bind(kitchenButton, JobClickKitchen, &Board::ShowKitchenNavigation);
    Bind(policeButton, JobClickPolice, &Board::ShowPoliceNavigation);
    Bind(taxiButton, JobClickTaxi, &Board::ShowTaxiNavigation);
    Bind(ambulanceButton, JobClickAmbulance, &Board::ShowAmbulanceNavigation);
    Bind(clothesButton, JobShopClothes, &Board::ShowWardrobe, false);
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    if (!root)
        return;
    Bind(missionsButton, JobMissions, true, [this] { StartMissions(); });
    UniteShopProvider& shop = root->providerContainer().uniteShopProvider();
    Bind(carsShopButton, JobCarShop, false, [&shop] { shop.ShowVehicles(JobCarShop); });
    Bind(gunsShopButton, JobGunShop, false, [&shop] { shop.ShowWeapons(JobGunShop); });
    for (const Handle<LevelingWidget>& widget : levelingWidgets)
    {
        widget->InitValues();
        widget->AddListeners();
    }
}

void VacanciesInteractionMenu::WhenDisabled()
{
    _isShown = false;
    _clicks.Clear();
    for (const Handle<LevelingWidget>& widget : levelingWidgets)
    {
        if (widget)
            widget->RemoveListeners();
    }
}

void VacanciesInteractionMenu::Bind(const Handle<Button>& button, const char* id, bool closes,
                                    std::function<void()> action)
{
    _clicks.Add(button->onClick.Subscribe([this, id, closes, action = std::move(action)] {
        action();
        if (GamePlayHandler::Instance)
            GamePlayHandler::Instance->providerContainer().eventMachine().FireButtonClick(id);
        if (closes)
            hide->Run();
    }));
}

void VacanciesInteractionMenu::Bind(const Handle<Button>& button, const char* id, void (IVacanciesInteraction::*way)(),
                                    bool closes)
{
    Bind(button, id, closes, [this, way] {
        if (_interaction)
            (*_interaction.*way)();
    });
}

void VacanciesInteractionMenu::StartMissions()
{
    GamePlayHandler& root = *GamePlayHandler::Instance;
    root.providerContainer().eventMachine().FireTargetChooseDefault();
    root.missions().missionsHandler().Starting(true);
}

REFLECT(VacanciesInteractionMenu, AbstractInteractionMenuUi)
{
    FIELDS(VacanciesInteractionMenu, kitchenButton, policeButton, taxiButton, ambulanceButton, clothesButton,
           missionsButton, carsShopButton, gunsShopButton, levelingWidgets, show, hide)
}

} // namespace game
