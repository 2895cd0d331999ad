#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace platform
{
class Body;
}

namespace game
{

/// Where roads meet. Drivers pass in the order in which they have come, at once only where their ways do not cross.
class Crossings : public Component
{
    REFLECTED(Crossings)
public:
    /// Metres from the middle to the line at which they wait.
    static constexpr float Radius = 10;

    /// Those of the scene that is shown; none in a scene without roads.
    static inline Handle<Crossings> Instance;

    void WhenCreated() override { Instance = this; }
    void SetPlaces(const std::vector<Vector3>& places);

    /// Every way over a crossing leads by its middle this closely (m).
    static constexpr float Nearness = 6;

    /// The number of the crossing whose middle is so near, or -1: for a way, of the one over which it leads.
    int At(Vector3 place, float nearness = Nearness) const;
    Vector3 MiddleOf(int crossing) const { return _crossings[std::size_t(crossing)].middle; }
    /// Whether the car may drive on. Who comes, waits or passes asks a few times a second; who no longer asks has gone.
    /// Directions are those in which it comes and leaves.
    bool Enter(int crossing, const Body& car, Vector3 in, Vector3 out);
    /// It leaves the crossing to others for a moment.
    void Await(int crossing, const Body& car);
    /// It has asked for one or awaited it lately.
    bool IsVisitor(const Body& car) const;

    /// A place on the way of a driver whose turn it is to pass: people wait before they step there.
    struct Passage
    {
        int car = 0;
        Vector3 position;
        Vector3 direction;
        float askedAt = 0;
    };
    /// For a moment: he repeats it until he has passed.
    void AskPeople(const Body& car, Vector3 position, Vector3 direction);
    const std::vector<Passage>& passages();

private:
    struct Visitor
    {
        int car = 0;
        Vector3 in;
        Vector3 out;
        float askedAt = 0;

        bool Crosses(const Visitor& other) const;
    };
    struct Crossing
    {
        Vector3 middle;
        /// In the order of their coming.
        std::vector<Visitor> visitors;
        /// Those who leave it to them.
        std::vector<Visitor> waiting;
    };

    std::vector<Crossing> _crossings;
    std::vector<Passage> _passages;
};

} // namespace game
