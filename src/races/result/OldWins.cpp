/*
 * Adds up the driver tokens in the rewards of races that are already won, and pays them as one sum
 * when the game starts. A saved flag lets this happen a single time. The sum covers the races
 * against time, the main rival ladder and the ladder of the customers' garage, read directly from
 * the tables.
 */
#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "platform/assets/Asset.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;

namespace Race {

/// Races give driver tokens, but didn't always: who won some before gets theirs once.
class OldWins final : public Component {
public:
    AssetRef<GameData> tables;
    FIELDS(tables)

private:
    void OnEnabled() override { Listen(Hub::StartGame, &OldWins::GiveTokens); }

    void GiveTokens() {
        if (oldWinsGaveTokens->Value()) return;
        // The flag is set even when the sum is zero, so later starts skip the count. The save
        // comes after both changes, so that flag and tokens are written together.
        oldWinsGaveTokens->SetValue(true);
        Hub::AddDriverToken(EarnedTokens());
        Managers::SaveSystem::SaveCommonParameterAssets();
    }

    double EarnedTokens() const {
        double tokens = 0;
        // Two won races with 5 tokens each and an open one with 10 give 10: packs of other kinds
        // and races not won add nothing.
        const auto add = [&tokens](const auto& race, bool isWon) {
            for (const RaceRewardPack& pack : race.GetRaceRewardPacks())
                if (isWon && pack.RewardType == RewardType::DriverToken) tokens += pack.RewardAmount;
        };
        for (const RaceFunnelData& race : tables->Rows(Tables::RaceFunnelData))
            add(race, race.IsCompleted(race.LevelId));
        const auto addLadder = [&add](const std::vector<RaceRivalData>& races, LevelMode mode) {
            // IsCompleted is asked with a garage number one above what GarageOf gives, so 0
            // becomes 1. The mode keeps the wins of the two ladders apart.
            for (const RaceRivalData& race : races)
                add(race, race.IsCompleted(GarageOf(race.PlayerCarID) + 1, mode));
        };
        addLadder(tables->Rows(Tables::RivalFunnelData), LevelMode::MainFunnel);
        addLadder(tables->Rows(Tables::ContractGarageRivalFunnelData), LevelMode::CustomerGarage);
        return tokens;
    }

    Inject<GenericParameter<bool>> oldWinsGaveTokens{this, "OldWinsGaveTokens"};
};
REGISTER(OldWins)

}  // namespace Race
