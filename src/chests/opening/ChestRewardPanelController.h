#pragma once
#include <optional>
#include <vector>

#include "chests/CustomizationCardData.h"
#include "chests/opening/ChestPanelBase.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "economy/fly/UnlandedReward.h"
#include "platform/tasks/Task.h"

class GridLayoutGroup;
class Image;
class ITierMappingProvider;
class Label;
class QXButton;
class RectTransform;
class ScrollView;
inline namespace Enums {
enum class ScreenType;
}
enum class ChestType;
namespace Chest::Scriptables {
class ChestCollectionSO;
}
namespace Interfaces {
class IGameSettingsProvider;
}
namespace Managers {
class IAdManager;
}

namespace ChestSystem {

class ChestAnimationPanelController;
class ChestDropConfigCollectionSO;
class ItemCardView;

/// Shows what came out of a chest, card by card, and lets the player collect it. All of it is his already.
class ChestRewardPanelController final : public ChestPanelBase {
public:
    using Cards = std::vector<CustomizationCardData>;

    Ref<ChestAnimationPanelController> animationPanel;
    Ref<QXButton> claimButton, closeButton;
    Ref<Label> buttonLabel, chestsOpenedLabel, chestNameLabel;
    Ref<GridLayoutGroup> rewardLayoutGroup;
    Ref<RectTransform> rewardContainer, scrollViewTransform;
    Ref<ScrollView> scrollRect;
    Ref<Image> bgStrokeImage, chestImage, headerImage;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    Ref<SceneObject> doubleChestTriggeredObject;  // tells that the chest opens once more
    Ref<SceneObject> doubleChestStateObject;      // reminds of it until then
    FIELDS_AFTER(ChestPanelBase, animationPanel, claimButton, closeButton, buttonLabel, chestsOpenedLabel,
                 chestNameLabel, rewardLayoutGroup, rewardContainer, scrollViewTransform, scrollRect,
                 bgStrokeImage, chestImage, headerImage, currencyFlyActionHandler, doubleChestTriggeredObject,
                 doubleChestStateObject)

    /// Comes twice for a chest that opens once more: its cards go only the second time.
    Event<> OnClaim;
    Event<> OnClose;

    void Initialize(ChestType chestType, bool isNextChestAvailable, bool allAtOnce);
    /// The chest opens, then its cards turn one by one.
    Task<> ShowRewardsAsync(Cards cards, bool doubleChestTriggered);
    /// For content to call: reminds of the second opening, or no longer.
    void ChangeDoubleChestState(bool isShown) { doubleChestStateObject->SetActive(isShown); }

private:
    void OnCreated() override { Hide(true); }
    void OnEnabled() override;
    void OnDisabled() override;

    /// Lays them out face down, and lets them come out of the chest.
    Task<> Deal(const Cards& drawn, CancelToken token);
    /// Where they lie: as the grid has them, but the last row stands in the middle.
    std::vector<glm::vec3> Homes() const;
    void ScrollTo(const ItemCardView& card);
    void Claim();
    void CompleteClaim();
    void DoubleChestAnimationCompleted();
    void HandOver();
    void FlyCurrency();
    std::vector<RectTransform*> GetVisibleRewardRects() const;
    void Release(ItemCardView& card) const;

    Inject<ChestDropConfigCollectionSO> dropConfigs{this};
    Inject<Chest::Scriptables::ChestCollectionSO> chestCollection{this};
    Inject<ITierMappingProvider> tierMapping{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};

    std::vector<Ref<ItemCardView>> cards;  // face down or turned
    std::string _assetKey;                 // their pool
    ChestType _chestType{};
    bool _isNextChestAvailable = false;
    bool _doubleChestTriggered = false;
    CancelSource _reveal, _ad;
    std::optional<UnlandedReward> _bolts;  // until they fly to their counter
};

}  // namespace ChestSystem
