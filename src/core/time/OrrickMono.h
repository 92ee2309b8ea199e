#pragma once
#include "core/time/ServerTime.h"
#include "platform/objects/Component.h"

namespace OrrickSDK {

/// Runs the clock that everybody reads through `Orrick`. It stands in the first scene and stays for good;
/// another one removes itself.
class OrrickMono : public Component {
public:
    inline static Ref<OrrickMono> Instance;

    bool IsInitialized() const { return isInitialized; }
    bool IsTimeFetchedFromServer() const { return start.isFromServer; }
    bool IsReliable() const { return start.isFromServer || start.problem.empty(); }
    DateTime GetTime() const;
    /// Kept for the next start, too.
    void Shift(TimeSpan span);

private:
    void OnCreated() override;
    Task<> Initialize();

    ServerTime start;
    double startedAt = 0;  // in real seconds of the program
    TimeSpan testDifference;
    bool isInitialized = false;
};

}  // namespace OrrickSDK
