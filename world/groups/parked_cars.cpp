#include "world/groups/parked_cars.h"

#include "core/helpers/geometry_utils.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "world/city_module.h"
#include "world/units/spawn_utils.h"

#include <algorithm>

namespace game
{

namespace
{

/// From the ground to the origin of a standing car (m).
constexpr Vector3 OriginHeight{0, 0.6f, 0};
/// A car that has moved less stands as it was parked (m, degrees): it settles on its springs.
constexpr float Settling = 0.1f;
constexpr float SettlingAngle = 3;

} // namespace

// ---- The model ----------------------------------------------------------------------------------------------

void ParkedCarModel::WhenCreated()
{
    if (!GamePlayHandler::Instance)
        return;
    GamePlayHandler::Instance->city().parkedCars().Register(*this);
    object().Find<IDamage>()->OnDamaged().Add(this, &ParkedCarModel::OnDamaged);
}

void ParkedCarModel::WhenDestroyed()
{
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->city().parkedCars().Unregister(*this);
}

void ParkedCarModel::OnDamaged()
{
    // An explosion reaches each of its colliders, and after the first one the car stands there.
    if (!object().active())
        return;
    const Handle<IDamage> hit = object().Find<IDamage>();
    const int amount = hit->GetMaxHealth() - hit->GetHealth();
    const CarUnit& car = GamePlayHandler::Instance->city().parkedCars().Wake(*this);
    car.damage()->DoDamage(amount, hit->GetLastAttacker(), false);
}

// ---- The places ---------------------------------------------------------------------------------------------

ParkedCars::ParkedCars(Component& host, const ParkedCarsSettings& settings)
    : _host(host), _settings(settings), _worker(host, *settings.worker)
{
}

void ParkedCars::Init(PlayerHandler& playerHandler, UnitManager<CarUnit>& cars)
{
    _playerHandler = &playerHandler;
    _cars = &cars;
    _releases = cars.OnReleased.Subscribe([this](const CarUnit& car) {
        const auto place = std::ranges::find(_places, &car, &Place::car);
        if (place != _places.end())
            place->car = nullptr;
    });
    _worker.SetProcessCallback([this] { return Update(); });
}

void ParkedCars::Register(ParkedCarModel& model)
{
    const Object& object = model.object();
    const auto left = std::ranges::find(_places, object.position(), &Place::position);
    if (left == _places.end())
    {
        _places.push_back({object.position(), object.rotation(), &model});
        return;
    }
    left->model = &model;
    model.object().SetActive(!left->isLeft);
}

void ParkedCars::Unregister(const ParkedCarModel& model)
{
    const auto place = std::ranges::find(_places, &model, &Place::model);
    if (place == _places.end())
        return;
    place->model = nullptr;
    if (IsUntouched(*place))
        _cars->Release(*place->car);
    if (!place->car)
        _places.erase(place);
}

Routine ParkedCars::Update()
{
    LookForPlayer();
    // By number: pieces of the city come and go meanwhile.
    for (std::size_t i = 0; i < _places.size(); ++i)
    {
        Place& place = _places[i];
        if (place.isLeft)
        {
            TryRest(place);
        }
        else if (IsPlayerNear(place.position))
        {
            Wake(place);
            // Making the first copies of a car takes its time: each has a frame of its own.
            co_await NextFrame();
            LookForPlayer();
        }
    }
    std::erase_if(_places, [](const Place& place) { return !place.model && !place.isLeft; });
}

CarUnit& ParkedCars::Wake(const ParkedCarModel& model)
{
    return Wake(*std::ranges::find(_places, &model, &Place::model));
}

CarUnit& ParkedCars::Wake(Place& place)
{
    place.model->object().SetActive(false);
    place.isLeft = true;
    place.car = &_cars->Pool(*place.model->unit, place.position + OriginHeight, place.rotation);
    place.car->HideOnMap();
    return *place.car;
}

void ParkedCars::TryRest(Place& place)
{
    const bool isUntouched = IsUntouched(place);
    CarUnit* const car = place.car;
    if (car && car->Exists())
    {
        const bool isNear = isUntouched ? Distance(place.position, _playerPosition) < _settings.modelDistance
                                        : IsRemembered(car->position());
        if (isNear || car->IsReleaseLocked())
            return;
        _cars->Release(*car);
    }
    if (!isUntouched && (IsRemembered(place.position) ||
                         SpawnUtils::IsTaken(_host.game(), place.position + OriginHeight, place.rotation)))
        return;
    place.isLeft = false;
    place.car = nullptr;
    if (place.model)
        place.model->object().SetActive(true);
}

bool ParkedCars::IsUntouched(const Place& place)
{
    const CarUnit* const car = place.car;
    return car && car->Exists() && !car->enterableVehicle()->HasDriver() && car->damage()->GetHealthPercent() >= 1 &&
           Distance(car->position(), place.position + OriginHeight) < Settling &&
           Angle(car->rotation(), place.rotation) < SettlingAngle;
}

// ---- The player ---------------------------------------------------------------------------------------------

void ParkedCars::LookForPlayer()
{
    const Handle<Object>& player = _playerHandler->GetMovingTransform();
    if (!player)
        return;
    const Handle<Body> vehicle = player->Find<Body>();
    _playerPosition = player->position();
    _futurePosition = _playerPosition + (vehicle ? vehicle->velocity() * _settings.predictionTime : Vector3::Zero);
}

bool ParkedCars::IsPlayerNear(Vector3 position) const
{
    const Vector3 nearest = GeometryUtils::ClosestPointOnLineSegment(position, _playerPosition, _futurePosition);
    return Distance(nearest, position) < _settings.realDistance;
}

bool ParkedCars::IsRemembered(Vector3 position) const
{
    return Distance(position, _playerPosition) < _settings.memoryDistance;
}

REFLECT(ParkedCarsSettings, Asset)
{
    FIELDS(ParkedCarsSettings, worker, realDistance, predictionTime, modelDistance, memoryDistance)
}

REFLECT(ParkedCarModel, Component) { FIELDS(ParkedCarModel, unit) }

} // namespace game
