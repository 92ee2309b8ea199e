/*
 * Times frames, hits and drawing on one screen of a hundred buttons. The first benchmark to run
 * builds the screen, and the others share it, so a change made by one is still there for the next.
 * They come in pairs, unchanged and changed, whose difference is the price of the change.
 */
#include <benchmark/benchmark.h>

#include "platform/app/Frame.h"
#include "platform/objects/SceneObject.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Label.h"
#include "platform/ui/LayoutGroups.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Ui.h"

namespace {

/// Ten lists of ten buttons, each with its label.
std::vector<Label*>& Screen() {
    // Built once and kept for the whole run. Removing the world between these benchmarks would
    // leave the pointers dangling.
    static std::vector<Label*> labels = [] {
        SceneObject& screen = SceneObject::New("Screen");
        screen.AddComponent<Canvas>();
        auto& columns = screen.AddComponent<HorizontalLayoutGroup>();
        columns.expandWidth = columns.expandHeight = true;
        for (int i = 0; i < 10; i++) {
            SceneObject& list = SceneObject::New("List", &screen);
            list.AddComponent<VerticalLayoutGroup>().expandWidth = true;
            for (int j = 0; j < 10; j++) SceneObject::New("Buy", &list).AddComponent<Button>();
        }
        // A frame runs before the labels are gathered, so that the first layout is not timed.
        Frame::Run(0.02);
        return screen.GetComponentsInChildren<Label>();
    }();
    return labels;
}

void AFrameInWhichNothingChanges(benchmark::State& state) {
    Screen();
    for (auto _ : state) Frame::Run(0.001);
}
BENCHMARK(AFrameInWhichNothingChanges);

void AFrameInWhichTenLabelsChange(benchmark::State& state) {
    int count = 0;
    for (auto _ : state) {
        count++;
        // Ten labels to a list, so the steps of ten, 0 to 90, touch one label in each list.
        for (size_t i = 0; i < 10; i++) Screen()[i * 10]->SetText(std::to_string(count));
        Frame::Run(0.001);
    }
}
BENCHMARK(AFrameInWhichTenLabelsChange);

void Raycast(benchmark::State& state) {
    Screen();
    for (auto _ : state) benchmark::DoNotOptimize(Ui::Raycast({500, 900}));
}
BENCHMARK(Raycast);

void DrawUnchanged(benchmark::State& state) {
    Screen();
    for (auto _ : state) Ui::Draw();
}
BENCHMARK(DrawUnchanged);

void DrawChanged(benchmark::State& state) {
    float alpha = 0;
    for (auto _ : state) {
        // Switches between 1 and 0, so no two draws in a row find the same alpha.
        Screen()[0]->SetAlpha(alpha = 1 - alpha);
        Ui::Draw();
    }
}
BENCHMARK(DrawChanged);

}  // namespace
