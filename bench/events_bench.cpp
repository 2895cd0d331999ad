/*
 * Compares raising an event with ten listeners against calling ten std::function objects straight
 * from a vector, so that the difference shows what the event adds.
 */
#include "platform/base/events.h"

#include <benchmark/benchmark.h>

namespace
{

void DirectCalls(benchmark::State& state)
{
    int sum = 0;
    std::vector<std::function<void(int)>> calls(10, [&](int value) { sum += value; });
    for (auto _ : state)
    {
        for (const auto& call : calls)
            call(1);
        // Keeps the compiler from dropping the sum, and the calls with it.
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(DirectCalls);

void EventWithTenListeners(benchmark::State& state)
{
    int sum = 0;
    platform::Event<int> event;
    std::vector<platform::Subscription> listeners;
    for (int i = 0; i < 10; ++i)
        listeners.push_back(event.Subscribe([&](int value) { sum += value; }));
    for (auto _ : state)
    {
        event.Raise(1);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(EventWithTenListeners);

} // namespace
