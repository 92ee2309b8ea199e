#pragma once
#include "platform/tasks/Task.h"
#include "publishing/Partner.h"

class IAttribution;
struct AttributionReply;

/// Connects the kit to the service that knows which advertisement brought the player.
class AttributionPartner : public Partner {
public:
    SdkType Type() const override { return SdkType::AttributionSdk; }
    const BootConfiguration& Boot() const override { return configs->attribution; }
    void Initialize(const PipwhistleAPI::Delegates& game) override;
    bool IsInitialized() const override { return true; }  // it starts at once

    /// As an event, once the service has told it.
    Task<> TrackAttribution();

private:
    void OnCreated() override;
    bool IsProduction() const;
    Task<PipwhistleAPI::Parameters> GetAttribution();
    Task<std::string> GetNetwork();
    void TrackMeasurementEvent(std::string_view token);
    void EventSent(const AttributionReply& reply);
    void EventFailed(const AttributionReply& reply);
    void SessionFailed(const AttributionReply& reply);

    Inject<IAttribution> attribution{this};
};
