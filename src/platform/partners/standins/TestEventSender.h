#pragma once
#include "platform/partners/IEventSender.h"
#include "platform/partners/standins/StandIn.h"

/// Writes all events to the partners' log, and counts sessions and play time.
class TestEventSender : public IEventSender, public StandIn {
public:
    bool failsToStart = false;
    std::vector<int> queueSizes;  // all that it was told

    void Start(const std::string& projectNumber) override;
    void Enqueue(const std::string& event) override;
    void SendNow(const std::string& event) override;
    void SendAttribution(const std::string& attribution) override;
    void SetMetadata(const std::string& metadata) override;

    void SetAppIdentifier(const std::string&) override {}
    void SetDeviceId(const std::string&) override {}
    void SetUserExistedBefore(bool) override {}
    void SetQueueSize(int events) override { queueSizes.push_back(events); }
    void SetQueueTimer(int) override {}
    void SetPlaytimeInterval(int) override {}
    void SetEndpoint(int) override {}
    void SetEnvironment(int value) override { environment = value; }
    int Environment() const override { return environment; }
    void SetLogged(bool) override {}
    void SuppressErrors() override {}

    int SessionCount() const override;
    int SessionPlaytime() const override;

    void OnAppPause(bool paused) override;
    void OnAppFocus(bool) override {}
    void OnAppQuit() override {}

private:
    Task<> RunStart();

    int environment = 1;
    double played = 0;       // seconds up to the last pause
    double playsSince = -1;  // real time; below 0: it does not
};
