#include "publishing/debug/DebugConsoleView.h"

#include <DeveloperBuild.h>

#include <algorithm>

#include "core/hub/events/DeveloperTools.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "publishing/debug/DebugConsole.h"

namespace {

class MethodButton : public Component {
public:
    std::function<void()> run;

private:
    void OnCreated() override { Listen(GetComponent<Button>()->onClick, &MethodButton::Run); }
    void Run() { run(); }
};

/// The next of the entries that look like this one.
SceneObject& AddEntry(const Component& look, SceneObject* list, const std::string& text) {
    SceneObject& entry = Copy(look.Object(), list);
    entry.GetComponentInChildren<Label>(true)->SetText(text);
    entry.SetActive(true);
    return entry;
}

}  // namespace

REGISTER(DebugConsoleView)

void DebugConsoleView::OnCreated() {
    Listen(Managers::EventManager::OpenDebugConsole, &DebugConsoleView::Open);
    Listen(closeButton->onClick, &DebugConsoleView::Close);
    Close();
}

void DebugConsoleView::OnFrame() {
    if (DEVELOPER_BUILD && Input::KeyDown(Key::F1)) root->IsActive() ? Close() : Open();
}

void DebugConsoleView::Close() { root->SetActive(false); }

void DebugConsoleView::Open() {
    for (SceneObject* old : list->Children()) World::Destroy(old);
    root->SetActive(true);

    // By category, each where it came first.
    std::vector<std::string> categories;
    for (const DebugConsole::Method& each : console->Methods()) {
        if (std::ranges::find(categories, each.category) == categories.end())
            categories.push_back(each.category);
    }
    for (const std::string& category : categories) {
        AddEntry(*title, list, category.empty() ? "Game" : category);
        for (const DebugConsole::Method& each : console->Methods()) {
            if (each.category != category) continue;
            AddEntry(*method, list, each.name).AddComponent<MethodButton>().run = each.run;
        }
    }
    std::string lastTitle;
    for (const DebugConsole::Info& each : console->Infos()) {
        if (each.title != lastTitle) AddEntry(*title, list, lastTitle = each.title);
        AddEntry(*info, list, each.name + ": " + each.value());
    }
}
