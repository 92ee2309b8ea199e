#include "platform/log/CallStack.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

CallStack::CallStack() { backtrace(calls.data(), calls.size()); }

std::string CallStack::ToText() const {
    static constexpr char something{};  // that lies in the program
    Dl_info program{}, file{};
    dladdr(&something, &program);
    std::string places;
    for (void* call : calls) {
        if (!dladdr(call, &file) || file.dli_fbase != program.dli_fbase) continue;
        // It would go on behind the call, which may be another line.
        const ptrdiff_t place = static_cast<char*>(call) - static_cast<char*>(program.dli_fbase) - 1;
        places += fmt::format("{}{:#x}", places.empty() ? "" : " ", place);
    }
    return places;
}
