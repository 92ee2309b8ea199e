#pragma once
#include <string>
#include <variant>
#include <vector>

#include "platform/tasks/Task.h"

struct CrashReportParameter {
    std::string name;
    std::variant<std::string, double> value;
};

/// Collects crashes, and the events that led to them.
class ICrashReports {
public:
    virtual ~ICrashReports() = default;
    /// Whether what it needs on the device is there, mended where possible.
    virtual Task<bool> CheckDependencies() = 0;
    /// They end in the log, where a `LogListener` hears them.
    virtual void ReportUncaughtErrors(bool asFatal) = 0;
    /// By which the service knows this installation. Nobody else may see it.
    virtual Task<std::string> GetAuthToken() = 0;
    virtual void TrackEvent(const std::string& name, const std::vector<CrashReportParameter>& parameters) = 0;
};
