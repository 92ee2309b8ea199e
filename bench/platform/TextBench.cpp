/*
 * Times making text from a number by a pattern, and from two numbers padded to two digits: 03:07.
 */
#include <benchmark/benchmark.h>

#include "platform/text/Format.h"

namespace {
void NumberByPattern(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(ToText(1234.5678, "0.##"));
}
BENCHMARK(NumberByPattern);

void TimerText(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Text::Format("{0:D2}:{1:D2}", 3, 7));
}
BENCHMARK(TimerText);
}  // namespace
