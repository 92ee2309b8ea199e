#pragma once
#include "core/hub/PipwhistleRecords.h"
#include "platform/assets/Asset.h"
#include "platform/injection/Container.h"

struct OmbraRemoteConfigResponse;

/// What the remote configuration says while nothing is fetched: `content/PipwhistleRemoteConfigs.json`.
class PipwhistleRemoteConfigs : public Asset {
public:
    PipwhistleAPI::Parameters baseConfigs;
    bool autoFetchRemoteConfigs = true;             // take over what is fetched
    bool autoClearRemoteConfigsBeforeFetch = true;  // and forget it when the kit starts anew
    FIELDS(baseConfigs, autoFetchRemoteConfigs, autoClearRemoteConfigsBeforeFetch)
};

/// The remote configuration: what was fetched in this run over what the game has built in. It answers from
/// the start of the program.
class RemoteValues : public Referable, public Injectable, public IInitializable {
public:
    /// The password of the debug console: its digest, which is never shown and not kept among the plain
    /// values.
    static constexpr const char* debugPassword = "srPass";

    void Initialize() override;

    /// Forgets what an earlier start has fetched.
    void BeginFetch();
    void Take(const OmbraRemoteConfigResponse& answer);

    /// For bug reports.
    std::string GetExperimentStatus();
    void LogExperimentStatus();

private:
    const std::string* Find(std::string_view name) const;
    bool HasRemoteValue(std::string_view name) { return Find(name); }
    std::string GetRemoteValue(std::string_view name);
    PipwhistleAPI::Parameters GetAllRemoteValues();
    bool IsRemoteConfigsFetched() { return isFetched; }
    bool HasExperiment();
    PipwhistleAPI::Experiments TryGetExperiments();
    std::string TryGetExperimentSemantic();

    Inject<PipwhistleRemoteConfigs> configs{this};
    PipwhistleAPI::Parameters fetched;
    bool isFetched = false;
};
