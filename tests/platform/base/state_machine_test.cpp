/*
 * Drives a small machine of three places and compares a trace of what its handlers write with the
 * order expected. The fixture wires up all transitions once, and the handlers append to one string
 * that `Taken` hands over and empties. `OnWalk` is the odd one: it fires further moves, and may
 * throw, while its own move is still being handled, which exercises the queue inside `Fire`.
 */
#include "platform/base/state_machine.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

ENUMERATION(Place, Home, Street, Prison)
ENUMERATION(Move, Leave, Walk, Arrest, Release, Pay)

class StateMachines : public testing::Test
{
public:
    StateMachines()
    {
        machine.Configure(Place::Home).Permit(Move::Leave, Place::Street).OnExit([this] { trace += "-home "; });
        machine.Configure(Place::Street)
            .OnEntryFrom(Move::Release, [this] { trace += "free "; })
            .OnEntry([this] { trace += "+street "; })
            .OnExit([this] { trace += "-street "; })
            .Internal(Move::Walk, *this, &StateMachines::OnWalk)
            .Permit(Move::Arrest, Place::Prison)
            .Ignore(Move::Release);
        machine.Configure(Place::Prison)
            .OnEntry([this] { trace += "+prison "; })
            .Internal(Move::Pay,
                      [this](int sum, const std::string& whom) { trace += whom + std::to_string(sum) + " "; })
            .Permit(Move::Release, Place::Street);
    }
    void OnWalk(int steps)
    {
        trace += "walk" + std::to_string(steps) + " ";
        if (steps == 1)
        {
            // These calls come from inside a handler, so they are queued and the state below is
            // still Street. True means accepted, not done: Street has no rule for Pay, which is
            // handled once Arrest has led to Prison.
            EXPECT_TRUE(machine.Fire(Move::Arrest));
            EXPECT_TRUE(machine.Fire(Move::Pay, 5, std::string("judge")));
            EXPECT_EQ(machine.state(), Place::Street);
        }
        if (steps == 2)
        {
            machine.Fire(Move::Arrest);
            throw std::runtime_error("stumbles");
        }
    }
    std::string Taken() { return std::exchange(trace, {}); }

    // Stands before the machine, whose initialiser uses it; members are built in order of
    // declaration.
    Log log;
    StateMachine<Place, Move> machine{"places", Place::Home, log};
    std::string trace;
};

TEST_F(StateMachines, RunExitThenEntryAndQueueWhatIsFiredMeanwhile)
{
    EXPECT_TRUE(machine.Fire(Move::Leave));
    EXPECT_TRUE(machine.Fire(Move::Walk, 1));
    EXPECT_EQ(machine.state(), Place::Prison);
    EXPECT_TRUE(machine.Fire(Move::Release));
    // Street ignores Release: the call succeeds but adds nothing to the trace. The earlier Release
    // shows that the general entry action runs before the one tied to a move, though it was
    // configured after it.
    EXPECT_TRUE(machine.Fire(Move::Release));
    EXPECT_EQ(Taken(), "-home +street walk1 -street +prison judge5 +street free ");
}

TEST_F(StateMachines, RefuseWithOneLineForEachPair)
{
    EXPECT_FALSE(machine.Fire(Move::Arrest));
    EXPECT_FALSE(machine.Fire(Move::Arrest));
    EXPECT_EQ(machine.state(), Place::Home);
    EXPECT_EQ(log.Count(LogKind::Warning), 1);
    EXPECT_TRUE(log.Has(LogKind::Warning, "Arrest in Home"));
    EXPECT_EQ(Taken(), "");
}

TEST_F(StateMachines, StayUsableAfterAnException)
{
    machine.Fire(Move::Leave);
    // The Arrest queued before the throw is still carried out, hence Prison.
    EXPECT_THROW(machine.Fire(Move::Walk, 2), std::runtime_error);
    EXPECT_EQ(machine.state(), Place::Prison);
    machine.Configure(Place::Street).OnEntry([] { throw std::runtime_error("falls"); });
    EXPECT_THROW(machine.Fire(Move::Release), std::runtime_error);
    // The state has already changed when an entry action throws, so it is not rolled back.
    EXPECT_EQ(machine.state(), Place::Street);
    EXPECT_TRUE(machine.Fire(Move::Arrest));
}

TEST_F(StateMachines, ReportEveryExceptionOfOneCall)
{
    machine.Configure(Place::Prison).OnEntry([] { throw std::runtime_error("locked"); });
    machine.Fire(Move::Leave);
    // Two handlers throw here, `OnWalk` and the entry of Prison. One exception can reach the
    // caller; the entry's goes to the log.
    EXPECT_THROW(machine.Fire(Move::Walk, 2), std::runtime_error);
    EXPECT_TRUE(log.Has(LogKind::Uncaught, "locked"));
}

} // namespace
