/*
 * Answers the hub's question whether the day has changed by comparing today's date with the one in
 * the preferences. Asking has an effect: the new date is stored at once, so a second question on
 * the same day gets false.
 */
#include "core/hub/events/Cards.h"
#include "core/time/Orrick.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"
#include "platform/storage/Preferences.h"

using OrrickSDK::Orrick;

namespace CardUpgradeSystem {

/// Knows whether a new day has begun since it was asked last.
class CardUpgradeTimeController final : public Component {
    void OnEnabled() override {
        Listen(Managers::EventManager::IsCardRewardsUpdated, &CardUpgradeTimeController::IsDayChanged);
    }
    bool IsDayChanged() {
        if (!Orrick::IsInitialized()) return false;
        // Must be read before the date is stored. The very first question only records the day and
        // answers false.
        const bool isFirst = !Preferences::Has(key);
        const std::string today = Orrick::GetTime().Format("yyyy-MM-dd");
        if (Preferences::GetText(key) == today) return false;
        Preferences::Set(key, today);
        return !isFirst;
    }
    static constexpr auto key = "CardGoldRewarded";
};
REGISTER(CardUpgradeTimeController)

}  // namespace CardUpgradeSystem
