#include "platform/data/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>

std::string TypeName(const std::type_info& type) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = readable ? readable : type.name();
    std::free(readable);
    return name;
}
