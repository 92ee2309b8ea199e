/*
 * Sets up the mediation and starts it. Parameters for the whole service and the user id are set
 * before Start(), those of single units once it has started. With the backfill feature, the
 * configured units of both formats are listed for the service and their automatic retries are
 * turned off, which leaves the hopping between units to SequentialAdController.
 */
#include "publishing/ads/MediationPartner.h"

#include "platform/device/Device.h"
#include "platform/partners/IAdMediation.h"
#include "platform/text/NumberFormat.h"
#include "publishing/KitFiles.h"

namespace {
constexpr const char* debuggerKey = "MediationDebugEnabled";
}  // namespace

void MediationPartner::Initialize(const PipwhistleAPI::Delegates&) {
    const MediationConfiguration& config = configs->mediation;
    if (config.useBackfillFeature) {
        std::string ids;
        for (const auto* units : {&config.interAndroidAdUnits, &config.rewardAndroidAdUnits}) {
            // A comma goes before each id but the first: interstitial units a and b with rewarded
            // unit c give a,b,c.
            for (const AdUnitWithPriority& unit : *units) ids += (ids.empty() ? "" : ",") + unit.id;
        }
        mediation->SetParameter("disable_b2b_ad_unit_ids", ids);
    }
    mediation->SetParameter("disable_all_logs", ToText(!configs->pipwhistle.devMode));
    mediation->SetUserId(Device::This().uniqueId);
    Listen(mediation->OnStarted, &MediationPartner::Started);
    mediation->Start();
}

bool MediationPartner::IsInitialized() const { return mediation->IsStarted(); }

void MediationPartner::Started() {
    const MediationConfiguration& config = configs->mediation;
    if (config.useBackfillFeature) {
        const auto setAll = [](IFullScreenAds& ads, const std::vector<AdUnitWithPriority>& units) {
            for (const AdUnitWithPriority& unit : units)
                ads.SetParameter(unit.id, "disable_auto_retries", "true");
        };
        setAll(mediation->Interstitials(), config.interAndroidAdUnits);
        setAll(mediation->Rewarded(), config.rewardAndroidAdUnits);
    }
    // Nothing stored counts as "0", off. The debug method stores the opposite for the next start,
    // so this run keeps its state.
    const bool isDebugged = kitFiles.Get(debuggerKey, "0") != "0";
    PipwhistleAPI::AddDebugMethod(
        isDebugged ? "Disable Mediation Debugger" : "Enable Mediation Debugger",
        [isDebugged] { ChooseForNextStart(debuggerKey, isDebugged ? "0" : "1"); }, "Pipwhistle");
    if (isDebugged) mediation->ShowDebugger();
}
