/*
 * Measures the layout and the drawing of an interface of 500 elements. Filled builds the tree; the
 * benchmarks then place it after a change to one cell, place it with no change, or repaint and
 * draw it. They call Place or Draw once before the loop, so that the first layout of the new
 * elements is not timed.
 */
#include "bench/allocations.h"
#include "platform/game.h"
#include "platform/interface/interface.h"
#include "platform/interface/stack.h"

#include <benchmark/benchmark.h>

using namespace platform;

namespace
{

/// A screen of 500 elements: 25 rows, each with 19 cells that lie in a stack.
struct Filled
{
    Game game;
    Stack* column = nullptr;
    Image* cell = nullptr;
    int count = 0;

    explicit Filled(bool hasTexts = false)
    {
        Object& root = game.world().Create("Canvas");
        root.Add<Canvas>();
        column = &root.AddChild("Column").Add<Stack>();
        column->object().Add<Element>();
        // A row counts along with its cells: 25 * (1 + 19) = 500, without the column.
        for (int i = 0; i < 25; ++i)
        {
            Object& row = column->object().AddChild("Row");
            row.Add<Image>();
            Stack& stack = row.Add<Stack>();
            stack.SetSpacing(4);
            ++count;
            for (int j = 0; j < 19; ++j, ++count)
            {
                Object& object = row.AddChild("Cell");
                // With texts, the cells 1, 3, up to 17 become labels: 9 labels and 10 images in a
                // row.
                if (hasTexts && j % 2 == 1)
                    object.Add<Label>().SetText("Street 12");
                else
                    cell = &object.Add<Image>();
            }
        }
    }
};

void InterfaceAfterOneChange(benchmark::State& state)
{
    Filled filled;
    Interface& interface = filled.game.interface();
    interface.Place();
    float size = 100;
    const std::size_t before = Allocations();
    for (auto _ : state)
    {
        // The assignment inside the argument flips the width between 101 and 100, so that no
        // iteration sets the size that is already there.
        filled.cell->SetSizeDelta({size = 201 - size, 100});
        interface.Place();
    }
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(InterfaceAfterOneChange);

void InterfaceWithoutChange(benchmark::State& state)
{
    Filled filled;
    Interface& interface = filled.game.interface();
    interface.Place();
    for (auto _ : state)
        interface.Place();
}
BENCHMARK(InterfaceWithoutChange);

void InterfaceDrawn(benchmark::State& state)
{
    Filled filled(true);
    Interface& interface = filled.game.interface();
    interface.Draw();
    for (auto _ : state)
    {
        interface.Repaint();
        benchmark::DoNotOptimize(interface.Draw());
    }
}
BENCHMARK(InterfaceDrawn);

} // namespace
