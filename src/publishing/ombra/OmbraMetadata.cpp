/*
 * Gathers facts about the device and the player into one Base64 text and hands it to the event
 * sender, whole each time. Send goes out at once with what is known; the two country lookups store
 * their answers in the device's files and then call it again. A country found once is read from
 * there in later sessions. The experiment groups live only in memory and start as "unassigned".
 */
#include "publishing/ombra/OmbraMetadata.h"

#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/OrderedMap.h"
#include "platform/device/Device.h"
#include "platform/net/Http.h"
#include "platform/partners/IAdMediation.h"
#include "platform/partners/IEventSender.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Base64.h"
#include "platform/text/NumberFormat.h"
#include "publishing/ServiceSettings.h"
#include "publishing/ombra/OmbraLocal.h"

namespace Local = OmbraLocal;

void OmbraMetadata::Begin() {
    if (Local::files.Get(Local::mediationCountry, "").empty()) TakeMediationCountry().Forget();
    Send();
}

void OmbraMetadata::SetAbGroups(const std::string& primary, const std::string& secondary) {
    // An empty text means no news and leaves the group as it was.
    if (!primary.empty()) abGroup = primary;
    if (!secondary.empty()) abGroup_02 = secondary;
    Send();
}

void OmbraMetadata::Send() {
    const Device& device = Device::This();
    const std::string apiCountry = Local::files.Get(Local::apiCountry, "");
    const std::string mediationCountry = Local::files.Get(Local::mediationCountry, "");
    EventParameters facts = {
        {"deviceId", device.uniqueId},
        {"os", device.system},
        {"deviceModel", device.model},
        {"isFirstBoot", ToText(Local::IsFirstBoot())},
        {"appIdentifier", device.application.identifier},
        {"currentBootBuildNumber", device.application.version},
        {"ombraFirstBootBuildNumber", Local::FirstBootVersion()},
        {"UserExistedBeforeSDK", Local::files.Get(Local::userExistedBefore, "NotDefined")},
        {"countryCode", device.region},
        {"abgroup", abGroup},
        {"abgroup_02", abGroup_02}};
    // The looked-up countries stand under keys of their own beside the device's region, and are
    // left out while unknown.
    if (!apiCountry.empty()) facts["countryCode-countryIs"] = apiCountry;
    if (!mediationCountry.empty()) facts["countrycode-mediation"] = mediationCountry;
    sender->SetMetadata(Base64::Encode(JsonWriter().Value(facts).text));

    // The flag prevents a second request when Send is called again before the reply. After a
    // success the stored country does the same, so the Send that ends LookUpCountry starts no new
    // one.
    if (apiCountry.empty() && !isCountryApiRoutineActive) LookUpCountry().Forget();
}

Task<> OmbraMetadata::TakeMediationCountry() {
    co_await Until([this] { return mediation->IsStarted(); });
    // An empty code is stored as such, and the next Begin waits for the service again.
    Local::files.Set(Local::mediationCountry, mediation->CountryCode());
    Send();
}

Task<> OmbraMetadata::LookUpCountry() {
    isCountryApiRoutineActive = true;
    const HttpReply reply = co_await Http::Send(
        {.url = ServiceSettings::Get().countryAddress, .timeout = 10, .mostBytes = 4096}, Lifetime());
    // Cleared before the exits below, so that after a failure the next Send can try again.
    isCountryApiRoutineActive = false;
    if (!reply.IsSuccess()) co_return;
    try {
        const Json answer = Json::Parse(reply.body, "country");
        const Json* country = answer.Find("country");
        // Leaves without Send: that would find the country still missing and start the next
        // request at once, round after round.
        if (!country || !country->AsText() || country->AsText()->empty()) co_return;
        Local::files.Set(Local::apiCountry, *country->AsText());
    } catch (const JsonError& error) {
        co_return;  // the next change of a fact asks again
    }
    Send();
}
