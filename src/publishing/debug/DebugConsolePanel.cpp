/*
 * Draws the debug console with ImGui, which builds the whole window anew on each pass. A click or
 * an entered value changes nothing while drawing: it is put into chosen, and OnFrame runs it
 * afterwards, provided the console is still unlocked. That keeps the lists that are being walked
 * through from changing under the loops. All three pages share the one search text.
 */
#include <imgui.h>

#include <algorithm>
#include <stdexcept>

#include "core/parameters/ParameterInstaller.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/text/Letters.h"
#include "platform/ui/GuiPanel.h"
#include "publishing/debug/DebugConsole.h"

using QuillmereSDK::ParameterSystem::ParameterInstaller;

/// What the debug console shows: actions to press, values to change, and what there is to read. A word finds
/// all that has it in its name.
class DebugConsolePanel final : public GuiPanel {
private:
    void OnGui() override {
        // A negative width leaves that much room at the right for the button. Two of the four
        // paddings are the button's own, the others make up for the gap: with a padding of 4 and a
        // gap of 8, a word 35 wide reserves 51, which is 8 for the gap and 43 for the button.
        const float closeWidth = ImGui::CalcTextSize("Close").x + 4 * ImGui::GetStyle().FramePadding.x;
        ImGui::SetNextItemWidth(-closeWidth);
        ImGui::InputTextWithHint("##search", "Search", search, sizeof search);
        ImGui::SameLine();
        if (ImGui::Button("Close", {-1, 0})) chosen = [this] { Object().SetActive(false); };
        // ImGui wants EndTabBar only after a BeginTabBar that answered true; the same goes for the
        // tab items in ShowPage.
        if (!ImGui::BeginTabBar("pages")) return;
        ShowPage("Actions", &DebugConsolePanel::ShowMethods);
        ShowPage("Values", &DebugConsolePanel::ShowParameters);
        ShowPage("Information", &DebugConsolePanel::ShowInfos);
        ImGui::EndTabBar();
    }
    void ShowPage(const char* name, void (DebugConsolePanel::*show)()) {
        if (!ImGui::BeginTabItem(name)) return;
        // Gives each page its own scrolling area. Unlike the tab item, a child has to be ended
        // whatever BeginChild answers.
        ImGui::BeginChild(name);
        (this->*show)();
        ImGui::EndChild();
        ImGui::EndTabItem();
    }

    /// Between the frames: an action may change or end anything, this panel, too.
    void OnFrame() override {
        if (console->IsUnlocked()) {
            // Taken out before it runs, so it runs once, and the local copy lasts even if the
            // action ends this panel or another choice replaces the member.
            if (const auto action = std::exchange(chosen, nullptr)) action();
        } else {
            Object().SetActive(false);  // there is another password now
        }
    }

    bool IsWanted(const std::string& name) const {
        // An empty search is found in every name, so everything shows. Otherwise "AD" finds "Load
        // level", as both sides are made small.
        return Text::ToLower(name).find(Text::ToLower(search)) != name.npos;
    }

    /// By group, each where it came first.
    template <class Entry, class Show>
    void ShowGroups(const std::vector<Entry>& entries, std::string Entry::*group, const Show& show) {
        std::vector<std::string> groups;
        for (const Entry& entry : entries) {
            // Only entries that fit the search bring their group along, so no heading stands
            // without entries.
            if (IsWanted(entry.name) && std::ranges::find(groups, entry.*group) == groups.end())
                groups.push_back(entry.*group);
        }
        for (const std::string& name : groups) {
            const char* title = name.empty() ? "Game" : name.c_str();
            if (!ImGui::CollapsingHeader(title, ImGuiTreeNodeFlags_DefaultOpen)) continue;
            // ImGui tells widgets apart by their label. The same name may occur in two groups, and
            // the group's title keeps their buttons distinct.
            ImGui::PushID(title);
            for (const Entry& entry : entries)
                if (entry.*group == name && IsWanted(entry.name)) show(entry);
            ImGui::PopID();
        }
    }
    void ShowMethods() {
        ShowGroups(console->Methods(), &DebugConsole::Method::category,
                   [this](const DebugConsole::Method& method) {
                       // Copies the function, so it can still run after the list of methods has
                       // changed.
                       if (ImGui::Button(method.name.c_str(), {-1, 0})) chosen = method.run;
                   });
    }
    void ShowInfos() {
        ShowGroups(console->Infos(), &DebugConsole::Info::title, [](const DebugConsole::Info& info) {
            // Asks for the value on each pass while its group is unfolded, so the function should
            // be quick. The fixed pattern keeps percent signs in the text from being read as
            // formats.
            ImGui::TextWrapped("%s: %s", info.name.c_str(), info.value().c_str());
        });
    }

    void ShowParameters() {
        for (const auto& parameter : parameters->All()) {
            if (!IsWanted(parameter->SaveKey)) continue;
            char text[256] = {};
            const std::string value = parameter->GetAsString();
            // A text of 255 characters still fits with its closing zero, one of 256 doesn't. The
            // zero comes from clearing the array, as copy adds none.
            if (value.size() >= sizeof text) continue;  // a list that nobody would type
            value.copy(text, value.size());
            ImGui::SetNextItemWidth(ImGui::GetContentRegionAvail().x / 2);
            if (ImGui::InputText(parameter->SaveKey.c_str(), text, sizeof text,
                                 ImGuiInputTextFlags_EnterReturnsTrue | ImGuiInputTextFlags_AutoSelectAll))
                chosen = [&parameter = *parameter, entered = std::string(text)] {
                    // Runs after the pass that drew the field, when its text array is gone;
                    // therefore the text was copied, while the parameter is only referred to and
                    // has to live until then.
                    parameter.SetFromString(entered);
                    Managers::SaveSystem::SaveCommonParameterAssets();
                    if (parameter.SaveByLevel()) Managers::SaveSystem::SaveLevelParameterAssets();
                };
        }
    }

    Inject<DebugConsole> console{this};
    Inject<ParameterInstaller> parameters{this};
    // Holds one choice at most; a later one before the next frame replaces it.
    std::function<void()> chosen;
    char search[64] = {};
};
REGISTER(DebugConsolePanel)
