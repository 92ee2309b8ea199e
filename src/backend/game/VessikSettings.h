#pragma once
#include "platform/assets/Asset.h"

/// How to reach the backend. Each installation has an address of its own, in the section "backend" of its
/// settings, which goes before what content says.
class VessikSettings : public Asset {
public:
    int Timeout = 30;     // seconds for each request
    std::string BaseUrl;  // https, or http on this machine
    bool Logs = true;     // tell in the log also what goes well
    FIELDS(Timeout, BaseUrl, Logs)

private:
    void Read(const Json& content, DataReader& reader) override;
};
