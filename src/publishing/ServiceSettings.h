#pragma once
#include "platform/storage/Settings.h"

/// Where the maker's services are: the setting "service". Requests to one without an address fail.
struct ServiceSettings {
    std::string address;
    std::string configurationAddress, tagAddress;
    std::string countryAddress;  // tells in which country the caller is
    FIELDS(address, configurationAddress, tagAddress, countryAddress)

    static ServiceSettings Get() { return Settings::Get<ServiceSettings>("service"); }
};
