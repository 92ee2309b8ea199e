#pragma once
#include <string>

#include "platform/events/Event.h"

/// The library on the device that keeps the maker's own analytics events and sends them when it suits. It
/// also counts sessions and play time.
class IEventSender {
public:
    virtual ~IEventSender() = default;
    virtual void Start(const std::string& projectNumber) = 0;
    Event<> OnStarted;

    // These texts come in Base64, events and metadata as JSON within. An attribution is JSON that has such a
    // text as "data".
    virtual void Enqueue(const std::string& event) = 0;
    virtual void SendNow(const std::string& event) = 0;
    virtual void SendAttribution(const std::string& attribution) = 0;
    virtual void SetMetadata(const std::string& metadata) = 0;
    virtual void SetAppIdentifier(const std::string& identifier) = 0;
    virtual void SetDeviceId(const std::string& id) = 0;

    virtual void SetUserExistedBefore(bool existed) = 0;
    virtual void SetQueueSize(int events) = 0;
    virtual void SetQueueTimer(int seconds) = 0;
    virtual void SetPlaytimeInterval(int seconds) = 0;
    virtual void SetEndpoint(int endpoint) = 0;        // 0 gateway, 1 load balancer
    virtual void SetEnvironment(int environment) = 0;  // 0 sandbox, 1 production
    virtual int Environment() const = 0;
    virtual void SetLogged(bool logged) = 0;
    virtual void SuppressErrors() = 0;

    virtual int SessionCount() const = 0;
    virtual int SessionPlaytime() const = 0;  // seconds

    virtual void OnAppPause(bool paused) = 0;
    virtual void OnAppFocus(bool focused) = 0;
    virtual void OnAppQuit() = 0;
};
