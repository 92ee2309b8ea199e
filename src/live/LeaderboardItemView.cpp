/*
 * Fills one leaderboard row from an entry, its rank and the texts and rewards that the caller has
 * worked out.
 */
#include "live/LeaderboardItemView.h"

#include "core/data/looks/CountryFlagSO.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"

namespace Events::UI {

REGISTER(LeaderboardItemView)

void LeaderboardItemView::Initialize(const Model::LeaderboardEntry& entry, int rank, const std::string& score,
                                     const std::vector<RaceRewardPack>& reward) {
    // Rank 3 still gets a cup and an empty text, rank 4 shows "4". Both are set each time, since a
    // row can be filled again for another rank.
    const bool hasCup = rank <= 3;
    rankText->SetText(hasCup ? "" : ToText(rank));
    cupImage->SetEnabled(hasCup);
    if (hasCup)
        cupImage->SetSprite(Scriptables::UISpriteMappingSO::Instance().GetLeaderboardCupImageByRank(rank));
    playerNameText->SetText(entry.playerName);
    scoreText->SetText(score);
    flagImage->SetSprite(CountryFlagSO::Instance().GetCountryVisual(entry.countryIndex));
    playerFlagObject->SetActive(!entry.isBot);
    RaceRewardUIItem::Show(rewards, reward);
}

}  // namespace Events::UI
