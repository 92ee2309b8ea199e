#pragma once
#include <memory>
#include <optional>

#include "platform/partners/EventParameters.h"
#include "platform/tasks/Task.h"
#include "publishing/Partner.h"

class IAdMediation;
class IAttribution;
class IEventSender;
class OmbraMetadata;
class OmbraRemoteConfiguration;
struct AdInfo;
struct OmbraAttributionInformation;

ENUM(OmbraEnvironment, Sandbox, Production)
ENUM(OmbraEndpointType, GATEWAY, LB)

/// The client of the maker's own analytics. A library on the device keeps its events and sends them.
class Ombra : public Partner {
public:
    SdkType Type() const override { return SdkType::OmbraSdk; }
    const BootConfiguration& Boot() const override { return configs->ombra; }
    void Initialize(const PipwhistleAPI::Delegates& game) override;
    bool IsInitialized() const override;

    bool HasStarted() const { return hasStarted; }
    /// An event, to be sent when it suits. Before the client has started it is lost.
    void EnqueueOmbra(const std::string& name, const EventParameters& parameters);
    /// The same, sent at once.
    void ImmediateOmbra(const std::string& name, const EventParameters& parameters);

private:
    void OnCreated() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationFocus(bool focused) override;
    void OnApplicationQuit() override;
    int SessionCount();
    int SessionPlaytime();

    void Started();
    void TrackImpression(const AdInfo& ad);
    Task<> TrackAttributionEvents();
    template <class T>
    Task<> TrackAnswer(std::shared_ptr<OmbraAttributionInformation> known,
                       std::optional<T> OmbraAttributionInformation::*fact, Task<T> answer);
    Task<EventParameters> AskForSource();
    Task<> UpdateAbGroupWhenReady();

    Inject<IEventSender> sender{this};
    Inject<IAdMediation> mediation{this};
    Inject<IAttribution> attribution{this};

    OmbraRemoteConfiguration* remote = nullptr;  // on the same object
    OmbraMetadata* metadata = nullptr;
    double began = 0;  // real time
    bool hasStarted = false;
};
