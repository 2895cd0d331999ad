#pragma once

#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform
{

/// How the mesh of one kind of traveller is made. Lengths are in metres.
struct NavMeshBuild
{
    REFLECTED(NavMeshBuild)
    int agentType = 0;
    std::string name;
    /// The mesh keeps this far from walls and edges.
    float radius = 0.35f;
    float height = 1.8f;
    /// Higher steps are walls.
    float step = 0.3f;
    /// Degrees.
    float slope = 45;
    /// Where one comes from a seed without higher steps is road, all else open ground; 0 makes everything road.
    float roadStep = 0;
    /// A metre of open ground counts as so many of road, so that ways keep to the roads.
    float openGroundCost = 1;
    /// So deep it leads into the water.
    float wading = 0;
};

/// The project's kinds of travellers, and which layers hold the scenery that they move on.
class NavMeshSettings : public Asset
{
    REFLECTED(NavMeshSettings)
public:
    std::vector<NavMeshBuild> builds{{.name = "Humanoid"}};
    /// Names of layers; empty for all.
    std::vector<std::string> scenery;
};

/// Whose mesh is asked, and which of its areas count: one bit each.
struct NavMeshFilter
{
    static constexpr int Roads = 1;
    static constexpr int OpenGround = 2;

    int agentType = 0;
    int areas = -1;
};

enum class PathStatus
{
    Complete,
    /// Ends at the nearest place that can be reached.
    Partial,
    Invalid,
};

/// Ground on which people and cars find their way, as part of a scene: one mesh for each kind of traveller. When it is
/// created it takes those that the build has baked under its name, else it makes new ones of what the scene holds.
/// Queries answer inside the call.
class NavMeshes : public Component
{
    REFLECTED(NavMeshes)
public:
    /// Agents have moved when other frame hooks run.
    static constexpr int Order = -1000;

    /// Those of the scene that is shown.
    static inline Handle<NavMeshes> Instance;

    NavMeshes();
    ~NavMeshes() override;

    std::string baked;
    /// Only ground that can be reached from one of these places counts; all of it without any.
    std::vector<Vector3> seeds;
    /// Ground below this height lies under water, where only those go who wade.
    float lowest = -1000;

    /// Of the project, in the order of their numbers.
    static const std::vector<NavMeshBuild>& Builds(Game& game);

    /// The nearest point of the mesh that lies no farther away.
    std::optional<Vector3> Nearest(Vector3 position, float distance, NavMeshFilter filter = {}) const;
    /// Writes the corners, the first being the start as it lies on the mesh; none for an invalid path. Both ends may
    /// lie up to 2 m beside the mesh.
    PathStatus FindPath(Vector3 from, Vector3 to, std::vector<Vector3>& corners, NavMeshFilter filter = {}) const;

    /// Makes the meshes of the solid scenery in these trees, which may be asleep. Bodies, obstacles and characters are
    /// no scenery.
    void Bake(const std::vector<Object*>& tops);
    /// All at once, as one file.
    void Save(const std::filesystem::path& file) const;
    /// False when there is none, or one of other settings.
    bool Load(const std::filesystem::path& file);

    void WhenCreated() override;
    /// Carves obstacles, then moves the crowd.
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    friend class NavAgent;
    friend class NavObstacle;
    struct Meshes;

    void Clear();

    std::unique_ptr<Meshes> _meshes;
};

ENUMERATION(Avoidance, None, Medium, High)

/// Walks its object over the first mesh, around others who walk. Switched off it leaves the crowd; switched on it
/// starts where its object is.
class NavAgent : public Component
{
    REFLECTED(NavAgent)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    /// On the mesh and among the others.
    bool active() const { return _number >= 0; }
    /// Puts the object on the mesh near there, where it has nowhere to go; of its rotation only the yaw stays. False when
    /// no mesh is near.
    bool Warp(Vector3 position);

    /// Metres a second.
    float speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; }
    /// Measured to the very destination, height included.
    float stoppingDistance() const { return _stoppingDistance; }
    void SetStoppingDistance(float distance) { _stoppingDistance = distance; }
    Avoidance avoidance() const { return _avoidance; }
    void SetAvoidance(Avoidance avoidance);
    /// Whether the object looks where it walks.
    bool turns() const { return _turns; }

    /// As asked for, not as it lies on the mesh; where it was put while nobody has asked.
    Vector3 destination() const { return _destination; }
    /// Who follows something that moves also says how fast (m/s): the agent keeps up with it until it is told anew, and
    /// slows down for what runs away only to its speed.
    void SetDestination(Vector3 destination, Vector3 velocity = {});
    /// Stands still and keeps its destination.
    bool stopped() const { return _stopped; }
    void SetStopped(bool stopped) { _stopped = stopped; }
    /// Within the stopping distance, or as near as it can come.
    bool arrived() const { return _arrived; }
    Vector3 velocity() const;

private:
    friend NavMeshes;
    void Register(NavMeshes::Meshes& meshes);
    void Join();
    void Leave();

    float _speed = 1.4f;
    /// Metres a second squared.
    float _acceleration = 8;
    /// Degrees a second.
    float _turnSpeed = 360;
    float _radius = 0.3f;
    float _height = 1.8f;
    float _stoppingDistance = 0.1f;
    Avoidance _avoidance = Avoidance::High;
    bool _turns = true;
    bool _stopped = false;
    bool _arrived = true;
    bool _asked = false;
    bool _underWay = false;
    /// Since when it has hardly got on, and until when it therefore pushes past whatever it would walk around.
    float _heldUpSince = 0;
    float _pushesUntil = 0;
    Vector3 _destination;
    Vector3 _destinationVelocity;
    float _askedAt = 0;
    /// Null while it is off, or the scene has none.
    NavMeshes::Meshes* _meshes = nullptr;
    /// In the crowd.
    int _number = -1;
    /// Where it last felt for the ground, and how that lies there.
    Vector3 _footing{INFINITY, 0, 0};
    Vector3 _slope = Vector3::Up;
};

/// What stands or moves in the way. While it carves, the meshes have a hole there; otherwise agents walk around it and
/// it gives way to nobody: the player has one.
class NavObstacle : public Component
{
    REFLECTED(NavObstacle)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    /// A box in the object's space.
    Vector3 center;
    Vector3 size{1, 2, 1};

    bool carving() const { return _carving; }
    void SetCarving(bool carving);
    /// Cut only where it has come to rest.
    void SetCarveOnlyStationary(bool only) { _carveOnlyStationary = only; }
    /// Metres that it must have moved before the meshes are cut anew.
    void SetCarvingMoveThreshold(float distance) { _carvingMoveThreshold = distance; }

private:
    friend NavMeshes;
    void Register(NavMeshes::Meshes& meshes);

    bool _carving = false;
    bool _carveOnlyStationary = true;
    float _carvingMoveThreshold = 0.1f;
    bool _onlyFirstMesh = false;
    NavMeshes::Meshes* _meshes = nullptr;
};

} // namespace platform
