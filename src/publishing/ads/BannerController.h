/*
 * Declares the component that keeps one banner unit and the callbacks of the latest allowed
 * request to show it.
 */
#pragma once
#include "core/hub/PipwhistleRecords.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "publishing/SDKConfiguration.h"

class IAdMediation;
struct AdError;

/// Shows ads in a strip at the bottom of the screen.
class BannerController : public Component {
public:
    /// Until then, requests wait.
    void Begin();

private:
    void OnCreated() override;
    void Show(const PipwhistleAPI::BannerCallbacks& wanted) { RunShow(wanted).Forget(); }
    void Hide() { RunHide().Forget(); }
    // Takes the callbacks by value, since the task may still wait for Begin() when the reference
    // given to Show() has gone.
    Task<> RunShow(PipwhistleAPI::BannerCallbacks wanted);
    Task<> RunHide();
    Task<> LoadLater(double seconds);
    void Load();

    bool IsOurs(const AdInfo& ad) const;
    void LoadFailed(const std::string& unit, const AdError& error);
    void Paid(const AdInfo& ad);
    void Clicked(const AdInfo& ad);
    void Expanded(const AdInfo& ad);
    void Collapsed(const AdInfo& ad);

    Inject<SDKConfiguration> configs{this};
    Inject<IAdMediation> mediation{this};
    PipwhistleAPI::BannerCallbacks callbacks;
    bool hasBegun = false;
    // Set by the first Load() before any answer has come, so it doesn't mean that an ad is there.
    bool bannerCreated = false;
};
