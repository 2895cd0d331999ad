/*
 * Checks what a collision costs a vehicle in health and how it dents the vehicle's mesh. The
 * contacts are filled in by hand and passed straight to OnContactBegin, so speeds, masses and
 * points are exact and no bodies have to meet. The health test works through a table of blows,
 * while the dent test compares the vertices shown afterwards with those of the shared mesh.
 */
#include "flow/damage/unit_damage_receiver.h"
#include "platform/game.h"
#include "vehicles/views/vehicle_collision_damage_view.h"
#include "vehicles/views/vehicle_damage.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

class Hits : public testing::Test
{
public:
    Hits()
    {
        object.Add<BoxCollider>();
        // Without gravity the car does not fall while frames pass between the blows.
        body.SetUsesGravity(false);
        // ResetHealth has to follow for the new value to count. The blows in the table cost 225 +
        // 3 + 95 + 130 = 453 in all, so 1000 does not run out.
        receiver.startingHealth = 1000;
        receiver.ResetHealth();
    }
    /// Of one touch, in points of health.
    int Cost(Vector3 ownVelocity, Vector3 otherVelocity, Body* other)
    {
        Object& wall = game.world().Create("wall");
        Contact contact;
        contact.own = object.Find<BoxCollider>().get();
        contact.other = &wall.Add<BoxCollider>();
        contact.otherBody = other;
        contact.transform = &wall;
        contact.ownVelocity = ownVelocity;
        contact.otherVelocity = otherVelocity;
        // The cost is the difference in health, so blows from earlier calls do not matter.
        const int before = receiver.GetHealth();
        damage.OnContactBegin(contact);
        return before - receiver.GetHealth();
    }
    Body& Other(float mass)
    {
        Body& other = game.world().Create("other").Add<Body>();
        other.SetMass(mass);
        return other;
    }

    Game game;
    Object& object = game.world().Create("car");
    Body& body = object.Add<Body>();
    UnitDamageReceiver& receiver = object.Add<UnitDamageReceiver>();
    VehicleCollisionDamageView& damage = object.Add<VehicleCollisionDamageView>();
};

TEST_F(Hits, CostHealthByTheMassAndSpeedOfWhatComes)
{
    struct Case
    {
        Vector3 own;
        Vector3 other;
        float mass;
        int cost;
    };
    // The first two rows have the same mass and closing speed, but only the car that is run into
    // pays: 225 against 0. A mass of 0 means that what is hit has no body, like a wall.
    for (const Case& each : {Case{{}, {0, 0, 15}, 2000, 225},
                             {{0, 0, 15}, {}, 2000, 0},
                             {{0, 0, 20}, {}, 0, 3},
                             {{}, {0, 0, 30}, 400, 95},
                             {{}, {0, 0, 5}, 2000, 0},
                             {{}, {0, 0, 250}, 80, 130}})
    {
        EXPECT_EQ(Cost(each.own, each.other, each.mass > 0 ? &Other(each.mass) : nullptr), each.cost);
        // The rows that cost 0 show that a free touch starts the pause too, since this heavy blow
        // right after it also costs nothing.
        EXPECT_EQ(Cost({}, {0, 0, 50}, &Other(800)), 0) << "too soon after the last";
        // 0.4 seconds are enough for the next row's blow to count again.
        game.Frame(0.4);
    }
}

TEST_F(Hits, DentOnlyTheCarThatIsHitWhereItIsHit)
{
    Mesh& sheet = game.assets().Add<Mesh>("sheet");
    sheet.parts.push_back({.size = {2, 1, 4}});
    sheet.Build();
    const auto makeCar = [&](Vector3 place) -> MeshRenderer& {
        Object& car = game.world().Create("dented");
        car.SetPosition(place);
        MeshRenderer& renderer = car.Add<MeshRenderer>();
        renderer.mesh = &sheet;
        renderer.Refresh();
        return renderer;
    };
    MeshRenderer& hit = makeCar({});
    MeshRenderer& twin = makeCar({10, 0, 0});
    VehicleDamage& dents = hit.object().Add<VehicleDamage>();
    dents.directionFactor = 1;
    // It lies on the metal, at the corner that is hit.
    Mesh& lamp = game.assets().Add<Mesh>("lamp");
    // A cube of 2 cm around the sheet's corner: 2 x 1 x 4 has its corner at 1, 0.5, 2.
    lamp.parts.push_back({.size = {0.02f, 0.02f, 0.02f}, .position = {1, 0.5f, 2}});
    lamp.Build();
    // This renderer joins after the damage component and still has to be dented with the rest.
    MeshRenderer& onMetal = hit.object().Add<MeshRenderer>();
    onMetal.mesh = &lamp;
    onMetal.Refresh();
    Contact contact;
    contact.point = {1, 0.5f, 2};
    contact.normal = {0, 0, -1};
    contact.otherVelocity = {0, 0, -25};
    dents.OnContactBegin(contact);
    // Both cars were given the same mesh, so the dent has to go into a copy that only the hit car
    // shows.
    EXPECT_EQ(twin.shownMesh(), &sheet);
    float moved = 0;
    for (std::size_t i = 0; i < sheet.vertices().size(); ++i)
    {
        const Vector3 before = sheet.vertices()[i].position;
        const Vector3 now = hit.shownMesh()->vertices()[i].position;
        const bool isNear = Distance(before, contact.point) < dents.demolutionRange;
        // Vertices within the range must move and those outside must stay exactly where they were.
        EXPECT_EQ(before == now, !isNear);
        if (isNear)
            moved = Length(Vector3{now.x, 0, now.z}) - Length(Vector3{before.x, 0, before.z});
    }
    // Holds the change for the last near vertex, measured as distance from the vertical axis
    // through the middle; a negative value means towards it.
    EXPECT_LT(moved, -0.2f) << "inwards";
    const auto isAtCorner = [&](const Vertex& vertex) { return Distance(vertex.position, contact.point) < 0.1f; };
    // Before the blow the lamp's vertices lay less than 0.02 from the point, so each of them must
    // have moved by about 0.08 or more.
    EXPECT_FALSE(std::ranges::any_of(onMetal.shownMesh()->vertices(), isAtCorner)) << "the lamp goes with it";
}

} // namespace
