#pragma once

#include "core/saving/result_records.h"
#include "world/interactions/simple_interactions.h"

namespace game
{

class GamePlayHandler;
class MiniGameData;

/// The way into a job. On a vehicle it lets the player in.
class MiniGameInteraction : public Component, public IMiniGameInteraction
{
    REFLECTED(MiniGameInteraction)
public:
    MiniGameType miniGameType = MiniGameType::None;

    /// For one that is added while the game runs.
    void ManualInit(MiniGameType type) { miniGameType = type; }

    Phrase GetTitle() const override;
    bool IsEnabled() const override;
    void Interact() override;
    const MiniGameServiceData& GetData() const override;
    const MiniGameRemoteData& GetMiniGameConfig() const override;
    LevelModel GetCurrentLevel() const override;
    const MiniGameLevelReward* GetReward(int level) const override;
    int GetCurrentLevelSumXp() const override;
    float GetCurrentLevelProgress() const override;
    Sprite* GetIcon() const override;
    Sprite* GetMascotImage() const override;

protected:
    virtual void Begin(GamePlayHandler& root);
    [[noreturn]] void ThrowUnsupported() const;

private:
    const MiniGameData& data() const;
};

/// The board that shows the way to all jobs. Switched off from afar it is gone until the scene starts anew.
class VacanciesInteraction : public Component, public IVacanciesInteraction
{
    REFLECTED(VacanciesInteraction)
public:
    Handle<Object> police;
    Handle<Object> kitchen;
    Handle<Object> ambulance;
    Handle<Object> taxi;
    Handle<SkinCustomizationInteraction> wardrobe;

    void ShowPoliceNavigation() override { SetMarker(police); }
    void ShowAmbulanceNavigation() override { SetMarker(ambulance); }
    void ShowTaxiNavigation() override { SetMarker(taxi); }
    void ShowKitchenNavigation() override { SetMarker(kitchen); }
    void ShowWardrobe() override;

    void SetMarker(const Handle<Object>& place);
    /// None for what has no place.
    Handle<Object> GetTransformByType(MiniGameType type) const;

    void WhenEnabled() override;
    void WhenDisabled() override { _configuration = {}; }

private:
    void CheckConfiguration();

    Subscription _configuration;
};

/// The way into what goes on for a few days only.
class EventActionInteraction : public Component, public IEventActionInteraction
{
    REFLECTED(EventActionInteraction)
public:
    Phrase GetTitle() const override;
    Phrase GetText() const override;
    Phrase GetRecord() const override;
    bool IsActive() const override;
    TimeSpan GetRefreshTime() const override;
    void Interact() override;
};

} // namespace game
