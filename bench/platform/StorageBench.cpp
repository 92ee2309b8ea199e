/*
 * Times writing changed preferences to a temporary folder, and reading one back.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "platform/storage/Preferences.h"

namespace {
/// One frame's flush after so many keys have changed.
void PreferencesFlush(benchmark::State& state) {
    // `mkdtemp` replaces the X's in this very string, so `folder` holds the real name when it is
    // removed at the end. It must not be const.
    std::string folder = std::filesystem::temp_directory_path() / "bench-XXXXXX";
    Preferences::Open(mkdtemp(folder.data()));
    std::vector<std::string> keys;
    for (int i = 0; i < state.range(0); i++) keys.push_back("SomeParameterOfTheGame" + std::to_string(i));
    int value = 0;
    for (auto _ : state) {
        // A new value each round, so that every key has really changed when the flush comes.
        value++;
        for (const std::string& key : keys) Preferences::Set(key, value);
        Preferences::FlushNow();
    }
    Preferences::Close();
    std::filesystem::remove_all(folder);
}
BENCHMARK(PreferencesFlush)->Arg(8)->Arg(50)->Unit(benchmark::kMicrosecond);

void PreferencesRead(benchmark::State& state) {
    Preferences::Set("SomeParameterOfTheGame", 123.5f);
    for (auto _ : state) benchmark::DoNotOptimize(Preferences::GetFloat("SomeParameterOfTheGame"));
}
BENCHMARK(PreferencesRead);
}  // namespace
