#include <fmt/format.h>

#include <algorithm>

#include "cards/CardTables.h"
#include "core/hub/EventManager.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/QXButton.h"
#include "core/hub/SoundManager.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Copy.h"
#include "platform/storage/Preferences.h"
#include "platform/time/Clock.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

using Managers::EventManager;
using Managers::SoundManager;

namespace CardUpgradeSystem {

/// A card in the list. Once enough of it were drawn, gold brings it to the next level.
class CardUpgradeItem final : public Component {
public:
    Ref<Image> _tierImage, _icon, _fillImage;
    Ref<Label> _nameText, _levelText, _effectText, _amountText, _costText;
    Ref<SceneObject> _notifObject;
    Ref<QXButton> _button;  // to level up
    FIELDS(_tierImage, _icon, _fillImage, _nameText, _levelText, _effectText, _amountText, _costText,
           _notifObject, _button)

    void Initialize(CardUpgradeData* card);
    CardUpgradeType Type() const { return _data->upgradeType; }
    void Pop() {
        Tween::KillAll(this);
        Place().SetLocalScale(1);
        Tween::Punch(this, Moved::Scale, glm::vec3(0.15f), 0.4f);
    }

private:
    void OnEnabled() override {
        Listen(_button->onClick, &CardUpgradeItem::Upgrade);
        Listen(EventManager::CardUpgradeLevelUpCompleted, &CardUpgradeItem::UpgradeCompleted);
        Listen(_hardCurrency->OnValueUpdated, &CardUpgradeItem::UpdateButton);
    }
    void UpdateButton();
    void Upgrade();
    void UpgradeCompleted(CardUpgradeData* card) {
        if (_data && card->upgradeType == Type()) Initialize(card);
    }
    static std::string Effect(const std::string& sign, float value) {
        return EventManager::IsCardEffectSignSideLeft(sign) ? fmt::format("{}{:g}", sign, value)
                                                            : fmt::format("{:g}{}", value, sign);
    }

    Inject<CardUpgradeDatabaseSO> database{this};
    Inject<GenericParameter<double>> _hardCurrency{this, "HardCurrency"};
    CardUpgradeData* _data = nullptr;
};
REGISTER(CardUpgradeItem)

void CardUpgradeItem::Initialize(CardUpgradeData* card) {
    _data = card;
    const CardLook& look = database->cards.Get(Type());
    const bool unlocked = EventManager::IsCardUnlocked(Type()),
               maxed = EventManager::CardUpgradeMaxed(Type());
    _tierImage->SetColour(unlocked ? database->cardTierColors.Get(look.tier) : Colour{0.28f, 0.34f, 0.42f});
    _icon->SetSprite(look.icon);
    _icon->SetAlpha(unlocked ? 1 : 0.4f);
    _nameText->SetText(look.name);
    _levelText->SetText(unlocked ? fmt::format("Level {}", card->level) : std::string(NameOf(look.tier)));
    const std::string sign = EventManager::GetCardEffectSign(Type());
    std::string effect =
        unlocked ? Effect(sign, EventManager::GetCardUpgradeMultiplier(Type())) : look.description;
    if (unlocked && !maxed)
        effect += " » " + Effect(sign, EventManager::GetNextCardUpgradeMultiplier(Type()));
    _effectText->SetText(effect);
    const float share =
        card->targetProgress > 0 ? static_cast<float>(card->currentProgress) / card->targetProgress : 1;
    _fillImage->SetFillAmount(maxed ? 1 : std::min(share, 1.0f));
    _amountText->SetText(maxed ? "MAX" : fmt::format("{}/{}", card->currentProgress, card->targetProgress));
    _notifObject->SetActive(card->hasNotif);
    _costText->SetText(fmt::format("<icon=fa-diamond> {:g}", card->cost));
    UpdateButton();
}

void CardUpgradeItem::UpdateButton() {
    if (!_data) return;
    const bool ready =
        !EventManager::CardUpgradeMaxed(Type()) && _data->currentProgress >= _data->targetProgress;
    _button->Object().SetActive(ready);
    _button->SetInteractable(_hardCurrency->Value() >= _data->cost);
}

void CardUpgradeItem::Upgrade() {
    if (_data->currentProgress < _data->targetProgress || _hardCurrency->Value() < _data->cost) return;
    EventManager::RemoveHardCurrency(_data->cost);
    EventManager::LevelUpCardUpgrade(Type());
    PipwhistleAPI::TrackEvent("bsCardUpg");
    SoundManager::PlaySound(SoundType::Upgrade);
    Pop();
}

/// The boost station: all cards, and the buttons that draw new ones for bolts.
class CardUpgradeScreenController final : public Component, public Interfaces::IInitializable {
public:
    AssetRef<Template> card;
    Ref<SceneObject> content;
    Ref<Label> boltText, open1XCostText, miniAvailabilityText, megaAvailabilityText;
    Ref<QXButton> open1XButton, open10XButton, miniRewardedButton, megaRewardedButton;
    double open1XCost = 10, open10XCost = 100;
    int miniRewardedTotal = 5, megaRewardedTotal = 2;  // a day
    double _miniReward = 10, _megaReward = 50;
    FIELDS(card, content, boltText, open1XCostText, miniAvailabilityText, megaAvailabilityText, open1XButton,
           open10XButton, miniRewardedButton, megaRewardedButton, open1XCost, open10XCost, miniRewardedTotal,
           megaRewardedTotal, _miniReward, _megaReward)

    void Initialize() override;

private:
    void OnEnabled() override;
    void UpdateButtons();
    void ShowDrawn(const std::vector<CardUpgradeData*>& drawn);
    void Open1X();
    void Open10X();
    void MiniRewarded() { Watch("rwBsCardBolt1", "CardMiniRewardedCount", miniRewardedTotal, _miniReward); }
    void MegaRewarded() { Watch("rwBsCardBolt2", "CardMegaRewardedCount", megaRewardedTotal, _megaReward); }
    void Watch(const char* ad, const char* key, int total, double bolts);
    /// The ads come back with the day.
    void RefillDaily() const;
    static bool IsFirstUpgrade() { return Preferences::GetInt("IsFirstCardUpgrade", 1) == 1; }

    Inject<GenericParameter<double>> _upgradeCurrency{this, "UpgradeCurrency"};
    Inject<GenericParameter<std::string>> _adName{this, "adName"};
    Inject<Managers::IAdManager> adManager{this};
    std::vector<Ref<CardUpgradeItem>> upgradeItems;
    bool isWatching = false;
};
REGISTER(CardUpgradeScreenController)

void CardUpgradeScreenController::OnEnabled() {
    using Me = CardUpgradeScreenController;
    isWatching = false;
    Listen(open1XButton->onClick, &Me::Open1X);
    Listen(open10XButton->onClick, &Me::Open10X);
    Listen(miniRewardedButton->onClick, &Me::MiniRewarded);
    Listen(megaRewardedButton->onClick, &Me::MegaRewarded);
    Listen(_upgradeCurrency->OnValueUpdated, &Me::UpdateButtons);
    Listen(EventManager::CardUnlockRequested, &Me::ShowDrawn);
}

void CardUpgradeScreenController::Initialize() {
    const auto* cards = EventManager::GetCardUpgrades();
    if (!cards) return;
    size_t index = 0;
    for (const auto& [type, data] : *cards) {
        if (index == upgradeItems.size())
            upgradeItems.emplace_back(Copy(card->Root(), content).GetComponent<CardUpgradeItem>());
        upgradeItems[index++]->Initialize(data);
    }
    RefillDaily();
    UpdateButtons();
}

void CardUpgradeScreenController::UpdateButtons() {
    const double bolts = _upgradeCurrency->Value();
    boltText->SetText(fmt::format("{:.0f}", bolts));
    open1XCostText->SetText(IsFirstUpgrade() ? "Free" : fmt::format("<icon=fa-bolt> {:g}", open1XCost));
    open1XButton->SetInteractable(IsFirstUpgrade() || (bolts >= open1XCost && EventManager::CanOpenCards(1)));
    open10XButton->SetInteractable(bolts >= open10XCost && EventManager::CanOpenCards(10));
    const auto showAds = [this](QXButton& button, Label& text, const char* key, int total) {
        const int left = Preferences::GetInt(key, total);
        button.SetInteractable(left > 0 && !isWatching);
        text.SetText(fmt::format("Available: {} / {}", left, total));
    };
    showAds(*miniRewardedButton, *miniAvailabilityText, "CardMiniRewardedCount", miniRewardedTotal);
    showAds(*megaRewardedButton, *megaAvailabilityText, "CardMegaRewardedCount", megaRewardedTotal);
}

void CardUpgradeScreenController::RefillDaily() const {
    const std::string today = Clock::UtcNow().Format("yyyy-MM-dd");
    if (Preferences::GetText("CardGoldRewarded") == today) return;
    Preferences::Set("CardGoldRewarded", today);
    Preferences::Set("CardMiniRewardedCount", miniRewardedTotal);
    Preferences::Set("CardMegaRewardedCount", megaRewardedTotal);
}

void CardUpgradeScreenController::Open1X() {
    if (IsFirstUpgrade()) {
        Preferences::Set("IsFirstCardUpgrade", 0);
    } else {
        if (_upgradeCurrency->Value() < open1XCost) return;
        EventManager::RemoveUpgradeCurrency(open1XCost);
    }
    EventManager::UnlockCards(1);
}

void CardUpgradeScreenController::Open10X() {
    if (_upgradeCurrency->Value() < open10XCost) return;
    EventManager::RemoveUpgradeCurrency(open10XCost);
    EventManager::UnlockCards(10);
}

void CardUpgradeScreenController::ShowDrawn(const std::vector<CardUpgradeData*>& drawn) {
    Initialize();
    for (CardUpgradeItem* item : upgradeItems)
        if (std::ranges::count(drawn, item->Type(), &CardUpgradeData::upgradeType) > 0) item->Pop();
    SoundManager::PlaySound(SoundType::CardFlip);
}

void CardUpgradeScreenController::Watch(const char* ad, const char* key, int total, double bolts) {
    if (std::exchange(isWatching, true)) return;
    _adName->SetValue(ad);
    UpdateButtons();
    const auto end = [me = Ref(this)] {
        if (!me) return;
        me->isWatching = false;
        me->UpdateButtons();
    };
    const auto pay = [=] {
        Preferences::Set(key, std::max(0, Preferences::GetInt(key, total) - 1));
        EventManager::AddUpgradeCurrency(bolts);
        end();
    };
    adManager->ShowReward({.onSuccess = pay, .onFail = end, .onDismiss = end, .onHidden = end});
}

}  // namespace CardUpgradeSystem
