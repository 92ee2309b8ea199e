/*
 * Answers the game's questions about remote values and experiments. There are two layers: the base
 * values from the configuration asset and the fetched ones, which Take fills from Ombra's answer
 * and which win over the base. Experiments are not stored apart but read from the same values in
 * two steps, through Find. PipwhistleMono calls BeginFetch before it starts the partners and
 * LogExperimentStatus after the start.
 */
#include "publishing/RemoteValues.h"

#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/text/Format.h"
#include "publishing/debug/DebugConsole.h"
#include "publishing/ombra/OmbraRemoteConfigResponse.h"

namespace {
// Each names another value: the variant that the player got.
constexpr std::string_view primary = "experiment_name", secondary = "experiment_name_2";

// The lambda keeps a copy, so the panel shows the value as it was at this call until ShowValue is
// called again.
void ShowValue(const std::string& name, const std::string& value, const std::string& title) {
    PipwhistleAPI::AddDebugInfo(
        name, [value] { return value; }, title);
}
}  // namespace

REGISTER(PipwhistleRemoteConfigs)

void RemoteValues::Initialize() {
    if (std::string* secret = configs->baseConfigs.Find(debugPassword))
        *secret = DebugConsole::TakePassword(*secret);
    PipwhistleAPI::HasRemoteValue.Add(this, &RemoteValues::HasRemoteValue);
    PipwhistleAPI::GetRemoteValue.Add(this, &RemoteValues::GetRemoteValue);
    PipwhistleAPI::GetAllRemoteValues.Add(this, &RemoteValues::GetAllRemoteValues);
    PipwhistleAPI::IsRemoteConfigsFetched.Add(this, &RemoteValues::IsRemoteConfigsFetched);
    PipwhistleAPI::HasExperiment.Add(this, &RemoteValues::HasExperiment);
    PipwhistleAPI::TryGetExperiments.Add(this, &RemoteValues::TryGetExperiments);
    PipwhistleAPI::TryGetExperimentSemantic.Add(this, &RemoteValues::TryGetExperimentSemantic);
}

void RemoteValues::BeginFetch() {
    // Without clearing, fetched values stay until an answer overwrites them by name.
    if (configs->autoClearRemoteConfigsBeforeFetch) fetched.Clear();
}

void RemoteValues::Take(const OmbraRemoteConfigResponse& answer) {
    const auto warn = [](const std::string& problem) {
        Log::Warning("[Pipwhistle] ERROR: Ombra Remote config fetch failed. Message: {}", problem);
    };
    // These placeholders are what the panel shows if the fetch failed or the answer brought no
    // experiment.
    OmbraRemoteExperiment experiment{"N/A", "N/A", "N/A", "N/A", "N/A"};
    if (answer.state != RemoteConfigState::Fetched) {
        warn(Text::Format("State: {0}, Message: {1}", answer.state, answer.message));
    } else if (!answer.config) {
        warn("Response config is null.");
    } else {
        for (const auto& [name, value] : *answer.config) {
            // With this setting off, the answer's values appear in the panel, but lookups don't
            // find them. The experiment's key further down is stored either way.
            if (configs->autoFetchRemoteConfigs) fetched[name] = value;
            if (name != debugPassword) ShowValue(name, value, "Remote Configurations");
        }
        // Set before the event, so the flag is already true while listeners run. A config without
        // entries counts as fetched too.
        isFetched = true;
        PipwhistleAPI::OnRemoteConfigFetched();
        if (!answer.experiments) {
            warn("Response experiments is null.");
        } else if (!answer.experiments->empty()) {
            // Only the first experiment of the answer is used. Its key goes under
            // "experiment_name", where HasExperiment and TryGetExperiments begin their lookup.
            experiment = answer.experiments->front();
            fetched[primary] = experiment.experiment_key;
        }
    }
    ShowValue("experiment_name", experiment.experiment_key, "Experiment");
    ShowValue("experiment_variant", experiment.experiment_variant, "Experiment");
    ShowValue("experiment_id", experiment.experiment_id, "Experiment");
    ShowValue("experiment_type", experiment.experiment_type, "Experiment");
}

// A fetched value wins even if it is empty, because the test is whether the entry exists. The
// result is null only if neither layer has the name.
const std::string* RemoteValues::Find(std::string_view name) const {
    const std::string* value = fetched.Find(name);
    return value ? value : configs->baseConfigs.Find(name);
}

std::string RemoteValues::GetRemoteValue(std::string_view name) {
    const std::string* value = Find(name);
    return value ? *value : "";
}

PipwhistleAPI::Parameters RemoteValues::GetAllRemoteValues() {
    // Starts with a copy of the base values and lays the fetched ones over it, so each name
    // appears once. The debug password is taken out before the map leaves the class.
    PipwhistleAPI::Parameters all = configs->baseConfigs;
    for (const auto& [name, value] : fetched) all[name] = value;
    all.Erase(debugPassword);
    return all;
}

bool RemoteValues::HasExperiment() {
    const std::string* name = Find(primary);
    // Two steps: "experiment_name" may hold "shop_test", and the value "shop_test" must exist as
    // well, say with "b". A name without a variant counts as no experiment.
    return name && Find(*name);
}

PipwhistleAPI::Experiments RemoteValues::TryGetExperiments() {
    const auto get = [this](std::string_view key) -> std::optional<PipwhistleAPI::Experiments::Experiment> {
        const std::string* name = Find(key);
        const std::string* variant = name ? Find(*name) : nullptr;
        if (!variant) return std::nullopt;
        return {{*name, *variant}};
    };
    for (const auto& [key, value] : GetAllRemoteValues()) {
        // A key such as "experiment_name_3" contains the primary key but is neither of the two
        // known ones. It only causes a warning and doesn't change the result.
        if (key.find(primary) != key.npos && key != primary && key != secondary)
            Log::Warning("[Pipwhistle] ERROR: Unknown experiment key: | {}:{}", key, value);
    }
    return {get(primary), get(secondary)};
}

std::string RemoteValues::TryGetExperimentSemantic() {
    const auto [first, second] = TryGetExperiments();
    if (!first && !second) return "";
    const auto letterOf = [](const auto& experiment) {
        // The last character of the variant stands for it, and 'U' for a missing experiment or an
        // empty variant. "variant_b" with no second experiment gives "b_U"; with neither
        // experiment the result is empty.
        return experiment && !experiment->Value.empty() ? experiment->Value.back() : 'U';
    };
    return {letterOf(first), '_', letterOf(second)};
}

std::string RemoteValues::GetExperimentStatus() {
    const auto [first, second] = TryGetExperiments();
    if (!first && !second) return "No Experiments Found";
    std::string status = "Active Experiments |";
    if (first) status += Text::Format(" [Primary Experiment]: {0}/{1}", first->Name, first->Value);
    if (second) status += Text::Format(" [Secondary Experiment]: {0}/{1}", second->Name, second->Value);
    return status;
}

void RemoteValues::LogExperimentStatus() {
    const auto [first, second] = TryGetExperiments();
    PipwhistleAPI::WriteLine(first || second ? GetExperimentStatus() : "No experiment found");
    // Both rows are shown even if an experiment is missing, then with "no experiment" in place of
    // name and variant.
    for (const auto& [name, experiment] :
         {std::pair("Primary Experiment", first), std::pair("Secondary Experiment", second)}) {
        ShowValue(name, experiment ? experiment->Name + "/" + experiment->Value : "no experiment",
                  "A/B Testing");
    }
}
