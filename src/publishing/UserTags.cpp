/*
 * Fetches a new player's tags by the worth of a rewarded ad and keeps them in the kit's files.
 * AdLoaded decides whether to ask, Fetch asks and stores, and GetUserTags reads them back once the
 * assigned flag is set.
 */
#include "publishing/UserTags.h"

#include "platform/data/JsonWriter.h"
#include "platform/data/Records.h"
#include "platform/log/Log.h"
#include "platform/partners/IAdMediation.h"
#include "publishing/KitFiles.h"
#include "publishing/ads/Advertising.h"
#include "publishing/ombra/OmbraLocal.h"
#include "publishing/ombra/OmbraRemoteConfiguration.h"

namespace {
constexpr const char *tagsKey = "pipwhistle_user_tags", *assignedKey = "pipwhistle_user_tags_assigned";

void Show(const std::string& name, const std::string& value) {
    PipwhistleAPI::AddDebugInfo(
        name, [value] { return value; }, "UserTags");
}
}  // namespace

void UserTags::OnCreated() {
    isNewPlayer = OmbraLocal::IsFirstBoot();
    Listen(PipwhistleAPI::GetUserTags, &UserTags::GetUserTags);
    Listen(mediation->Rewarded().OnLoaded, &UserTags::AdLoaded);
}

PipwhistleAPI::Parameters UserTags::GetUserTags() {
    if (!kitFiles.GetBool(assignedKey, false)) return {};
    const std::string text = kitFiles.Get(tagsKey, "{}");
    try {
        return ReadMessage<PipwhistleAPI::Parameters>(Json::Parse(text, tagsKey));
    } catch (const JsonError& error) {
        Log::Warning("[Pipwhistle] ERROR: couldn't parse user tags. value: {}", text);
        return {};
    }
}

void UserTags::AdLoaded(const AdInfo& ad) {
    // The worth of one ad becomes that of a thousand: 0.012 is sent as 12.
    if (isNewPlayer && !kitFiles.GetBool(assignedKey, false) && Need<Advertising>().IsBestRewarded(ad.unit))
        Fetch(ad.revenue * 1000).Forget();
}

Task<> UserTags::Fetch(double cpm) {
    const auto [tags, problem] = co_await Need<OmbraRemoteConfiguration>().FetchUserTags(cpm);
    if (!tags) PipwhistleAPI::WriteLine("Sequential Rewarded UserTags-Fetch-Failed: message=" + problem);
    // A failure or an empty answer leaves the flag unset, so a later ad asks again.
    if (tags && !tags->IsEmpty()) {
        // Fetches may overlap; the tags stored first stay.
        if (!kitFiles.Get(tagsKey)) kitFiles.Set(tagsKey, JsonWriter().Value(*tags).text);
        kitFiles.SetBool(assignedKey, true);
    }
    // An empty answer returns before the exchange and doesn't use up the one showing, whereas a
    // failure does.
    if ((tags && tags->IsEmpty()) || std::exchange(areShown, true)) co_return;
    if (!tags) Show("UserTags", "null");
    for (const auto& [name, value] : tags.value_or(PipwhistleAPI::Parameters())) Show(name, value);
}
