#pragma once

#include "flow/machines/player_machine.h"
#include "missions/chain/mission_run.h"

namespace game
{

class FoodItem;

class MissionFoodData : public AbstractMission
{
    REFLECTED(MissionFoodData)
public:
    /// Without one any meal will do.
    FoodItem* item = nullptr;
};

class MissionPlayerTriggerData : public AbstractMission
{
    REFLECTED(MissionPlayerTriggerData)
public:
    /// A place with a PlayerTrigger.
    WorldId* playerTrigger = nullptr;
};

class MissionCinematicData : public AbstractMission
{
    REFLECTED(MissionCinematicData)
public:
    Cinematic cinematic = Cinematic::CityScanner;
};

class MissionZeroStarsData : public AbstractMission
{
    REFLECTED(MissionZeroStarsData)
};

} // namespace game

namespace game::Missions
{

/// Buy something to eat.
class MissionFood : public AbstractMission<MissionFoodData>
{
public:
    using AbstractMission::AbstractMission;
    void Announce() override;

private:
    void StartMission() override;

    bool _isAnnounced = false;
    bool _isBought = false;
};

/// Get somewhere.
class MissionPlayerTrigger : public AbstractMission<MissionPlayerTriggerData>
{
public:
    using AbstractMission::AbstractMission;

private:
    void StartMission() override;
};

/// See a film to its end. Who wants to see it has to find out how.
class MissionCinematic : public AbstractMission<MissionCinematicData>
{
public:
    using AbstractMission::AbstractMission;

private:
    void StartMission() override;

    bool _isPresented = false;
};

/// Get rid of the police, one way or another.
class MissionZeroStars : public AbstractMission<MissionZeroStarsData>
{
public:
    using AbstractMission::AbstractMission;

private:
    void StartMission() override;
};

} // namespace game::Missions
