/*
 * Fills reward cells: each gets the sprite for its reward's type and an amount, money through the
 * currency formatter and the rest without decimals, set into the cell's format. The pack is kept,
 * so ApplyMultiplier starts from the plain amount and two calls don't build on each other.
 */
#include "races/result/RaceRewardUIItem.h"

#include "core/data/looks/UISpriteMappingSO.h"
#include "core/util/CurrencyFormatter.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

using Scriptables::UISpriteMappingSO;
using Utilities::CurrencyFormatter;

REGISTER(RaceRewardUIItem)

void RaceRewardUIItem::Initialize(const RaceRewardPack& pack) {
    _raceRewardPack = pack;
    rewardImage->SetSprite(UISpriteMappingSO::Instance().GetSpriteByRewardType(pack.RewardType));
    const std::string amount = pack.RewardType == RewardType::Money
                                   ? CurrencyFormatter::Format(pack.RewardAmount)
                                   : Text::Format("{0:F0}", pack.RewardAmount);
    rewardAmountLabel->SetText(Text::Format(_defaultFormat, amount));
}

void RaceRewardUIItem::ApplyMultiplier(float multiplier) {
    if (_raceRewardPack.RewardType == RewardType::Money)
        rewardAmountLabel->SetText("x" + CurrencyFormatter::Format(GetAmount() * multiplier));
}

void RaceRewardUIItem::Show(const std::vector<Ref<RaceRewardUIItem>>& cells,
                            const std::vector<RaceRewardPack>& packs) {
    for (size_t i = 0; i < cells.size(); i++) {
        // With five cells and three packs the last two cells hide, and keep what they held before.
        cells[i]->Object().SetActive(i < packs.size());
        if (i < packs.size()) cells[i]->Initialize(packs[i]);
    }
}
